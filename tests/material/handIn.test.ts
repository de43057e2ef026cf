/*
 * Takes a teacher through the assessment: material is handed in for an item, a period is submitted
 * and locked, and periods are switched between two pages. The button beside an item tells what can
 * be done with it, so its text, read through `wayOf`, stands for the item's state. Expected ids
 * and names come from `periods()`, the school's own data, and `questions()` shows with which of
 * them the pages asked. The chosen period is shared through the app store, so the order in which
 * pages open matters.
 */
import { expect, test } from 'vitest'
import { useAppStore } from '@/common/store/modules/app'
import { openPage, pressBack, withQuery } from '@/platform/pages'
import {
  arrive,
  choose,
  find,
  openApp,
  page,
  school,
  sees,
  seesNot,
  tap,
  type,
  waitFor,
} from '../support/app'
import { photo, pick } from '../support/files'
import { principal, teacher } from '../support/people'

const tree = '/api/teacherAssess/index'
const read = '/api/teacherAssess/read'
const handIn = '/teacher/teacherAssessScoreInfo/uploadFile'
const submission = '/api/teacherAssess/submit_state'
const remark = '优秀率 50% & "进步"'

/**
 * Looked up anew on each use, since the text changes with the state: 资料上传 becomes 资料编辑 after
 * handing in.
 */
const wayOf = async (item: string) => (await find(item)).parentElement!.querySelector('button')!
const sections = () =>
  page()
    .getAllByRole('heading', { level: 3 })
    .map((heading) => heading.textContent!.trim())
const questions = (path: string) => school.sent(path).map(({ params }) => params)
const periods = () => school.school.materialScores.periods

test('an item gets a remark, pictures and records, and is found at its place again', async () => {
  await openApp('/pages/index/teacherCommon?id=5050', { as: teacher })
  // What lies below a child is part of its section.
  await tap(await wayOf('公开课'))
  await waitFor(() => expect(sections()).toEqual(['教案', '作业批改', '公开课']))
  expect((await wayOf('教案')).textContent).toBe('资料上传')
  await tap(await wayOf('教案'))
  await sees('自我评语')
  await tap('确认提交')
  await sees('请填写评语')
  expect(school.sent(handIn)).toHaveLength(0)

  await type('请输入评语', remark)
  // The pictures are set before the tap that asks for them.
  pick(photo('1.png'), photo('2.png'))
  await tap('添加附件上传')
  await tap('请选择档案资源')
  await tap(/识字教学/)
  await tap(/整本书阅读/)
  await tap('荣誉证书')
  await tap('优秀教案评比一等奖')
  await tap('确认')
  await sees(/^小学语文识字教学.*\/小学语文整本书阅读.*\/优秀教案评比一等奖\/$/)
  await sees('3')
  // Closing undoes what was ticked meanwhile; what was confirmed needs no second question.
  await tap('档案资源')
  await tap(/习作评改/)
  await tap('取消')
  // Opening the records a second time uses the list already fetched.
  expect(school.sent('/api/teacherAssess/record_list')).toHaveLength(1)

  school.next(handIn, { refuse: '系统维护中' })
  await tap('确认提交')
  await sees('系统维护中')
  await tap('确认提交')
  await arrive('/pages/index/teacherCommon')
  await sees('提交成功')
  await waitFor(async () => expect((await wayOf('教案')).textContent).toBe('资料编辑'))
  expect(sections()).toEqual(['教案', '作业批改', '公开课'])
  // The refused attempt was sent as well, so the last request is the one that counts.
  const [sent] = questions(handIn).slice(-1)
  expect(sent).toMatchObject({
    me_remark: remark,
    file: [/png$/, /png$/].map((path) => expect.stringMatching(path)),
  })
  expect(sent!.id).not.toBe(705)
  // Groups without a ticked record are sent too, as empty lists: two records in the first, the
  // certificate in the second.
  expect(sent!.record_ids.map(({ record }: { record: number[] }) => record.length)).toEqual([2, 1, 0, 0, 0])

  // A corrected remark loses none of it.
  await tap(await wayOf('教案'))
  await waitFor(() => expect(page().getByDisplayValue(remark)).toBeTruthy())
  await type('请输入评语', '已更正')
  await tap('确认提交')
  await arrive('/pages/index/teacherCommon')
  // Pictures are named again in full, but unchanged records go out as an empty list. That must not
  // remove them, as the reopened item shows.
  expect(questions(handIn).at(-1)).toMatchObject({ me_remark: '已更正', file: sent!.file, record_ids: [] })
  await tap(await wayOf('教案'))
  await sees(/优秀教案评比一等奖/)
  await sees('3')
})

