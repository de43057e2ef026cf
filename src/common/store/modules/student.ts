import { defineStore } from 'pinia'
import type { Id } from '@/common/types'
import { storage } from '@/platform/storage'

/** The student whom a screen concerns: a row of a class or grade list. */
interface StudentRecord {
  id?: Id
  name?: string
  id_card_number?: string
  avatar?: string | null
  level_division_name?: string
  class_name?: string
  [field: string]: unknown
}

export const useStudentStore = defineStore('student', {
  state: () => ({ info: (storage.get('studentInfo') ?? {}) as StudentRecord }),
  actions: {
    setStudentInfo(record: StudentRecord) {
      storage.set('studentInfo', record)
      this.info = record
    },
    forget() {
      storage.remove('studentInfo')
      this.info = {}
    },
  },
})
