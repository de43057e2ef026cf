import { expect, test } from 'vitest'
import { openPage, pressBack } from '@/platform/pages'
import {
  arrive,
  choose,
  find,
  openApp,
  reload,
  school,
  sees,
  settled,
  tap,
  type,
  waitFor,
} from '../support/app'
import { photo, pick } from '../support/files'
import { teacher } from '../support/people'
import { sentAfterReload } from '../support/reload'

const files = '/teacher/teacherAssessScoreInfo/uploadFile'
const remark = '优秀率 50% & "进步"'
const scores = () => school.school.materialScores
const openItem = async (item: string) => tap((await find(item)).parentElement!.querySelector('button')!)
/** Of two open periods the second one is chosen. */
async function chooseSecond() {
  const second = scores().periods[1]!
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
  await openItem('教案')
  await type('请输入评语', remark)
  await tap('请选择档案资源')
  await tap(/识字教学/)
  await tap('确认')
  const me = school.school.staff.byPhone(teacher)!
  const score = scores()
    .scoresOf(me, scores().periods[0])
    .find(({ item }) => item.name === '教案')!
  const certificates = scores()
    .categories(me, { score_info_id: score.id, record_id: 38200 + score.item.id })
    .find(({ name }) => name === '荣誉证书')!
  const [certificate] = scores().recordsOf(me, certificates.id)
  const record_ids = [{ ...certificates, record: [certificate!.id] }]
  scores().handIn(me, { id: score.id, me_remark: '另一部手机', file: ['upload/other.png'], record_ids })
  pick(photo('1.png'))
  await tap('添加附件上传')
  await settled()
  await tap('确认提交')
  await waitFor(() => expect(school.sent(files)).toHaveLength(1))
  await arrive('/pages/assessment/index')
  expect(score.me_remark).toBe(remark)
  expect(score.path_file).toEqual(['upload/other.png', expect.stringMatching(/png$/)])
  expect(Object.values(score.records).map(({ length }) => length)).toEqual([1, 1, 0, 0, 0])
})
