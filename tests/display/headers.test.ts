import { createApp, h, nextTick } from 'vue'
import { expect, test } from 'vitest'
import { useStudentStore } from '@/common/store/modules/student'
import { useUserStore } from '@/common/store/modules/user'
import type { UserInfo } from '@/common/types'
import StudentTop from '@/components/student-top/student-top.vue'
import UserTop from '@/components/user-top/user-top.vue'
import { boy, studentBoy, studentGirl } from '@/static/img'
import { openApp, put } from '../support/app'

const user: UserInfo = { name: '林之远', mobile: '138', id_card_number: '9900' }
function header(component: typeof UserTop | typeof StudentTop) {
  const place = document.createElement('div')
  createApp(() => h(component)).mount(place)
  return place
}
const texts = (component: typeof UserTop | typeof StudentTop) =>
  [...header(component).querySelectorAll('strong, .second')]
    .map((part) => part.textContent!.trim())
    .filter(Boolean)

test.each([
  ['staff with a post', 2, { post_id_name: '语文组组长' }, ['林之远-138', '语文组组长'], boy],
  ['staff without one', '2', {}, ['林之远-138'], boy],
  ['a student', 3, { post_id_name: '无' }, ['林之远'], studentBoy],
  ['a girl', 3, { sex: 2 }, ['林之远'], studentGirl],
  ['nobody known', undefined, {}, [], boy],
])('the user header of %s', async (_, typeVal, more, shown, picture) => {
  await openApp()
  put({ typeVal })
  useUserStore().userInfo = { ...user, ...more }
  expect(texts(UserTop)).toEqual(shown)
  expect(header(UserTop).querySelector('img')!.getAttribute('src')).toBe(picture)
})

test.each([
  [
    'with grade and class',
    {},
    { level_division_name: '一年级', class_name: '1班' },
    ['林之远', '一年级-1班'],
  ],
  ['with a grade only', {}, { level_division_name: '一年级' }, ['林之远', '9900']],
  ['of another student', { name: '田小豆', id_card_number: '77' }, {}, ['田小豆', '77']],
  [
    'of a student without a number',
    { name: '田小豆' },
    { level_division_name: '一年级', class_name: '1班' },
    ['田小豆'],
  ],
])('the student header %s', async (_, student, more, shown) => {
  await openApp()
  useUserStore().userInfo = { ...user, ...more }
  useStudentStore().info = student
  await nextTick()
  expect(texts(StudentTop)).toEqual(shown)
})

test.each([
  [{ name: '田小豆' }, studentBoy],
  [{ name: '田小豆', avatar: 'https://school.test/child.png' }, 'child.png'],
  [{}, 'user.png'],
])('the photo beside the student %o is their own', async (student, picture) => {
  await openApp()
  useUserStore().userInfo = { ...user, avatar: 'https://school.test/user.png' }
  useStudentStore().info = student
  expect(header(StudentTop).querySelector('img')!.src).toContain(picture)
})
