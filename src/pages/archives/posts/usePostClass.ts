import { computed, ref } from 'vue'
import { useUserStore } from '@/common/store/modules/user'
import type { Id, Option } from '@/common/types'
import { useAnswer } from '@/common/use/useAnswer'
import { storage } from '@/platform/storage'

/**
 * The class and the school year that a teacher's feed and a new post are about. The choice is remembered until the page
 * of all menus shows, so that the feed shows what has just been posted.
 */
export function usePostClass() {
  const classId = ref<Id>()
  const yearId = ref<Id>()
  const classes = useAnswer('classApi.list')
  const years = useAnswer('trainApi.yearList', () => ({
    school_ins_id: useUserStore().userInfo.school_id,
  }))
  /** what a feed or post still waits for */
  const awaited = computed(() => (classes.data ? years : classes))

  function chooseClass({ id, name }: Option) {
    classId.value = id
    storage.set('classDynamics', id)
    storage.set('classDynamicsName', name)
  }
  function chooseYear({ id, name }: Option) {
    yearId.value = id
    storage.set('yearDynamics', id)
    storage.set('yearDynamicsName', name)
    storage.set('yearDynamicsNewest', years.data?.[0]?.id)
  }
  /** Nothing once a new school year has begun: posts would go on into the old one, where no family looks. */
  function formerYear() {
    const newest = years.data?.[0]?.id
    const isSame = String(storage.get('yearDynamicsNewest') ?? newest) === String(newest)
    return isSame ? storage.get('yearDynamics') : undefined
  }

  async function load() {
    await Promise.all([classes.load(), years.load()])
    const one = remembered(classes.data, storage.get('classDynamics'))
    const year = remembered(years.data, formerYear())
    if (one) chooseClass(one)
    else classId.value = undefined
    if (year) chooseYear(year)
    else yearId.value = undefined
  }
  classes.retry = years.retry = load

  return { classes, years, awaited, classId, yearId, chooseClass, chooseYear, load }
}

const remembered = (options: Option[] | null | undefined, id?: Id) =>
  options?.find((option) => String(option.id) === String(id)) ?? options?.[0]
