import { defineStore } from 'pinia'

/** The staff member whom a screen concerns. */
interface TeacherRecord {
  name?: string
  phone?: string
  [field: string]: unknown
}

export const useTeacherStore = defineStore('teacher', {
  state: () => ({ info: {} as TeacherRecord }),
  actions: {
    setTeacherInfo(record: TeacherRecord) {
      this.info = record
    },
  },
})
