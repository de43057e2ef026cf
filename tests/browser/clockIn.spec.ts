/*
 * Tests punching in and out at given places and times. The position is set before the sign-in,
 * because merely opening the app at school can already send a punch. The tests then move the
 * clock, act on the page and compare what it shows; the first also compares the punches the school
 * received.
 */
import { arrive, expect, test } from './support'
import { teacher } from '../support/people'

/**
 * This constant takes the usual name of the browser page, which the tests therefore receive as
 * phone.
 */
const page = '/pages/worklog/outsign'
const rulePath = '/teacher/teacherPunchRuleData/punch_fond'
const punchPath = '/teacher/teacherPunchRuleData/punch'

test.describe('in the morning at school', () => {
  test.use({ clock: '2026-12-22 08:05' })

  test('opening the app clocks in, once; early leave is cancelled and becomes a normal one', async ({
    page: phone,
    context,
    school,
    signIn,
    setClock,
    top,
  }) => {
    await context.setGeolocation(school.school.map.positions.insideBoth)
    await signIn(teacher)
    await expect(phone.getByText('打卡成功')).toBeVisible()
    await phone.reload()
    // Each opening asks for the rules once. Waiting for the second request shows that the reload
    // has got that far, so a repeated punch would turn up in the final comparison.
    await expect.poll(() => school.sent(rulePath).length).toBe(2)

    await top.getByText('考勤打卡').tap()
    await expect(top.getByText('上班·正常')).toBeVisible()
    await top.getByText('统计').tap()
    await arrive(phone, '/pages/worklog/index')
    await expect(top.getByText('08:05')).toBeVisible()

    await setClock('2026-12-22 17:20')
    await top.getByText('打卡', { exact: true }).tap()
    await top.getByRole('button', { name: '下班打卡' }).tap()
    await expect(top.getByText('你早退了')).toBeVisible()
    // Going back dismisses the question about leaving early without sending a punch.
    await phone.goBack()
    await expect(top.getByText('你早退了')).toBeHidden()
    await setClock('2026-12-22 17:30')
    await top.getByRole('button', { name: '下班打卡' }).tap()
    await expect(top.getByText('今日打卡已完成，好好休息')).toBeVisible()
    // Exactly two punches may have been sent: the automatic one in the morning and the one by
    // button at 17:30. The cancelled attempt at 17:20 must leave no entry.
    expect(school.sent(punchPath).map(({ params }) => [params.type, params.state, params.punch_way])).toEqual(
      [
        [1, 1, 1],
        [2, 1, 2],
      ],
    )
  })
})

test.describe('late and elsewhere', () => {
  test.use({ clock: '2026-12-22 08:40' })

  test('the map shows both places, and the confirmed punch is one from outside', async ({
    page: phone,
    context,
    school,
    signIn,
    setClock,
    top,
  }) => {
    await context.setGeolocation(school.school.map.positions.outside)
    await signIn(teacher, page)
    // The count is awaited first, since collecting the labels below does not wait for them to
    // appear.
    await expect(top.getByText('打卡地点')).toHaveCount(2)
    for (const label of await top.locator('.leaflet-tooltip').all())
      await expect(label).toBeInViewport({ ratio: 1 })
    // By now the page looks for its user again, and asks afterwards.
    await setClock('2026-12-22 08:45')
    await top.getByText('上班打卡').tap()
    await top.getByText('确认打卡').tap()
    await expect(top.getByText('上班·外出')).toBeVisible()
    // The notice disappears without a tap, and the test waits for that before it moves on.
    await expect(top.getByText('上班·外出')).toBeHidden()
    await top.getByText('统计').tap()
    await arrive(phone, '/pages/worklog/index')
    await expect(top.getByText('外出').first()).toBeVisible()
  })
})
