import { paper } from './flows/examples.ts'
import type { School } from './index.ts'
import type { Staff } from './staff.ts'

interface MaterialItem {
  id: number
  name: string
  /** the most points for it, with all that lies below */
  score: number
  children: MaterialItem[]
}
interface MaterialPeriod {
  id: number
  name: string
  year: string
}
/** What one item brought somebody in one period, with the material handed in for it. */
interface MaterialScore {
  staff: Staff
  period: MaterialPeriod
  item: MaterialItem
  mark: number
  path_file?: string[]
}

const plan: [name: string, items: [name: string, score: number][] | number][] = [
  [
    '师德师风',
    [
      ['依法执教', 10],
      ['关爱学生', 10],
    ],
  ],
  [
    '教学工作',
    [
      ['教案', 15],
      ['作业批改', 15],
      ['公开课', 10],
    ],
  ],
  [
    '教研工作',
    [
      ['论文与课题', 10],
      ['听课记录', 10],
    ],
  ],
  ['出勤', 20],
]

/** The assessment by submitted material: its periods, its items and what they brought the teachers. */
export function makeMaterialScores({ calendar, files, staff }: School) {
  let lastId = 700
  const items = plan.map(([name, below]): MaterialItem => {
    const id = ++lastId
    if (typeof below === 'number') return { id, name, score: below, children: [] }
    const children = below.map(([name, score]) => ({ id: ++lastId, name, score, children: [] }))
    return { id, name, score: children.reduce((sum, { score }) => sum + score, 0), children }
  })

  // The present term is not assessed yet.
  const periods = calendar.terms.slice(1, 4).map(({ id, name, year_id }): MaterialPeriod => ({
    id: 4000 + id,
    name: `${name}考核`,
    year: calendar.years.find((year) => year.id === year_id)!.name,
  }))

  const material = (name: string) =>
    [1, 2].map((n) => files.add(`materials/${name}-${n}.svg`, 'image/svg+xml', () => paper(name, `第${n}页`)))
  const scored = items.flatMap((item) => (item.children.length ? item.children : item))
  const all = staff.all
    .filter(({ subject }) => subject)
    .flatMap((person) =>
      periods.flatMap((period) =>
        scored.map((item): MaterialScore => ({
          staff: person,
          period,
          item,
          mark: item.score - ((person.id + period.id + item.id * 3) % 5) / 2,
          path_file: item.id % 3 ? material(item.name) : undefined,
        })),
      ),
    )

  return { all, items, periods }
}
