import { expect, test } from 'vitest'
import { arrive, choose, openApp, reload, school, sees, tap, type } from '../support/app'
import { teacher } from '../support/people'

test('a leave is taken back from the start that was chosen, and its days are counted again', async () => {
  const start = '/work/teacherExam/start'
  const sent: unknown[] = []
  for (const isClosed of [false, true]) {
    await openApp('/pages/leave/list', { as: teacher })
    await tap('销假')
    await sees('2天')
    // The phone closes the page before the days of the new start are known.
    const late = school.hold('/api/teacherLeave/get_week')
    await choose('开始时间', '下午')
    await type('请输入备注', '提前返校 & "50%"')
    await late.arrived
    if (isClosed) await reload()
    late.release()
    await sees('1.5天')
    await tap('确认提交')
    await tap('确定')
    await arrive('/pages/leave/absenceList')
    sent.push(school.sent(start)[0]!.params)
  }
  expect(sent[0]).toMatchObject({ time_num: '1.5天', remarks: '提前返校 & "50%"' })
  expect(sent[1]).toEqual(sent[0])
})
