import { defineStore } from 'pinia'
import type { ClassTarget, TeacherTarget } from '@/common/request/endpoints/assessment'
import type { Id } from '@/common/types'

/** A teacher or a class, as its list knows it. */
export type ScoreTarget = Partial<TeacherTarget & ClassTarget>
/** The one for whom bonus points are applied. */
type Applicant = ScoreTarget & { secondly_id: Id }

/** Whom the next scores are for: chosen on one page, scored on another. A bonus application has a single target. */
export const useAssessmentStore = defineStore('assessment', {
  state: () => ({
    selectedTeacher: [] as ScoreTarget[],
    applyScoreTeacher: [] as Applicant[],
    selectedClass: [] as ScoreTarget[],
    applyScoreClass: [] as Applicant[],
  }),
  actions: {
    setAssessmentTeacherList(teachers: ScoreTarget[]) {
      this.selectedTeacher = teachers
    },
    setApplyScoreTeacher(teachers: Applicant[]) {
      this.applyScoreTeacher = teachers
    },
    setAssessmentClassList(classes: ScoreTarget[]) {
      this.selectedClass = classes
    },
    setApplyScoreClass(classes: Applicant[]) {
      this.applyScoreClass = classes
    },
  },
})
