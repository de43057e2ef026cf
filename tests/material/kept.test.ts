/*
 * Checks that unsent material outlives a reload, that two pages keep separate periods, and that a
 * save merges with what was handed in elsewhere. The first and last test pass their steps as
 * callbacks to `sentAfterReload` and `savedOver`. `scores()` reaches into the school's own data,
 * both to prepare a situation and to read what was stored.
 */
import { expect, test } from 'vitest'
import { openPage, pressBack } from '@/platform/pages'
import { arrive, choose, find, openApp, reload, school, sees, settled, tap, type } from '../support/app'
import { photo, pick } from '../support/files'
import { teacher } from '../support/people'
import { sentAfterReload } from '../support/reload'
import { savedOver } from '../support/savedOver'

const files = '/teacher/teacherAssessScoreInfo/uploadFile'
/**
 * Percent sign, ampersand and quotes have a meaning in URLs and JSON, so a remark encoded wrongly
 * on its way would come back changed.
 */
const remark = '优秀率 50% & "进步"'
const scores = () => school.school.materialScores
/**
 * The name is plain text in a row; its parent holds the button that opens the item.
 */
const openItem = async (item: string) => tap((await find(item)).parentElement!.querySelector('button')!)
/** Of two open periods the second one is chosen. */
async function chooseSecond() {
  const second = scores().periods[1]!
  // Has to be open before the choice below is made.
  second.state = 'open'
  await choose('考核期次', second.name)
  await settled()
  return second
}

test('material comes back as it was left', () =>
  sentAfterReload({
    as: teacher,
    address: '/pages/assessment/index',
    async fill() {
      await chooseSecond()
      await openItem('教案')
      await type('请输入评语', remark)
      pick(photo('1.png'))
      await tap('添加附件上传')
      await tap('请选择档案资源')
      await tap(/识字教学/)
      await tap('确认')
      await settled()
    },
    async send() {
      await tap('确认提交')
      await arrive('/pages/assessment/index')
    },
    files,
  }))

test('each page comes back with its own period, and submits that one', async () => {
  await openApp('/pages/assessment/index', { as: teacher })
  const second = await chooseSecond()
  // This page gets a different period on top of the first page, so a period shared between them
  // would show up after going back and in the final submission.
  await openPage('/pages/assessment/checkList')
  await choose('考核期次', scores().periods[3]!.name)
  await settled()
  await reload()
  await sees(scores().periods[3]!.name)
  await pressBack()
  await arrive('/pages/assessment/index')
  await sees(second.name)
  await openItem('教案')
  await arrive('/pages/assessment/add')
  await reload()
  await pressBack()
  await arrive('/pages/assessment/index')
  await tap('确认提交')
  await tap('确定')
  await sees('提交成功')
  const sent = school.sent('/api/teacherAssess/submit_state').map(({ params }) => params)
  expect(sent.filter(({ type }) => type === 2)).toEqual([{ secondly_id: second.id, type: 2 }])
})

test('what another phone has handed in meanwhile stays beside what is added here', async () => {
  await openApp('/pages/assessment/index', { as: teacher })
  const me = school.school.staff.byPhone(teacher)!
  // Kept for the whole test: `stored` reads the remark and files from this same object after later
  // hand-ins.
  const score = scores()
    .scoresOf(me, scores().periods[0])
    .find(({ item }) => item.name === '教案')!
  // Asked anew on each call, so `chosen` sees the records as they are at that moment.
  const categories = () =>
    scores().categories(me, { score_info_id: score.id, record_id: 38200 + score.item.id })
  scores().handIn(me, { id: score.id, me_remark: '初稿', file: ['upload/1.png'], record_ids: categories() })
  await openItem('教案')
  await sees('自我评语')
  const chosen = (index: number) => categories()[index]!.record
  await savedOver({
    async change() {
      await type('请输入评语', remark)
      pick(photo('wrong.png'))
      await tap('添加附件上传')
      await tap('请选择档案资源')
      await tap(/识字教学/)
      await tap('确认')
      await settled()
    },
    // Undoes `change` step by step; tapping the chosen record once more deselects it.
    async takeBack() {
      await type('请输入评语', '初稿')
      await tap('删除wrong.png')
      await tap('档案资源')
      await settled()
      await tap(/识字教学/)
      await tap('确认')
    },
    // Acts as the other phone. With time 1 the second category gets the first certificate and
    // other1.png joins the files; remark, older files and the first category are passed on as they
    // stand.
    correct(time) {
      const record_ids = categories()
      const certificates = scores().recordsOf(me, record_ids[1]!.id)
      record_ids[1]!.record = [certificates[time - 1]!.id]
      const { me_remark, path_file } = score
      scores().handIn(me, { id: score.id, me_remark, file: [...path_file, `other${time}.png`], record_ids })
    },
    // Splits by origin: upload/1.png and other1.png give own ['upload/1.png'] and other
    // ['other1.png'].
    stored() {
      const [other, own] = [true, false].map((isOther) =>
        score.path_file.filter((file) => file.startsWith('other') === isOther),
      )
      return { here: [score.me_remark, own, chosen(0)], elsewhere: [other, chosen(1)] }
    },
    reads: '/api/teacherAssess/read',
    saves: files,
  })
})
