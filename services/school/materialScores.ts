/*
 * Keeps an assessment in memory: a tree of items is built from the plan, and everybody with a
 * subject gets one sheet per period, holding one score for each leaf of the tree. The same score
 * objects stand in `all` and in `sheets`, so what `handIn` changes shows at once in `level` and
 * `read`. Points and marks of a group are summed from its leaves. A sheet can be changed while its
 * period is open, until `submit` notes its key; from then on `handIn` refuses.
 */
import type {
  ArchiveCategory,
  ArchiveRecord,
  MaterialItemDetail,
  MaterialItemNode,
  MaterialLevel,
} from '../../src/common/request/endpoints/assessmentApi.ts'
import { list, type Params, Refusal, same } from '../http.ts'
import { paper } from './flows/examples.ts'
import type { School } from './index.ts'
import type { RecordKind } from './records.ts'
import type { Staff } from './staff.ts'

export interface MaterialItem {
  id: number
  name: string
  /** the most points for it, with all that lies below */
  score: number
  parent?: MaterialItem
  children: MaterialItem[]
}
export interface MaterialPeriod {
  id: number
  name: string
  year: string
  /** material is handed in, waits for its marks, or has them */
  state: 'open' | 'submitted' | 'scored'
}
/** What somebody handed in for one item in one period, and what it brought. */
interface MaterialScore {
  id: number
  staff: Staff
  period: MaterialPeriod
  item: MaterialItem
  /** nothing until it is scored */
  mark?: number
  me_remark: string
  path_file: string[]
  /** the chosen records by their category */
  records: Record<string, string[]>
}

/**
 * A number makes a leaf with that many points; a list makes a group, whose points follow from what
 * lies below.
 */
