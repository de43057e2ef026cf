import { defineStore } from 'pinia'
import type { ClassTarget, TeacherTarget } from '@/common/request/endpoints/assessment'
import type { Id } from '@/common/types'

/** A teacher or a class, as its list knows it. */
export type ScoreTarget = Partial<TeacherTarget & ClassTarget>
/** The one for whom bonus points are applied. */
type BonusTarget = ScoreTarget & { secondly_id: Id }

/** Whom the next scores are for: chosen on one page, scored on another. A bonus application has a single target. */
export const useAssessmentStore = defineStore('assessment', {
  state: () => ({
    selectedTeacher: [] as ScoreTarget[],
    applyScoreTeacher: [] as BonusTarget[],
    selectedClass: [] as ScoreTarget[],
    applyScoreClass: [] as BonusTarget[],
  }),
  actions: {
    setAssessmentTeacherList(teachers: ScoreTarget[]) {
      this.selectedTeacher = teachers
    },
    setApplyScoreTeacher(teachers: BonusTarget[]) {
      this.applyScoreTeacher = teachers
    },
    setAssessmentClassList(classes: ScoreTarget[]) {
      this.selectedClass = classes
    },
    setApplyScoreClass(classes: BonusTarget[]) {
      this.applyScoreClass = classes
    },
  },
})
