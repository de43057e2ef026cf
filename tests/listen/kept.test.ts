/*
 * Checks that forms survive a reload with what was entered in them. Each case is a `Form`: `fill`
 * brings it into some state, `send` submits it from there, and `files` names the path that
 * receives it; `sentAfterReload` puts them together. The other lesson cases spread `lesson` and
 * call its `fill` and `send`, so a change to it reaches them too.
 */
import { test } from 'vitest'
import { arrive, choose, find, page, settled, tap, trail, type, waitFor } from '../support/app'
import { head, teacher } from '../support/people'
import { type Form, sentAfterReload } from '../support/reload'

const lesson: Form = {
  as: head,
  address: '/pages/listen/addListen',
  async fill() {
    await choose('学期', '第二学期')
    await choose('班级', '二年级1班')
    await choose('科目', '书法')
    await choose('课程类型', '公开课')
    await choose('上课时间')
    // Percent sign, ampersand and quotes come back changed if the text is stored in an address
    // without escaping.
    await type('请输入课程名称', '《春》50% & "朗读"')
    await tap('指定人员')
    await tap('教职工姓名')
    await tap((await find('叶轻舟')).closest('.columns')!.querySelector('button')!)
    await tap('选中提交')
    await arrive('/pages/listen/addListen')
    await settled()
  },
  async send() {
    await tap('确认提交')
    await tap('确定')
    await arrive('/pages/listen/mycourse')
  },
  files: '/teacher/courseAccept/save',
}

test.each<[string, Form]>([
  ['an open lesson', lesson],
  [
    'a lesson that was saved and not published yet',
    {
      ...lesson,
      async fill() {
        await lesson.fill()
        await tap('确认提交')
        // The first tap has saved the lesson; declining the question leaves it unpublished.
        await tap('取消')
        await settled()
      },
    },
  ],
  [
    'a lesson whose evaluators are chosen after a look back at it',
    {
      ...lesson,
      async fill() {
        await lesson.fill()
        await tap('教职工姓名')
        await tap((await find('叶望舒')).closest('.columns')!.querySelector('button')!)
        await settled()
      },
      async send() {
        // This form was left on the chooser, so sending steps back to the lesson and forward
        // again. Both names are expected afterwards: the one confirmed earlier and the one ticked
        // just before leaving.
        trail.go(-1)
        await arrive('/pages/listen/addListen')
        trail.go(1)
        await arrive('/pages/listen/courseDetail')
        await tap('选中提交')
        await find('叶轻舟/叶望舒')
        await lesson.send()
      },
    },
  ],
  [
    'a lesson whose evaluators are changed after a look forward to them',
    {
      ...lesson,
      async fill() {
        await lesson.fill()
        trail.go(1)
        await arrive('/pages/listen/courseDetail')
        await settled()
      },
      async send() {
        // A tap toggles: 叶轻舟 was chosen already and drops out, 叶望舒 comes in.
        for (const name of ['叶轻舟', '叶望舒'])
          await tap((await find(name)).closest('.columns')!.querySelector('button')!)
        await tap('选中提交')
        await find('叶望舒')
        await settled()
        await lesson.send()
      },
    },
  ],
  [
    'an evaluation',
    {
      as: teacher,
      address: '/pages/listen/remarkList',
      async fill() {
        await waitFor(() => page().getAllByText('立即评课'))
        await tap('立即评课')
        await type('请输入评课得分', '92.5')
        await choose('评课等级', 'B')
        await type('请输入课程优点', '朗读 50% & "留白"')
      },
      async send() {
        await tap('确认提交')
        await arrive('/pages/listen/remarkList')
      },
      files: '/api/courseAccept/info_save',
    },
  ],
])('%s comes back as it was left', (_, form) => sentAfterReload(form))