type Plan = [name: string, below: Plan[] | number]
const plan: Plan[] = [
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
      [
        '公开课',
        [
          ['校内公开课', 5],
          ['校外公开课', 5],
        ],
      ],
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
/** The school counts it; nobody hands anything in. */
const counted = '出勤'
/** Nothing in the staff records proves it. */
const withoutRecords = '依法执教'

/** The kinds of staff record that prove something, with the fields that name and date one. */
const categories: { id: number; name: string; kind: RecordKind; title: string; time: string }[] = [
  { id: 38101, name: '学术论文', kind: 'teacherThesis', title: 'thesis_name', time: 'award_time' },
  { id: 38102, name: '荣誉证书', kind: 'teacherCert', title: 'name', time: 'time' },
  { id: 38103, name: '课题', kind: 'teacherTask', title: 'task_name', time: 'get_time' },
  { id: 38104, name: '培训', kind: 'teacherTrain', title: 'name', time: 'train_at' },
  { id: 38105, name: '发明专利', kind: 'teacherInvent', title: 'invent_name', time: 'get_time' },
]

const sum = (numbers: number[]) => numbers.reduce((total, number) => total + number, 0)
/**
 * Rounds to two decimals, so 10, 9.5 and 9.5 give 9.67; an empty list gives 0 instead of a
 * division by zero.
 */
export const average = (numbers: number[]) =>
  numbers.length ? Number((sum(numbers) / numbers.length).toFixed(2)) : 0

/** The assessment by submitted material: its periods, its items, what was handed in and what that brought. */
export function makeMaterialScores({ calendar, files, records, staff }: School) {
  const allItems: MaterialItem[] = []
  function build([name, below]: Plan, parent?: MaterialItem): MaterialItem {
    // The number is taken before the children are built, so a parent comes before them: 教学工作 is
    // 704, 公开课 is 707 and its two leaves are 708 and 709. An item put into the plan shifts all
    // later numbers, and with them the example marks and the record links.
    const item: MaterialItem = { id: 701 + allItems.length, name, score: 0, parent, children: [] }
    allItems.push(item)
    if (typeof below === 'number') item.score = below
    else item.children = below.map((one) => build(one, item))
    // Runs after the children have their points: 公开课 gets 5 + 5 = 10, then 教学工作 gets 15 + 15 + 10
    // = 40. A leaf keeps the points from the plan.
    item.score ||= sum(item.children.map(({ score }) => score))
    return item
  }
  const items = plan.map((one) => build(one))
  const leavesOf = (item: MaterialItem): MaterialItem[] =>
    item.children.length ? item.children.flatMap(leavesOf) : [item]
  const leaves = items.flatMap(leavesOf)

  // The first term in the calendar counts as the present one, so there must be at least one; up to
  // three more become past periods.
  const [present, ...past] = calendar.terms.slice(0, 4).map(({ id, name, year_id }) => ({
    id: 4000 + id,
    name,
    year: calendar.years.find((year) => year.id === year_id)!.name,
  }))
  // These objects are shared by all staff. One person's submission must therefore not change
  // `state`; it goes into `submitted` instead.
  const periods: MaterialPeriod[] = [
    { ...present!, state: 'open' },
    { ...present!, id: present!.id + 1000, name: `${present!.name}期中`, state: 'submitted' },
    ...past.map((period) => ({ ...period, state: 'scored' as const })),
  ]

  // The app tells pictures from documents by the ending.
  const material = ({ id, name }: MaterialItem) =>
    [1, 2].map((n) =>
      files.add(`materials/${name}-${n}.${id % 6 ? 'jpg' : 'svg'}`, 'image/svg+xml', () =>
        paper(name, `第${n}页`),
      ),
    )
  const sheets = new Map<string, MaterialScore[]>()
  /** What a score sheet is known by: one for each person and period. */
  const sheetId = (person: Staff, period: MaterialPeriod) => `${person.id}${period.id}`
  const all: MaterialScore[] = []
  for (const person of staff.all.filter(({ subject }) => subject)) {
    for (const period of periods) {
      const sheet = leaves.map((item, index): MaterialScore => {
        // In the open period only 听课记录 starts out filled, which leaves the other items to be
        // handed in.
        const isHandedIn = item.name !== counted && (period.state !== 'open' || item.name === '听课记录')
        // `all` grows only after the whole sheet is made, so the index is needed too: nine leaves
        // take 380001 to 380009 and the next sheet starts at 380010.
        return {
          id: 380001 + all.length + index,
          staff: person,
          period,
          item,
          mark:
            period.state === 'scored'
              ? item.score - ((person.id + period.id + item.id * 3) % 5) / 2
              : undefined,
          me_remark: isHandedIn ? `${item.name}按计划完成，材料附后。` : '',
          path_file: isHandedIn ? material(item) : [],
          records: {},
        }
      })
      all.push(...sheet)
      sheets.set(sheetId(person, period), sheet)
    }
  }

  const itemOf = (id: unknown) => allItems.find((item) => same(item.id, id))
  const periodOf = (id: unknown) => periods.find((period) => same(period.id, id))
  /** What somebody has in a period, of one item with all below it or of all. */
  function scoresOf(person: Staff, period: MaterialPeriod | undefined, item?: MaterialItem) {
    // An unknown period, or a person without a sheet, gives an empty list and no error.
    const sheet = (period && sheets.get(sheetId(person, period))) ?? []
    if (!item) return sheet
    const below = leavesOf(item)
    return sheet.filter((score) => below.includes(score.item))
  }
  // A score without a mark counts as 0 here, so a total of 0 can also mean that nothing is scored
  // yet.
  const markOf = (person: Staff, period: MaterialPeriod, item?: MaterialItem) =>
    sum(scoresOf(person, period, item).map(({ mark = 0 }) => mark))

  /** Periods in which somebody has submitted their material; nothing in them can be changed any more. */
  const submitted = new Set<string>()
  const isOpen = (person: Staff, period: MaterialPeriod | undefined) =>
    period?.state === 'open' && sheets.has(sheetId(person, period)) && !submitted.has(sheetId(person, period))

  // Looks among the person's own scores only; somebody else's number is refused just like one that
  // does not exist.
  function own(person: Staff, id: unknown) {
    const score = all.find((one) => one.staff === person && same(one.id, id))
    if (!score) throw new Refusal('未找到该考核项')
    return score
  }
  const recordsIn = (person: Staff, { kind, title, time }: (typeof categories)[number]): ArchiveRecord[] =>
    records
      .of(person, kind)
      .map(({ id, fields }) => ({ id, name: fields[title], created_at: fields[time] ?? '' }))
  const categoriesOf = ({ staff, records: chosen }: MaterialScore): ArchiveCategory[] =>
    categories.map((category) => {
      // Starts from the staff records as they are now, so a chosen number that is no longer among
      // them drops out. The chosen numbers are kept as text, hence the conversion.
      const record_names = recordsIn(staff, category).filter(({ id }) =>
        chosen[category.id]?.includes(String(id)),
      )
      return { id: category.id, name: category.name, record: record_names.map(({ id }) => id), record_names }
    })
  // Ties an item to its records page: 教案 with number 705 gives 38905. `categories` expects this
  // number back and otherwise answers with an empty list.
  const linkOf = ({ id, name }: MaterialItem) => (name === withoutRecords ? null : 38200 + id)

  // Calls itself for the whole tree below an item. In these flags 1 means yes and 2 no, except
  // that `is_children` uses 0 for no. A group counts as scored once every leaf below it has a
  // mark, but as having files when a single leaf has one.
  function node(person: Staff, period: MaterialPeriod, item: MaterialItem): MaterialItemNode {
    const scores = scoresOf(person, period, item)
    return {
      top_id: item.id,
      name: item.name,
      is_children: item.children.length ? 1 : 0,
      score_info_state: scores.every(({ mark }) => mark !== undefined) ? 1 : 2,
      is_submit: isOpen(person, period) && item.name !== counted ? 1 : 2,
      is_path_file: scores.some(({ path_file }) => path_file.length) ? 1 : 2,
      children: item.children.map((below) => node(person, period, below)),
    }
  }

  return {
    items,
    periods,
    scored: periods.filter(({ state }) => state === 'scored'),
    itemOf,
    periodOf,
    scoresOf,
    markOf,
    sheetId,

    /** The periods of a teacher: to hand in (`type` 1), or to read afterwards, scored ones first. */
    periodsFor(person: Staff, type: unknown) {
      const own = periods.filter((period) => sheets.has(sheetId(person, period)))
      if (!same(type, 2)) return own
      const over = own.filter((period) => !isOpen(person, period))
      // Sorting keeps equal entries in order, so the periods within each half stay as they stand
      // in `periods`.
      return over.sort((a, b) => Number(b.state === 'scored') - Number(a.state === 'scored'))
    },

    level(person: Staff, { secondly_id, parent_id }: Params): MaterialLevel {
      const period = periodOf(secondly_id)
      if (!period || !sheets.has(sheetId(person, period))) return { data: [], parent_id: -1, score: 0 }
      const parent = itemOf(parent_id)
      // `parent_id` leads one level up: 704 for 公开课, 0 for a top item such as 教学工作, and -1 when
      // the top itself is shown. The score is the total of the whole period, whichever level is
      // open.
      return {
        data: (parent?.children ?? items).map((item) => node(person, period, item)),
        parent_id: parent ? (parent.parent?.id ?? 0) : -1,
        score: markOf(person, period),
      }
    },

    read(person: Staff, { id, secondly_id }: Params): MaterialItemDetail {
      const item = itemOf(id)
      const [score] = item ? scoresOf(person, periodOf(secondly_id), item) : []
      // A group has scores as well, those of its leaves, so it must be turned away by its
      // children; only a leaf has a single score to show.
      if (!item || !score || item.children.length) throw new Refusal('未找到该考核项')
      const { period, mark } = score
      // Takes in everybody with a sheet for this period, the reader too, so the list is not empty
      // when the highest and lowest are taken.
      const marks = staff.all.flatMap((one) => scoresOf(one, period, item).map(({ mark = 0 }) => mark))
      const chosen = categoriesOf(score).flatMap(({ record_names }) => record_names!)
      return {
        id: score.id,
        name: item.name,
        is_submit: item.name === counted ? 2 : 1,
        submit: isOpen(person, period) ? 1 : 2,
        state: mark === undefined ? 1 : 2,
        me_remark: score.me_remark,
        path_file: score.path_file,
        uploading_msg: '请上传清晰的图片，每项最多9张',
        uploading_img:
          item.name === '教案'
            ? files.add('materials/sample.jpg', 'image/svg+xml', () => paper('教案样例', '教学目标'))
            : '',
        record_id: linkOf(item),
        record_count: chosen.length,
        record_name: chosen.map(({ name }) => name).join('/'),
        ...(mark !== undefined && {
          mark,
          average: average(marks),
          highest_mark: Math.max(...marks),
          minimum_mark: Math.min(...marks),
          opinion: `<p>${item.name}材料齐全，<strong>反思具体</strong>。</p><p>建议下学期在组内分享做法，并保留过程性资料。</p>`,
        }),
        score_standard: `<p><strong>${item.name}（${item.score}分）</strong></p><ol><li>材料齐全、真实，得满分的六成；</li><li>有过程记录和反思，得满分的三成；</li><li>在组内分享，得满分的一成。</li></ol>`,
      }
    },

    categories: (person: Staff, { score_info_id, record_id }: Params) => {
      const score = own(person, score_info_id)
      return same(linkOf(score.item), record_id) ? categoriesOf(score) : []
    },
    recordsOf(person: Staff, id: unknown) {
      const category = categories.find((one) => same(one.id, id))
      return category ? recordsIn(person, category) : []
    },

    // All checks come before the first change, so a refused call leaves the score as it was. Files
    // are replaced as a whole, while records are replaced only in the categories that were sent.
    handIn(person: Staff, { id, me_remark, file, record_ids }: Params) {
      const score = own(person, id)
      if (!isOpen(person, score.period)) throw new Refusal('该期次已提交，不能再修改')
      if (!String(me_remark ?? '').trim()) throw new Refusal('请填写评语')
      score.me_remark = String(me_remark)
      score.path_file = list(file)
      // Whoever only corrects a remark sends no records, and keeps theirs.
      for (const category of (record_ids ?? []) as ArchiveCategory[])
        score.records[category.id] = list(category.record)
    },

    isOpen: (person: Staff, period: unknown) => isOpen(person, periodOf(period)),
    submit(person: Staff, id: unknown) {
      const period = periodOf(id)
      // A second submission is refused too, since the first one has closed the sheet. Passing this
      // check also proves that the period exists, on which the next line relies.
      if (!isOpen(person, period)) throw new Refusal('该期次不能提交')
      submitted.add(sheetId(person, period!))
    },
  }
}
