/*
 * Runs one check over a table of forms: each row says who opens which address, how the form is
 * filled, how it is sent and which call files it. sentAfterReload() does the work between filling
 * and sending, so a new form needs only a new row. Each send() ends by waiting for the page or the
 * calls that follow, because the filing must be over before it is compared.
 */
import { test } from 'vitest'
import { arrive, choose, fireEvent, page, settled, tap, type } from '../support/app'
import { head, mother } from '../support/people'
import { type Form, sentAfterReload } from '../support/reload'

const text = '50% & "晚自习"'
/**
 * The same group under both group_id and id, so that one query serves all four group pages below.
 */
const group = 'group_id=23001&id=23001&status=1&name=语文教研群'

test.each<[string, Form]>([
  [
    'a letter to the principal',
    {
      as: mother,
      address: '/pages/index/mailbox',
      async fill() {
        for (const label of ['主题:', '内容:']) {
          // Both fields are reached through their labels, and either may be an input or a
          // textarea, so the row is found first and then whichever control it holds.
          const row = page().getByText(label).closest('.van-field')!
          await fireEvent.input(row.querySelector('input, textarea')!, { target: { value: text } })
        }
      },
      async send() {
        await tap('发送邮件')
        await tap('确定')
        await arrive('/pages/index/mailboxList')
      },
      files: '/student/studentSuggestionBox/save',
    },
  ],
  [
    'feedback',
    {
      as: head,
      address: '/pages/index/feedModal',
      async fill() {
        await tap('消息通知')
        await type(/^可指出界面群组消息发送/, text)
        await tap('举报投诉')
        await tap('恶言恶语')
      },
      async send() {
        await tap('提交反馈')
        await tap('确定')
        await arrive('/pages/index/myself')
      },
      files: '/system/feedback/save',
    },
  ],
  [
    'a notice for a group',
    {
      as: head,
      address: `/pages/index/addGroup?${group}`,
      async fill() {
        await type('请输入标题', text)
        await type('请输入内容', text)
      },
      async send() {
        await tap('发布')
        await tap('确定')
        await arrive('/pages/index/groupDetail')
      },
      files: '/teacher/teacherGroupInform/save',
    },
  ],
  [
    'a new member of a group',
    {
      as: head,
      address: `/pages/index/addgroupPeople?${group}`,
      async fill() {
        await choose('教职工', '沈见山')
        await choose('人员状态', '管理员')
        await type('请输入备注', text)
      },
      async send() {
        await tap('确认提交')
        // Opened directly, the form has no group page behind it to return to, and ends at the
        // home.
        await arrive('/pages/index/index')
      },
      files: '/teacher/teacherGroupInfo/save',
    },
  ],
  [
    'who is to leave a group',
    {
      as: head,
      address: `/pages/index/peopleDetail?${group}`,
      async fill() {
        await tap('叶轻舟')
        await tap('江一帆')
      },
      async send() {
        // Matched by its beginning because the button also shows how many are ticked, as in 移出·2.
        await tap(/^移出/)
        await tap('确定')
        // The page stays open after a removal, so there is no arrival to wait for, only the end of
        // the calls.
        await settled()
      },
      files: '/teacher/teacherGroupInfo/delete',
    },
  ],
  [
    'the new name of a group',
    {
      as: head,
      address: `/pages/index/updateGroupName?${group}`,
      fill: () => type('请输入群组名称', text),
      async send() {
        await tap('确定')
        await arrive('/pages/index/groupModal')
      },
      files: '/teacher/teacherGroup/update',
    },
  ],
])('%s comes back as it was left', (_, form) => sentAfterReload(form))
