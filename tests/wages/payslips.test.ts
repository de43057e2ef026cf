import { expect, test } from 'vitest'
import { openPage, pressBack } from '@/platform/pages'
import { arrive, openApp, page, school, sees, seesNot, setClock, tap, waitFor } from '../support/app'
import { head, teacher } from '../support/people'

const list = '/api/teacherSalaryData/index'
const months = () => school.sent(list).map(({ params }) => params.salary_time)
const lines = () =>
  waitFor(() => {
    const found = [...document.querySelectorAll('.page:not(.covered) .card .van-cell')]
    expect(found.length).toBeGreaterThan(0)
    return found
  })

test('payslips begin with last month; the chosen month stays on the way back from a slip', async () => {
  setClock('2027-01-08 10:00')
  await openApp('/pages/wages/index', { as: teacher })
  await sees('工资信息')
  await tap('选择月份')
  await tap('2026年')
  await tap('09月')
  await tap('确认')
  await waitFor(() => expect(months()).toEqual(['2026-12', '2026-09']))
  expect(school.sent(list)[1]!.params).toMatchObject({ school_id: '86', page: '1', pageSize: '50' })

  const amount = (await waitFor(() => page().getByText(/^\d+\.\d\d$/))).textContent!
  await tap('进入详情')
  await arrive('/pages/wages/detailModal')
  const prices = (await lines()).map((line) => Number(line.querySelector('.van-cell__value')!.textContent))
  expect(prices.reduce((sum, price) => sum + price)).toBeCloseTo(Number(amount), 2)
  await pressBack()
  await arrive('/pages/wages/index')
  expect(page().getAllByText('2026-09')).toHaveLength(2)
  expect(months()).toHaveLength(2)
})

test('only a line with an empty colour is plain; somebody else’s slip stays closed', async () => {
  await openApp('/pages/wages/index', { as: teacher })
  const content = [{ color: '' }, { color: 'red' }, {}].map((line) => ({ name: '津贴', price: 1, ...line }))
  school.next('/api/teacherSalaryData/read', { data: { content } })
  await tap('进入详情')
  expect((await lines()).map(({ classList }) => classList.contains('blue'))).toEqual([false, true, true])

  const [theirs] = school.school.payslips.of(school.school.staff.byPhone(head)!)
  await openPage('/pages/wages/detailModal', { data: theirs!.id })
  await sees('只能查看本人的工资条')
  await seesNot('基本工资')
})
