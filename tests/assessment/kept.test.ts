/*
 * Closes the scoring pages at different depths and checks that the work can be finished from
 * there. The way from theme to saved score is cut into `steps`; `closedAfter` runs the first ones
 * as `fill` and the rest as `send`, with `sentAfterReload` in charge of both.
 */
import { test } from 'vitest'
import { choose, find, sees, settled, tap, type } from '../support/app'
import { photo, pick } from '../support/files'
import { head } from '../support/people'
import { type Form, sentAfterReload } from '../support/reload'

/**
 * Contains characters that need escaping in addresses and in JSON.
 */
const text = '50% & "早退"'
const save = '/teacher/teacherAssessAnother/save'

async function chooseTheme() {
  await choose('考核主题', '师德师风考核')
  await settled()
}
async function choosePeople() {
  await tap('考 核')
  await tap('叶轻舟')
  await tap('叶望舒')
}
async function openItem() {
  await tap('下一步')
  await tap('为人师表')
  const card = (await find('关爱学生')).closest('article')!
  await tap(card.querySelector('button')!)
}
async function score() {
  await type('请输入事件描述', text)
  await tap('提交')
  await sees('提交审核')
}
/** Each case is closed one step later. */
const steps = [chooseTheme, choosePeople, openItem, score]
/**
 * With a count of 1 the theme is chosen before the page closes, and people, item and score follow
 * afterwards. The two slices meet without gap or overlap.
 */
const closedAfter = (count: number): Form => ({
  as: head,
  address: '/pages/assessmentNew/taskList/index?themeType=1&roleType=manager&actionType=add',
  async fill() {
    for (const step of steps.slice(0, count)) await step()
    await settled()
  },
  async send() {
    for (const step of steps.slice(count)) await step()
  },
  files: save,
})

test.each<[string, Form]>([
  ['the chosen theme', closedAfter(1)],
  ['whom to score', closedAfter(2)],
  [
    'a score',
    {
      ...closedAfter(3),
      // Runs the shared steps first and then adds what only this case has: a remark and an
      // attachment.
      async fill() {
        await closedAfter(3).fill()
        await type('请输入备注', text)
        pick(photo('a.png'))
        await tap('添加附件')
        await settled()
      },
    },
  ],
  [
    'the items beside the tree',
    {
      ...closedAfter(2),
      async fill() {
        await closedAfter(2).fill()
        await tap('下一步')
        await tap('切换')
        await tap('为人师表')
        await settled()
      },
      // The inherited `send` would begin with 下一步 again, although the page is already beyond it,
      // so the remaining taps are written out.
      async send() {
        await tap((await find('关爱学生')).closest('article')!.querySelector('button')!)
        await score()
      },
    },
  ],
  [
    'the class for which points are applied',
    {
      as: head,
      address: '/pages/assessmentClass/apply/task',
      async fill() {
        await sees('进行中')
        await tap('加分申请')
        await tap('二年级1班')
        await tap('课间')
        await settled()
      },
      async send() {
        await tap((await find('课间秩序')).closest('article')!.querySelector('button')!)
        await score()
      },
      files: save,
    },
  ],
  [
    'a batch that was not sent for approval yet',
    {
      ...closedAfter(4),
      // All four steps are used up by `fill`, which leaves the inherited `send` empty. What
      // remains is to pick the approver and send the batch, hence the other path under `files`.
      async send() {
        await tap('选择')
        await type('请输入姓名', '江晚晴')
        await tap('江晚晴')
        await tap('确认')
        await tap('提交')
        await sees('提交审核成功')
      },
      files: '/work/teacherExam/start',
    },
  ],
])('%s comes back as it was left', (_, form) => sentAfterReload(form))
