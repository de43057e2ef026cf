/*
 * Fills five forms and lets `sentAfterReload` check that each is sent for the same child,
 * insurance and documents after the page was closed and loaded again. Each row gives the starting
 * address, the steps that fill and send the form, and the address that receives the files. The
 * steps choose the second entry or a named day where they can, because a form that fell back to
 * its first choices after the reload would otherwise go unnoticed.
 */
import { test } from 'vitest'
import { arrive, choose, page, sees, seesNot, settled, tap, type } from '../support/app'
import { createSchool } from '../../services/index.ts'
import { photo, pick } from '../support/files'
import { head } from '../support/people'
import { type Form, sentAfterReload } from '../support/reload'

const reason = '骨折 50% & "石膏"'
const save = '/insurance/studentClaim/save'
const update = '/insurance/studentClaim/update_move'
const familySave = '/insurance/studentClaimMove/save'

/**
 * Waits until the app has settled, so the picture has been dealt with before the next step or the
 * reload.
 */
async function add(document: string) {
  pick(photo('a.png'))
  await tap(`添加${document}`)
  await settled()
}
async function confirm() {
  await tap('确认提交')
  await sees(/^(您确定|须有)/)
  await tap('确定')
}
/**
 * The addresses below are built while the tests are being collected, before an app is open, so the
 * number comes from a school made just for this. It relies on each new school having the same
 * students.
 */
const idCard = createSchool().school.students.all.find(({ name }) => name === '林小米')!.id_card_number

/** The insurance of another insurer than the first one, and another claim type than the first one. */
async function chooseSecond() {
  // The order matters: the insurance decides which claim types are offered, and the type which
  // documents are asked for.
  await choose('保险类型', '小伞校园意外险')
  await choose('理赔类型', '骨折补贴')
  await add('诊断证明')
  await type('请输入备注', '市儿童医院')
}
async function searchChild() {
  await type('请输入学生姓名搜索', '林小米')
  await type('请输入学生身份证号搜索', idCard)
  await tap('搜索')
}

// The tuple type ties each title to a complete `Form`. The title serves only the test's name, so
// the callback ignores it.
test.each<[string, Form]>([
  [
    'a teacher’s claim',
    {
      as: head,
      address: '/pages/insure/applyInsure?class_id=401',
      async fill() {
        // The insurance can be chosen only once there is a student.
        await choose('学生姓名', '林小米')
        await chooseSecond()
        // A named day, since the picker's own would look the same after a reload that had lost the
        // choice.
        await choose('出险时间', '20日')
        await type('请输入理赔原因', reason)
      },
      async send() {
        await confirm()
        await arrive('/pages/insure/clamiIndex')
      },
      files: save,
    },
  ],
  [
    'a family’s claim',
    {
      address: '/pages/stuInsure/info',
      async fill() {
        // The form appears only after the search has found the child.
        await searchChild()
        await chooseSecond()
      },
      async send() {
        await confirm()
        // This page has no list to return to; the vanished button shows that the claim was
        // accepted.
        await seesNot('确认提交')
      },
      files: familySave,
    },
  ],
  [
    'a saved claim with another type',
    {
      as: head,
      address: '/pages/insure/clamiIndex',
      async fill() {
        // The claim is opened from the list, so the starting address does not say which one is
        // being corrected.
        await tap((await page().findAllByText('修改资料'))[0]!)
        await choose('保险类型', '小伞校园意外险')
        await choose('理赔类型', '校园意外')
        await add('门诊病历')
        await type('请输入备注', '市儿童医院')
      },
      async send() {
        await confirm()
        await arrive('/pages/insure/clamiIndex')
      },
      files: update,
    },
  ],
  [
    'a claim for whoever the address names',
    {
      as: head,
      address: `/pages/insure/insureType?studentName=林小米&idCard=${idCard}`,
      fill: chooseSecond,
      async send() {
        // The child comes from the address here, so `chooseSecond` is enough to fill this form.
        await confirm()
        await arrive('/pages/insure/clamiIndex')
      },
      files: save,
    },
  ],
  [
    'a policy from elsewhere',
    {
      as: head,
      address: '/pages/insure/info',
      async fill() {
        // The second button is taken, so that going back to the first entry would be noticed.
        await tap((await page().findAllByText('提交外部投保单'))[1]!)
        await add('保单图片')
        await choose('开始时间', '21日')
        await choose('结束时间', '31日')
      },
      async send() {
        await confirm()
        await seesNot('保单图片')
      },
      files: '/student/studentClass/other_submit',
    },
  ],
])('%s is for the same child, insurance and documents when the phone has closed the page', (_, form) =>
  sentAfterReload(form),
)
