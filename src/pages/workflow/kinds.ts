/** Kinds of application that approvals treat in their own way, by the `flow_type` that filed them. */
export const ONBOARDING = 1
export const RESIGNATION = 3
export const RENEWAL = 19
export const TEACHER_SCORES = 27
export const CLASS_SCORES = 28
export const STUDENT_LEAVE = 30
export const STUDENT_REWARD = 31
