import { computed, ref, watch } from 'vue'
import { useUserStore } from '@/common/store/modules/user'
import type { Id } from '@/common/types'
import { chooseFirst, oneOf } from '@/common/use/chooseFirst'
import { useAnswer } from '@/common/use/useAnswer'
import { isSame } from '@/common/utils/same'
import { storage } from '@/platform/storage'

/**
 * The class and the school year of a teacher's posts. The feed goes on with its last choice until the page of all menus
 * shows. A new post begins with the given class and the present year: families look at no other.
 */
export function usePostClass(newPost?: { class_id?: Id }) {
  const classId = ref<Id>()
  const yearId = ref<Id>()
  const classes = useAnswer('classApi.list')
  const years = useAnswer('trainApi.yearList', () => ({
    school_ins_id: useUserStore().userInfo.school_id,
  }))
  /** what a feed or post still waits for */
  const awaited = computed(() => (classes.data ? years : classes))

  const load = () =>
    Promise.all([
      chooseFirst(classes, classId, () => {
        const given = newPost && (classId.value ?? newPost.class_id)
        return given ?? storage.get('classDynamics')
      }),
      chooseFirst(years, yearId, () => (newPost ? yearId.value : formerYear())),
    ])
  classes.retry = years.retry = load

  /** Nothing once a new school year has begun. */
  function formerYear() {
    const newest = years.data?.[0]?.id
    const isPresent = isSame(storage.get('yearDynamicsNewest') ?? newest, newest)
    return isPresent ? storage.get('yearDynamics') : undefined
  }
  function rememberClass() {
    storage.set('classDynamics', classId.value)
    storage.set('classDynamicsName', oneOf(classes.data, classId.value)?.name)
  }
  function rememberYear() {
    storage.set('yearDynamics', yearId.value)
    storage.set('yearDynamicsName', oneOf(years.data, yearId.value)?.name)
    storage.set('yearDynamicsNewest', years.data?.[0]?.id)
  }
  /** The post is out: the feed shows its class and year next. */
  function remember() {
    rememberClass()
    rememberYear()
  }
  // One by one: while the other list is on its way, its choice is still the former one.
  if (!newPost) {
    watch(classId, rememberClass)
    watch(yearId, rememberYear)
  }

  return { classes, years, awaited, classId, yearId, load, remember }
}
