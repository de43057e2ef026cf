import type { FieldType } from 'vant'
import type { ApiResponse, Id, Option } from '@/common/types'
import type { Rules } from '@/common/use/useRequired'
import { storage } from '@/platform/storage'

/** What a purchase form hands to the payment. */
export interface Purchase {
  student_name: string
  student_id_card: string
  student_class: string
  level_id_name: string
  insurance_id: Id
  insurance_id_name: string
  guardian_name: string
  guardian_id_card: string
  guardian_phone: string
  school_id: Id
  level_id: Id
  /** the guardian, as WeChat's account of the insurer knows them */
  openId: string
  insurance_company_id: Id
}
/** What the guardian does not enter. */
export type Visit = Pick<Purchase, 'school_id' | 'insurance_company_id'>
/** What is being entered, by the keys of the fields; the name of a choice stands beside its id. */
export type Entries = Record<string, Id | undefined>

export interface Field {
  key: string
  label: string
  placeholder: string
  type?: FieldType
  /** asks for what can be chosen; without it the guardian writes */
  options?: () => Promise<ApiResponse<Option[]>>
  /** stands above them */
  title?: string
  /** a field without one may stay empty */
  rule?: Rules<Entries>[string]
}

/**
 * There are two ways to buy. The first form is described by the insurance service, which also finds out who the guardian
 * is; the second one is always the same and asks WeChat.
 */
export const flows = {
  first: {
    /** finds out who pays */
    start: '/pages/insure/collection/info',
    form: '/pages/insure/collection/infoKind',
    payment: '/pages/insure/collection/payment',
    letter: '/pages/insure/collection/agreement',
    /** keeps what was entered until it is paid */
    entered: 'from111',
    /** the insurer has to accept the insurance for the school */
    verifies: true,
    /** the fields that tell, once they are left, whether the child is insured already */
    tellInsured: ['student_name', 'student_id_card'] as string[],
    asksAgain: false,
    checksAgain: false,
  },
  second: {
    start: '/pages/insure/collection2/info2',
    form: '/pages/insure/collection2/info2',
    payment: '/pages/insure/collection2/payment2',
    letter: '/pages/insure/collection2/agreement2',
    entered: 'from113',
    verifies: false,
    tellInsured: ['student_id_card'] as string[],
    /** who has read the letter of an insured child is asked once more on coming back */
    asksAgain: true,
    /** the payment tests the student's fields once more */
    checksAgain: true,
  },
} as const
export type Flow = (typeof flows)[keyof typeof flows]

/**
 * Whether the page brings this tab's own answer on who pays. In any other address that may be somebody who has forwarded
 * it, and WeChat takes no money for an order in another's name. A browser that forgets meanwhile what its tab keeps
 * would ask for ever: there the fourth answer within a minute counts.
 */
export function hasAsked() {
  const asked = !!storage.get('payerAsked')
  const doubted = (storage.get('payersDoubted') ?? []).filter((time) => Date.now() - time < 60_000)
  storage.remove('payerAsked', 'payersDoubted')
  if (asked || doubted.length > 2) return true
  storage.set('payersDoubted', [...doubted, Date.now()])
  return false
}

/** The letter of a child who is insured, whichever way. */
export const readLetter = flows.first.letter

export const isMobileNumber = (text: unknown) => /^1[3-9]\d{9}$/.test(String(text))

/** Grades are offered by the names that the school gives them. */
export const byAlias = ({ data, ...answer }: ApiResponse<{ id: Id; alias_name: string }[]>) => ({
  ...answer,
  data: data?.map(({ id, alias_name }) => ({ id, name: alias_name })) ?? null,
})
