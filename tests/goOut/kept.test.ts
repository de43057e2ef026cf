/*
 * Gives sentAfterReload() the steps that fill and send an outing, to check that times, hours and
 * companions survive the loss of the page.
 */
import { test } from 'vitest'
import { arrive, choose, tap, type } from '../support/app'
import { teacher } from '../support/people'
import { sentAfterReload } from '../support/reload'

test('an outing goes out with the same times, hours and companions after the phone has closed its page', () =>
  sentAfterReload({
    as: teacher,
    address: '/pages/goOut/apply',
    async fill() {
      await type('请填写出访地点', '市图书馆')
      await type('请填写联系人', '柳馆长')
      await choose('出访时间', '15时')
      await choose('返回时间', '17时')
      await tap('同行人员')
      for (const department of ['羽桥实验学校', '教务处', '语文组']) await tap(new RegExp(`^${department}`))
      await tap('林之远')
      await tap('确认')
      await type('请输入外出原因', '50% & "家访"')
    },
    // The steps end at the list, which the form reaches only after a filing that was accepted.
    async send() {
      await tap('确认提交')
      await tap('确定')
      await arrive('/pages/goOut/list')
    },
    files: '/work/teacherExam/start',
  }))
