import { computed, type MaybeRefOrGetter, ref, toValue, watch } from 'vue'
import { useUserStore } from '@/common/store/modules/user'
import type { Id, Option } from '@/common/types'
import { isGiven, isSame } from '@/common/utils/same'
import { oneOf } from './chooseFirst'
import { useAnswer } from './useAnswer'

/** A term as most questions name it. */
export interface SchoolTerm {
  year_id: Id
  year_term_id: Id
}
interface Options {
  /**
   * the first year and its first term are chosen as long as the user has chosen nothing; a function tells whether they fit
   * what else has been entered
   */
  preset?: MaybeRefOrGetter<boolean>
  /** another year brings its first term with it; otherwise the user picks one */
  firstTerm?: boolean
  /** preset in place of the first ones, where the school has them */
  wanted?: Partial<SchoolTerm>
  /** the school, when it is not that of a member of staff */
  school?: () => Id | undefined
}

interface KeptTerm {
  values: { yearId?: Id; yearName?: string; termId?: Id; termName?: string }
  /** the user has decided, not the screen */
  isYearPicked: boolean
  isTermPicked: boolean
}

/**
 * A school year and one of its terms; `load` asks for both lists and keeps what is chosen.
 *
 *     <picker-row v-model="yearId" label="学年" :options="years" @change="chooseYear" />
 *     <picker-row v-model="termId" label="学期" :options="terms" @change="chooseTerm" />
 */
export function useYearTerm({ preset = false, firstTerm = false, wanted = {}, school }: Options = {}) {
  const yearId = ref<Id>()
  const yearName = ref('')
  const termId = ref<Id>()
  const termName = ref('')
  const yearList = useAnswer(
    'trainApi.yearList',
    () => ({ school_ins_id: school ? school() : useUserStore().userInfo.school_id }),
    { holdsForm: !!preset },
  )
  const termList = useAnswer('trainApi.termList', () => ({ year_id: yearId.value }), { holdsForm: !!preset })
  const years = computed(() => yearList.data ?? [])
  const terms = computed(() => termList.data ?? [])
  /** What a term still waits for: `<answer-view :answer="awaited">` around all that belongs to one. */
  const awaited = computed(() => (isGiven(yearId.value) ? termList : yearList))
  let isYearPicked = false
  let isTermPicked = false
  /** the year whose term may be chosen */
  let termsOf: Id | undefined

  async function load() {
    if (!(await (isGiven(yearId.value) ? yearList.load() : yearList.renew()))) return
    const year = oneOf(years.value, wanted.year_id)
    if (toValue(preset) && !isGiven(yearId.value) && year) setYear(year)
    if (isGiven(yearId.value)) await loadTerms()
  }

  async function loadTerms() {
    // Those of another year are no choice.
    const isOther = !isSame(yearId.value, termsOf)
    termsOf = yearId.value
    if (!(await (isOther ? termList.renew() : termList.load()))) return
    const term = oneOf(terms.value, isYearPicked ? undefined : wanted.year_term_id)
    if ((firstTerm || (toValue(preset) && !isYearPicked)) && !isGiven(termId.value) && term) setTerm(term)
  }
  watch(
    () => toValue(preset),
    (now) => {
      if (isYearPicked || isTermPicked) return
      forget()
      if (now) void load()
    },
  )

  yearList.retry = load
  termList.retry = loadTerms

  function setYear({ id, name }: Option) {
    yearId.value = id
    yearName.value = name
  }
  /** Resolves when the terms of the year are there. */
  async function chooseYear(year: Option) {
    isYearPicked = true
    setYear(year)
    if (!isSame(year.id, termsOf)) {
      termId.value = undefined
      termName.value = ''
    }
    await loadTerms()
  }
  function setTerm({ id, name }: Option) {
    termId.value = id
    termName.value = name
  }
  function chooseTerm(term: Option) {
    isTermPicked = true
    setTerm(term)
  }
  /** The next `load` begins with the first year and its first term again. */
  function forget() {
    isYearPicked = isTermPicked = false
    yearId.value = termId.value = undefined
    yearName.value = termName.value = ''
    termsOf = undefined
    termList.clear()
  }

  const chosen = { yearId, yearName, termId, termName }
  return {
    years,
    terms,
    awaited,
    ...chosen,
    chooseYear,
    chooseTerm,
    load,
    forget,
    /** see `keep` of `usePage` */
    kept: () => ({
      values: Object.fromEntries(Object.entries(chosen).map(([name, { value }]) => [name, value])),
      isYearPicked,
      isTermPicked,
    }),
    putBack({ values, ...picked }: KeptTerm) {
      yearId.value = values.yearId
      yearName.value = values.yearName ?? ''
      termId.value = values.termId
      termName.value = values.termName ?? ''
      ;({ isYearPicked, isTermPicked } = picked)
    },
  }
}
