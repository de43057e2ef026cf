import dayjs, { type Dayjs } from 'dayjs'

/** What is assessed by the same items: teachers (kind 1) or classes (kind 2). */
export interface Theme {
  id: number
  kind: 1 | 2
  name: string
  isDefault: boolean
  /** The preset points of an item may be changed within its bounds. */
  free: boolean
  groups: { name: string; nodes: Node[] }[]
  /** Oldest first. */
  tasks: Task[]
}
interface Node {
  id: number
  /** Asks for its items; another number than its own id. */
  top_id: number
  name: string
  items: Item[]
}
/** What points are given for. */
export interface Item {
  id: number
  name: string
  node: string
  score: number | null
  floor: number | null
  upper: number | null
}
/** One period of a theme. */
export interface Task {
  id: number
  theme: Theme
  name: string
  label: string
  start: string
  end: string
  /** A grade that is left out. */
  without?: string
}

type Items = { [group: string]: { [node: string]: [name: string, score?: number][] } }

const conduct: Items = {
  师德规范: {
    为人师表: [['仪表与言行', 1], ['关爱学生', 2], ['其他表现']],
    廉洁从教: [['有偿补课', 5]],
  },
}
const teaching: Items = {
  教学准备: {
    备课: [
      ['教案提交', 2],
      ['教案质量', 3],
    ],
    教具: [['实验准备', 1]],
  },
  课堂教学: {
    到岗: [
      ['早读到岗', 2],
      ['候课到岗', 1],
    ],
    课堂管理: [
      ['课堂纪律', 2],
      ['教学效果', 3],
    ],
    作业: [['批改及时', 2], ['其他情况']],
  },
  教研活动: {
    听课: [
      ['听课记录', 1],
      ['公开课', 5],
    ],
  },
}
const classLife: Items = {
  卫生: {
    教室卫生: [
      ['地面与桌椅', 2],
      ['黑板与讲台', 1],
    ],
    包干区: [['走廊清扫', 1]],
  },
  纪律: {
    课间: [
      ['课间秩序', 2],
      ['文明用语', 1],
    ],
    集会: [['升旗仪式', 3]],
  },
  荣誉: { 活动: [['活动获奖', 5]] },
}

export function makeThemes() {
  const today = dayjs()
  const months = (back: number) => Array.from({ length: back + 2 }, (_, i) => month(i - back))
  const month = (from: number) => period(today.startOf('month').add(from, 'month'), 1, 'YYYY年M月')
  const halfYear = (from: number) => {
    const start = today.startOf('year').add(from * 6 + (today.month() < 6 ? 0 : 6), 'month')
    return period(start, 6, start.month() ? 'YYYY年下半年' : 'YYYY年上半年')
  }
  const period = (start: Dayjs, length: number, label: string) => ({
    name: `${start.format(label)}考核`,
    label: start.format(label),
    start: start.format('YYYY-MM-DD'),
    end: start.add(length, 'month').subtract(1, 'day').format('YYYY-MM-DD'),
  })

  let [lastNode, lastItem, lastTask] = [5100, 5400, 8200]
  const groupsOf = (items: Items, free: boolean) =>
    Object.entries(items).map(([name, nodes]) => ({
      name,
      nodes: Object.entries(nodes).map(([node, leaves]): Node => {
        const id = ++lastNode
        const bounds = (score?: number) => ({
          score: score ?? null,
          floor: free && score ? 0.5 : null,
          upper: free && score ? score * 2 : null,
        })
        const list = leaves.map(([name, score]) => ({ id: ++lastItem, name, node, ...bounds(score) }))
        return { id, top_id: id + 100, name: node, items: list }
      }),
    }))
  function theme({
    items,
    periods,
    ...about
  }: Omit<Theme, 'groups' | 'tasks'> & { items: Items; periods: ReturnType<typeof period>[] }) {
    const made: Theme = { ...about, groups: groupsOf(items, about.free), tasks: [] }
    made.tasks = periods.map((one) => ({ id: ++lastTask, theme: made, ...one }))
    return made
  }

  const themes = [
    theme({
      id: 801,
      kind: 1,
      name: '师德师风考核',
      isDefault: false,
      free: false,
      items: conduct,
      periods: [-2, -1, 0].map(halfYear),
    }),
    theme({
      id: 802,
      kind: 1,
      name: '教学常规考核',
      isDefault: true,
      free: true,
      items: teaching,
      periods: months(14),
    }),
    theme({ id: 803, kind: 1, name: '教研成果考核', isDefault: false, free: true, items: {}, periods: [] }),
    theme({
      id: 804,
      kind: 2,
      name: '班级常规考核',
      isDefault: true,
      free: true,
      items: classLife,
      periods: months(14),
    }),
  ]
  // The oldest pupils are away on their social practice this month.
  themes[3].tasks.at(-2)!.without = '八年级'
  return themes
}

/** 1 running, 2 ended, 3 not begun. */
export function stateOf({ start, end }: Task) {
  const today = dayjs().format('YYYY-MM-DD')
  return today < start ? 3 : today > end ? 2 : 1
}
