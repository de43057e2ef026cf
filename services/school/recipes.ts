/*
 * Lays out three weeks of canteen meals around the current one, each with its days, plate pictures
 * and a nutrition table. The weeks are computed once, when makeRecipes is called, from the Monday
 * the calendar gives for each offset. Dishes come from fixed tables that are rotated by day and
 * week, so neighbouring weeks differ without any chance involved.
 */
import dayjs from 'dayjs'
import type { School } from './index.ts'

interface Dish {
  date_time: string
  meal_type: number
  meal_type_name: string
  classify_type: number | null
  classify_type_name: string
  name: string
}
/**
 * Week is 0 for Sunday and 1 to 5 for Monday to Friday; Saturday has no entry.
 */
interface RecipeDay {
  week: number
  week_name: string
  week_data: Dish[]
  muslim_data: Dish[]
}
export interface RecipeWeek {
  name: string
  /** Monday and Sunday */
  start: string
  end: string
  days: RecipeDay[]
  img: string[]
  nutrition_board: string[]
  published: string
}

const breakfasts = [
  ['小米南瓜粥', '鲜肉包', '水煮蛋'],
  ['红豆粥', '葱油花卷', '凉拌海带丝'],
  ['牛奶燕麦', '奶黄包', '时令水果'],
  ['皮蛋瘦肉粥', '玉米窝头', '卤鸡蛋'],
  ['豆浆', '鸡蛋灌饼', '小番茄'],
]
const lunches = [
  ['番茄炖牛腩', '清炒西兰花', '紫菜蛋花汤', '杂粮米饭'],
  ['土豆烧鸡块', '蒜蓉油麦菜', '冬瓜排骨汤', '米饭'],
  ['清蒸鲈鱼', '胡萝卜炒木耳', '玉米浓汤', '米饭'],
  ['红烧狮子头', '香菇青菜', '番茄蛋汤', '杂粮米饭'],
  ['虾仁滑蛋', '手撕包菜', '山药鸡汤', '米饭'],
]
const muslimLunches = [
  ['孜然羊肉', '清炒西兰花', '番茄蛋汤', '米饭'],
  ['大盘鸡', '蒜蓉油麦菜', '牛肉粉丝汤', '米饭'],
]
/**
 * Matched to a lunch by position, so each lunch row has to list its four dishes in this order.
 */
const kinds = ['主荤', '时蔬', '汤', '主食']

/** The canteen's weeks: last week's, this week's and the next one. Later weeks have none yet. */
export function makeRecipes({ calendar, files }: School) {
  const weeks = [-1, 0, 1].map((offset): RecipeWeek => {
    const start = calendar.monday(offset)
    // Counts from Monday as 0, so Sunday is 6.
    const date = (day: number) => dayjs(start).add(day, 'day').format('YYYY-MM-DD')
    const meal = (day: number, type: 1 | 2, dishes: string[]): Dish[] =>
      dishes.map((name, i) => ({
        date_time: date(day),
        meal_type: type,
        meal_type_name: type === 1 ? '早餐' : '午餐',
        // Last week's table was kept without kinds of dishes.
        classify_type: offset < 0 ? null : i + 1,
        classify_type_name: offset < 0 ? '' : type === 1 ? '早点' : kinds[i]!,
        name,
      }))
    // Adding 5 leaves the remainders by five unchanged and keeps the index from going below zero
    // for last week. This Monday takes row 0, last Monday (0 + 4) % 5 = row 4.
    const turn = offset + 5
    // Muslim lunches exist on Monday, Wednesday and Friday. As those day numbers are even, the row
    // depends on the week alone: row 1 this week, row 0 in the other two.
    const days = ['一', '二', '三', '四', '五'].map((name, day) => ({
      week: day + 1,
      week_name: `星期${name}`,
      week_data: [
        ...meal(day, 1, breakfasts[(day + turn) % 5]!),
        ...meal(day, 2, lunches[(day + turn) % 5]!),
      ],
      muslim_data: day % 2 ? [] : meal(day, 2, muslimLunches[(day + turn) % 2]!),
    }))
    // The boarders are back on Sunday evening.
    const sunday = {
      week: 0,
      week_name: '星期日',
      week_data: meal(6, 2, lunches[turn % 5]!),
      muslim_data: [],
    }
    // 2025-03-10 becomes 0310, which keeps the picture paths of the three weeks apart.
    const short = start.slice(5).replace('-', '')
    // Sunday stands first in the days although its date is the last of the week.
    return {
      name: '学生营养食谱',
      start,
      end: date(6),
      days: [sunday, ...days],
      img: hues.map((hue, i) =>
        files.add(`school/recipe/${short}-${i + 1}.svg`, 'image/svg+xml', () => plate(hue + offset * 25)),
      ),
      nutrition_board: [
        files.add(`school/recipe/营养成分表${short}.svg`, 'image/svg+xml', () => nutritionTable(start)),
      ],
      published: dayjs(start).subtract(2, 'day').format('YYYY-MM-DD 16:20:00'),
    }
  })
  return {
    weeks,
    // Needs the exact date of a Monday as text; any other value gives undefined.
    from: (start: unknown) => weeks.find((week) => week.start === start),
  }
}

const hues = [12, 95, 40, 165]

const plate = (hue: number) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 240 180"><rect width="240" height="180" fill="hsl(${hue} 65% 90%)"/>` +
  '<circle cx="120" cy="92" r="68" fill="#fff"/><circle cx="120" cy="92" r="52" fill="#f6f7f9"/>' +
  `<path d="M76 92a44 44 0 0 1 88 0z" fill="hsl(${hue} 70% 62%)"/><path d="M76 96a44 44 0 0 0 42 44V96z" fill="#f5d98a"/>` +
  `<path d="M122 96v44a44 44 0 0 0 42-44z" fill="hsl(${hue + 90} 45% 55%)"/></svg>`

const nutritionTable = (start: string) => {
  const rows = [
    ['能量', '2 150 kcal'],
    ['蛋白质', '78 g'],
    ['脂肪', '66 g'],
    ['碳水化合物', '305 g'],
    ['钙', '920 mg'],
    ['铁', '16 mg'],
  ]
  // Rows are 42 apart, so the sixth has its text at 90 + 5 × 42 = 300, just inside the height of
  // 330. Another row needs a taller picture.
  return (
    '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 360 330" font-family="sans-serif" font-size="16" fill="#1f2937">' +
    `<rect width="360" height="330" fill="#fff"/><text x="24" y="40" font-size="19" font-weight="600">每日营养成分（${start}起）</text>` +
    rows
      .map(
        ([name, amount], i) =>
          `<path stroke="#e5e7eb" d="M24 ${62 + i * 42}h312"/><text x="24" y="${90 + i * 42}">${name}</text>` +
          `<text x="336" y="${90 + i * 42}" text-anchor="end">${amount}</text>`,
      )
      .join('') +
    '</svg>'
  )
}
