/*
 * Checks that four report forms survive a reload with their contents. The rows of the table
 * describe a form by who opens it, its address, how it is filled in, how it is sent and the path
 * that receives it. `sentAfterReload` takes such a description and runs it, so a new form needs
 * only another row.
 */
import { test } from 'vitest'
import { arrive, choose, fireEvent, page, settled, tap, type, waitFor } from '../support/app'
import { photo, pick } from '../support/files'
import { head, teacher } from '../support/people'
import { type Form, sentAfterReload } from '../support/reload'

/**
 * Percent sign, ampersand and quotes have a meaning in addresses and in JSON, so they reveal a
 * draft that is stored without proper escaping.
 */
const remark = '代课 50% & "晚自习"'
/**
 * Waits for the label, because the items appear only once the form has loaded.
 */
async function enter(name: string, value: string) {
  const label = await waitFor(() => page().getByText(new RegExp(`^${name}（`)))
  fireEvent.input(label.closest('.van-field')!.querySelector('input')!, { target: { value } })
}
/**
 * The monthly forms ask for confirmation after the submit button; the two older ones below are
 * sent with the first tap.
 */
async function confirm() {
  await tap('确认提交')
  await tap('确定')
}

test.each<[string, Form]>([
  [
    'a month of the own work',
    {
      as: teacher,
      address: '/pages/report/report',
      // Month and term come first, with a pause after both, because either choice makes this form
      // read another report. Amounts typed before that has finished could be mixed with what is
      // loaded.
      async fill() {
        await choose('上报月份', '2026-12')
        await settled()
        await choose('学期', '第二学期')
        await settled()
        await enter('代课', '3')
        await type('请填写备注名称', remark)
      },
      async send() {
        await confirm()
        await arrive('/pages/index/index')
      },
      files: '/api/teacherWorkData/save',
    },
  ],
  [
    'the work of colleagues',
    {
      as: head,
      address: '/pages/report/reportDept',
      async fill() {
        await choose('上报月份', '2026-12')
        await choose('上报人', '林青禾', '叶望舒')
        await enter('周末值班', '3')
      },
      async send() {
        await confirm()
        await arrive('/pages/index/index')
      },
      files: '/api/teacherWorkData/save',
    },
  ],
  [
    'an older form',
    {
      as: teacher,
      address: '/pages/report/peopleList',
      // This form names months without a year and also keeps a unit beside the remark.
      async fill() {
        await choose('学期', '第二学期')
        await choose('上报月份', '11月')
        await enter('监考', '2.5')
        await type('请填写备注名称', remark)
        await choose('单位', '节')
      },
      async send() {
        await tap('确认提交')
        await arrive('/pages/report/reportList')
      },
      files: '/work/teacherExam/start',
    },
  ],
  [
    'hours with photos',
    {
      as: teacher,
      address: '/pages/report/peopleListDetails',
      // The photo is picked before the button is tapped, so that the file is ready when the app
      // asks for one.
      async fill() {
        await choose('上报类型', '监考', '课后服务')
        pick(photo('a.jpg'))
        await tap('添加监考图片')
        fireEvent.input(page().getByRole('spinbutton', { name: '监考工时' }), { target: { value: '2.5' } })
        await type('请输入上报内容', remark)
        await settled()
      },
      async send() {
        await tap('确认提交')
        await arrive('/pages/report/reportList')
      },
      files: '/work/teacherExam/start',
    },
  ],
])('%s comes back as it was left', (_, form) => sentAfterReload(form))
