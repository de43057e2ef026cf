import { ref } from 'vue'
import { $api } from '@/common/request'
import { useUserStore } from '@/common/store/modules/user'
import type { Id, Option } from '@/common/types'

interface Options {
  /** the first year and its first term are chosen as long as the user has chosen nothing */
  preset?: boolean
  /** another year brings its first term with it; otherwise the user picks one */
  firstTerm?: boolean
  /** the school, when it is not that of a member of staff */
  school?: () => Id | undefined
}

/**
 * A school year and one of its terms; `load` asks for both lists and keeps what is chosen.
 *
 *     <picker-row v-model="yearId" label="学年" :options="years" @change="chooseYear" />
 *     <picker-row v-model="termId" label="学期" :options="terms" @change="chooseTerm" />
 */
export function useYearTerm({ preset = false, firstTerm = false, school }: Options = {}) {
  const years = ref<Option[]>([])
  const terms = ref<Option[]>([])
  const yearId = ref<Id>()
  const yearName = ref('')
  const termId = ref<Id>()
  const termName = ref('')
  let isYearPicked = false
  /** the year whose terms are offered */
  let termsOf: Id | undefined

  async function load() {
    const answer = await $api('trainApi.yearList', {
      school_ins_id: school ? school() : useUserStore().userInfo.school_id,
    })
    if (!answer.success) return
    years.value = answer.data ?? []
    const [first] = years.value
    if (preset && !yearId.value && first) setYear(first)
    if (yearId.value) await loadTerms()
  }

  async function loadTerms() {
    const year = yearId.value
    const answer = await $api('trainApi.termList', { year_id: year })
    if (year !== yearId.value || !answer.success) return
    terms.value = answer.data ?? []
    termsOf = year
    const [first] = terms.value
    if ((firstTerm || (preset && !isYearPicked)) && !termId.value && first) chooseTerm(first)
  }

  function setYear({ id, name }: Option) {
    yearId.value = id
    yearName.value = name
  }
  /** Resolves when the terms of the year are there. */
  async function chooseYear(year: Option) {
    isYearPicked = true
    setYear(year)
    if (year.id !== termsOf) {
      terms.value = []
      termId.value = undefined
      termName.value = ''
    }
    await loadTerms()
  }
  function chooseTerm({ id, name }: Option) {
    termId.value = id
    termName.value = name
  }

  return { years, terms, yearId, termId, yearName, termName, chooseYear, chooseTerm, load }
}
