import type { FamilyMember } from '@/common/request/endpoints/workApi'

/** Members still to be filled in; the numbers say which of them are called in an emergency: 1 yes, 2 no. */
export const blankFamily = (...sos: number[]): FamilyMember[] =>
  sos.map((is_sos, index) => ({
    label: `家庭成员${'一二三'[index]}`,
    relation: '',
    name: '',
    phone: '',
    is_sos,
  }))
