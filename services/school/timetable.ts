import dayjs from 'dayjs'
import type { SchoolClass } from './classes.ts'
import type { School } from './index.ts'

const times = [
  '08:10-08:50',
  '09:00-09:40',
  '10:10-10:50',
  '11:00-11:40',
  '14:00-14:40',
  '14:50-15:30',
  '15:50-16:30',
]

/** One day's lessons for every weekday; a lesson over two sections stands twice. */
const plan = [
  ['语文', '语文', '数学', '英语', '科学', '体育', ''],
  ['数学', '数学', '语文', '音乐', '美术', '美术', '社团活动'],
  ['英语', '语文', '数学', '体育', '科学', '道德与法治', ''],
  ['语文', '数学', '英语', '英语', '科学实验', '科学实验', '班会'],
  ['数学', '语文', '音乐', '体育', '劳动', '劳动', ''],
  ['', '', '', '', '', '', ''],
  ['', '', '', '', '', '', ''],
]

export function makeTimetable({ calendar, classes }: School) {
  return {
    sections: times.map((name, i) => ({ id: i + 1, name })),

    /** This week first, then the coming three; the id names class and week at once. */
    weeks: (schoolClass: SchoolClass) =>
      [0, 1, 2, 3].map((week) => {
        const monday = dayjs(calendar.monday(week))
        const name = `${monday.format('M月D日')}至${monday.add(6, 'day').format('M月D日')}`
        return { id: schoolClass.id * 10 + week, week: week === 0 ? `本周（${name}）` : name }
      }),

    courses(id: unknown) {
      const schoolClass = classes.find(Math.floor(Number(id) / 10))
      if (!schoolClass) return []
      // Classes and weeks begin at different days of the plan, so that a mix-up shows.
      const turn = schoolClass.id + (Number(id) % 10)
      return plan.map((day, i) => (i < 5 ? plan[(i + turn) % 5] : day))
    },
  }
}
