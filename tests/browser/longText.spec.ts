/*
 * Checks how the app treats long texts and texts of several lines, on low screens where layout
 * mistakes matter. The first two tests measure fields that grow while somebody writes. The table
 * after them plants the same two lines in four places of the school, and one loop opens each place
 * as its reader.
 */
import type { LocalSchool } from '../../services/index.ts'
import { expect, test } from './support'
import { head, mother, teacher } from '../support/people'

test('who leaves a long text hits what they tap, and the page stays where it is', async ({
  page,
  signIn,
  top,
}) => {
  await page.setViewportSize({ width: 390, height: 560 })
  await signIn(teacher, '/pages/leave/apply')
  const reason = top.getByPlaceholder('请输入请假事由')
  // Thirty lines make the field taller than the 560 of the screen can comfortably show.
  await reason.fill('路上的见闻\n'.repeat(30))
  const grown = (await reason.boundingBox())!.height
  expect(grown).toBeGreaterThan(500)

  const add = top.getByLabel('添加相关证件')
  await top.getByPlaceholder('请输入备注').scrollIntoViewIfNeeded()
  // Takes the focus without scrolling, so the button below stays in view while the long field is
  // active.
  await reason.evaluate((field: HTMLElement) => field.focus({ preventScroll: true }))
  const chooser = page.waitForEvent('filechooser')
  // The field loses the focus when the button goes down. If it shrank or the page moved in these
  // 100 ms, the release would miss the button and no chooser would open.
  await add.click({ delay: 100 })
  await chooser

  await reason.fill('短')
  // The height must follow the text down as well: from 600, say, to under 120.
  expect((await reason.boundingBox())!.height).toBeLessThan(grown / 5)
})

test('who types a long text sees its end above the button', async ({ page, signIn, top }) => {
  await page.setViewportSize({ width: 390, height: 420 })
  await signIn(head, '/pages/class/studentDiary/add')
  await top.getByText('请选择类型').tap()
  await page.getByRole('radio', { name: '心理记录' }).tap()
  await page.getByRole('button', { name: '确认', exact: true }).tap()
  const text = top.getByPlaceholder('请输入测评记录')
  // Typed key by key, 200 characters in all, because filling in one go would not make the page
  // follow the typing.
  await text.pressSequentially('情绪稳定，'.repeat(40))
  const { y, height } = (await text.boundingBox())!
  const button = (await top.getByRole('button', { name: '确认提交' }).boundingBox())!
  // The lower edge of the field against the upper edge of the button, both measured from the top
  // of the screen.
  expect(y + height).toBeLessThan(button.y)
})

const lines = '带好水彩笔。\n周五交回执。'
/** Where others read a text, once it has been written. */
const texts: [name: string, reader: string, write: (school: LocalSchool) => string][] = [
  [
    'a class post',
    mother,
    ({ school }) => {
      // All posts get the text, so it does not matter which of them the page shows first.
      for (const post of school.classPosts.all) post.text = lines
      return '/pages/index/indexStuNew'
    },
  ],
  [
    'the opinion of an approver',
    head,
    (school) => {
      const add_header = [{ name_code: 'remarks', alias_name: '审批意见', prop_value: lines }]
      const data = { form_name: '请假', user_info: {}, data: [{ id: 1, state: 1, add_header }] }
      school.next('/work/process/index', { data })
      return '/pages/workflow/index?in_id=1'
    },
  ],
  [
    'a comment on homework',
    head,
    ({ school: { homeworks } }) => {
      const submission = homeworks.submissions.filter(({ student }) => student.name === '白小鹿').at(-1)!
      homeworks.comment(submission, { type: 2, name: '林之远', content: lines })
      return `/pages/homeWork/workInfo?id=${submission.homework.id}`
    },
  ],
  [
    'the remark of a workload',
    head,
    (school) => {
      school.next('/api/teacherWorkData/audit_read', { data: { remark_data: [{ name: lines }] } })
      return '/pages/report/reportInfo?id=1'
    },
  ],
]
for (const [name, reader, write] of texts)
  test(`${name} keeps its lines`, async ({ school, signIn, top }) => {
    // The text is planted before the sign-in, since `write` runs while the arguments are worked
    // out.
    await signIn(reader, write(school))
    const text = top.getByText(lines).first()
    await text.scrollIntoViewIfNeeded()
    // `getByText` treats a line break like a space and would find the text either way. The
    // rendered text has the break only if the page shows it.
    expect(await text.innerText()).toContain(lines)
  })
