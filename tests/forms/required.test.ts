/*
 * Checks useRequired twice: alone, for what counts as missing and when messages change, and in two
 * open pages, for which of them is scrolled to its message.
 */
import { createApp, reactive } from 'vue'
import { expect, it, vi } from 'vitest'
import { useRequired } from '@/common/use/useRequired'
import { openPage } from '@/platform/pages'
import { openApp, school, sees, tap, waitFor } from '../support/app'
import { photo, pick } from '../support/files'
import { teacher } from '../support/people'

it('says what is wrong with each field from the first check on, until it is right', () => {
  // Blank text and an empty list count as missing, while 0 is a value.
  const form = reactive({ reason: '  ', phone: '1380000', days: 0, pictures: [] as string[], remarks: '' })
  // The composable runs outside a component, so an app lends it its context.
  const { errors, check } = createApp({}).runWithContext(() =>
    useRequired(form, {
      reason: '请填写原因',
      // A rule may be a function that gives a message, or false when the value is right.
      phone: (phone) => !/^1\d{10}$/.test(phone) && '请填写联系电话',
      days: '请填写天数',
      pictures: '请上传附件',
    }),
  )
  expect(errors.value).toEqual({})
  expect(check()).toBe(false)
  expect(errors.value).toEqual({
    reason: '请填写原因',
    phone: '请填写联系电话',
    pictures: '请上传附件',
  })
  // After the first check the messages follow the form without another check.
  Object.assign(form, { reason: '探亲', phone: '13800000001' })
  expect(errors.value).toEqual({ pictures: '请上传附件' })
  form.pictures.push('a.png')
  expect(check()).toBe(true)
})

it('shows the message of its own form, also when another page lies over it', async () => {
  const shown: (string | undefined)[] = []
  // Records the page of each element scrolled to.
  Element.prototype.scrollIntoView = vi.fn(function (this: Element) {
    shown.push(this.closest<HTMLElement>('.page')?.dataset.page)
  })
  await openApp('/pages/leave/apply', { as: teacher })
  // The held upload delays the check of the lower page until the other page lies over it.
  const upload = school.hold('/system/uploadImage')
  pick(photo('a.png'))
  await tap('添加相关证件')
  await upload.arrived
  await tap('确认提交')
  await openPage('/pages/index/feedModal')
  await tap('提交反馈')
  await sees('请填写反馈描述')
  upload.release()
  await waitFor(() => expect(shown).toEqual(['/pages/index/feedModal', '/pages/leave/apply']))
})