test('a period is submitted once its question is answered, and then locked', async () => {
  await openApp('/pages/assessment/index', { as: teacher })
  await tap('确认提交')
  await sees('您确定提交该期次的数据吗')
  await tap('取消')
  await seesNot('您确定提交该期次的数据吗')
  // The first tap asks the school without `type` before it shows the question. 取消 sends nothing,
  // and the second tap does not ask again, so the submission with `type: 2` is found at index 1.
  expect(questions(submission)).toEqual([{ secondly_id: periods()[0]!.id }])
  await tap('确认提交')
  await tap('确定')
  await sees('提交成功')
  await seesNot('确认提交')
  expect(questions(submission)[1]).toEqual({ secondly_id: periods()[0]!.id, type: 2 })
  await tap(await wayOf('听课记录'))
  // The remark shows that the item has loaded, so the missing field and buttons below are due to
  // the lock.
  await sees('听课记录按计划完成，材料附后。')
  await seesNot('确认提交')
  expect(page().queryByPlaceholderText('请输入评语')).toBeNull()
  expect(page().queryByLabelText('添加附件上传')).toBeNull()
})

test('each page keeps its period, and another one begins with it', async () => {
  await openApp('/pages/assessment/index', { as: teacher })
  await sees('依法执教')
  const [open, , scored] = periods()
  // Another period begins at its top, wherever one was in the last.
  await tap(await wayOf('公开课'))
  await sees('返回上级')
  const answer = school.hold(tree)
  await choose('考核期次', scored!.name)
  await answer.arrived
  // The items of the period before cannot be opened for this one.
  await seesNot('教案')
  await seesNot('确认提交')
  answer.release()
  expect((await wayOf('依法执教')).textContent).toBe('查看评分')

  // The check list begins with the period of the index page, but a choice made there must not
  // carry back. The second pass shows that it is not remembered for the next visit either.
  for (const time of ['first', 'second']) {
    await openPage('/pages/assessment/checkList')
    await sees(scored!.name)
    const total = school.hold(tree)
    await choose('考核期次', periods()[1]!.name)
    // '--' stands for a total not known yet; 0 may appear once the answer has come.
    await sees('总分: --')
    total.release()
    await sees('总分: 0')
    await pressBack()
    await arrive('/pages/assessment/index')
    await sees(scored!.name)
    expect(questions(tree).at(-1)!.secondly_id, time).toBe(String(scored!.id))
  }
  await openApp('/pages/assessment/checkList', { as: teacher })
  await sees(scored!.name)
  // A new start without `keep` still begins with the chosen period, which the store holds.
  expect(useAppStore().secondlyInfo?.id).toBe(scored!.id)
  await seesNot(open!.name)

  // Reloaded, an item stands alone; the page that it came from opens anew.
  const item = { id: 705, secondly_id: scored!.id }
  await openApp(withQuery('/pages/assessment/add', item), { as: teacher })
  await sees('评分详情')
  await openPage('/pages/assessment/index')
  await sees(scored!.name)
  await tap('考核期次')
  await sees(open!.name)
  // The requests are counted from the last `openApp`, so a single id in the set means that no
  // other period was loaded first.
  expect(new Set(questions(tree).map(({ secondly_id }) => secondly_id))).toEqual(new Set([`${scored!.id}`]))
})

test('what can be done about an item follows its state', async () => {
  // The pages differ in the last three rows: what can be uploaded or edited on the index page can
  // just be viewed on the check list, and the last item has no button on the index page.
  const cases: [submitting: string, reading: string, ...state: number[]][] = [
    ['查看下级', '查看下级', 1, 1, 1, 1],
    ['查看评分', '查看评分', 0, 1, 2, 2],
    ['查看详情', '查看详情', 0, 2, 2, 1],
    ['资料上传', '查看详情', 0, 2, 1, 2],
    ['资料编辑', '查看详情', 0, 2, 1, 1],
    ['', '查看详情', 0, 3, 1, 1],
  ]
  const data = cases.map(([, , is_children, score_info_state, is_submit, is_path_file], index) => ({
    top_id: index + 1,
    name: `项目${index}`,
    is_children,
    score_info_state,
    is_submit,
    is_path_file,
  }))
  await openApp('', { as: teacher })
  for (const [column, address] of ['index', 'checkList'].entries()) {
    // Prepared inside the loop because it serves one request, and each page asks for itself.
    school.next(tree, { data: { data, parent_id: -1, score: 88.5 } })
    await openPage(`/pages/assessment/${address}`)
    await sees('项目5')
    const ways = sections().map(
      (name) => page().getByText(name).parentElement!.querySelector('button')?.textContent ?? '',
    )
    expect(ways).toEqual(cases.map((one) => one[column]))
    await seesNot('返回上级')
  }
  await sees('总分: 88.5')
  await tap(await wayOf('项目4'))
  // 项目4 has index 4 and therefore `top_id` 5, which is the id the item is read with.
  await waitFor(() =>
    expect(questions(read)).toMatchObject([{ id: '5', secondly_id: String(periods()[0]!.id) }]),
  )
  school.next(tree, { data: { data, parent_id: -1, score: null } })
  await pressBack()
  // Going back loads the items again, and a score of null reads '--', not 0.
  await sees('总分: --')
})

test('without a period there are no items, and nothing can be submitted', async () => {
  await openApp('/pages/assessment/index', { as: principal })
  await sees('该期次下暂无考核项目')
  await seesNot('确认提交')
  // There is no period to ask with, so the request for items is left out altogether.
  expect(school.sent(tree)).toHaveLength(0)
})
