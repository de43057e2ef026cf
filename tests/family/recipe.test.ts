import { expect, test } from 'vitest'
import { setClock } from '../support/clock'
import { mother } from '../support/people'
import { comeBack } from '../support/phone'
import { openApp, school, sees, seesNot, tap, visibleText } from '../support/app'

const path = '/system/recipeData/move_index'
const dishes = (name: string) => ({
  data: {
    data: [
      {
        week: 1,
        week_name: '星期一',
        week_data: [{ date_time: '', meal_type_name: '午餐', name }],
        muslim_data: null,
      },
    ],
    img: null,
    nutrition_board: null,
  },
})

test('the recipe belongs to the week that shows, however late another week’s arrives', async () => {
  await openApp('/pages/student/schoolRecipe/schoolRecipe', { as: mother })
  await sees('普通食谱')
  const late = school.hold(path)
  school.next(path, dishes('下周的面条'))
  school.next(path, dishes('上周的饺子'))
  await tap('上一周')
  await late.arrived
  await tap('下一周')
  await sees('下周的面条')
  late.release()
  await seesNot('上周的饺子')
  expect(visibleText()).toContain('本周(')

  school.next(path, { refuse: '食堂系统维护中' })
  await tap('下一周')
  await sees('加载失败，点击重试')
  await seesNot('下周的面条')
  await tap('加载失败，点击重试')
  await sees('食谱图集')
})

test('a page left open over the weekend keeps its week, which is the last one now, and leads on to the present one', async () => {
  setClock('2026-12-27 20:00')
  await openApp('/pages/student/schoolRecipe/schoolRecipe', { as: mother })
  await sees('本周(12.21-12.27)')
  setClock('2026-12-28 07:00')
  comeBack()
  await sees('12月第3周(12.21-12.27)')
  await tap('下一周')
  await sees('本周(12.28-01.03)')
  expect(school.sent(path).map(({ params }) => params.start_time)).toEqual(['2026-12-21', '2026-12-28'])
})
