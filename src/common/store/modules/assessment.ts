import { defineStore } from 'pinia'
import type { ClassTarget, TeacherTarget } from '@/common/request/endpoints/assessment'
import type { Id } from '@/common/types'

/** Whom the next scores are for: chosen on one page, scored on another. A bonus application has a single target. */
export const useAssessmentStore = defineStore('assessment', {
  state: () => ({
    selectedTeacher: [] as TeacherTarget[],
    applyScoreTeacher: [] as { name?: string; teacher_id?: Id; secondly_id: Id }[],
    selectedClass: [] as ClassTarget[],
    applyScoreClass: [] as { class_name: string; class_id: Id; secondly_id: Id }[],
  }),
  actions: {
    setAssessmentTeacherList(teachers: typeof this.selectedTeacher) {
      this.selectedTeacher = teachers
    },
    setApplyScoreTeacher(teachers: typeof this.applyScoreTeacher) {
      this.applyScoreTeacher = teachers
    },
    setAssessmentClassList(classes: typeof this.selectedClass) {
      this.selectedClass = classes
    },
    setApplyScoreClass(classes: typeof this.applyScoreClass) {
      this.applyScoreClass = classes
    },
  },
})
