import { type Params, Refusal, same } from '../http.ts'
import { dictionary } from './dictionaries.ts'
import type { School } from './index.ts'
import type { Staff } from './staff.ts'

/** The kinds of staff record by their place in the service's addresses; those with a flow need an approval. */
export const recordKinds = {
  teacherJob: 5,
  teacherInvent: 6,
  teacherWork: 7,
  teacherThesis: 8,
  teacherTask: 9,
  teacherTitle: 10,
  teacherAdu: 11,
  teacherFamily: null,
  teacherTrain: null,
  teacherCert: null,
} as const
export type RecordKind = keyof typeof recordKinds

export interface Kept {
  id: number
  kind: RecordKind
  staff: Staff
  school_id: number
  in_id: number | null
  /** 1 not sent yet, 2 in approval, 3 agreed, 4 rejected */
  status: 1 | 2 | 3 | 4
  /** its approval can be started */
  hasForm: boolean
  fields: Params
}

/** What the app sends back as it read it, and what only the school may change. */
const own = [
  'id',
  'school_id',
  'in_id',
  'is_workflow_status',
  'is_workflow_form',
  'is_workflow_type',
  'created_at',
]
const withoutOwn = (fields: Params) =>
  Object.fromEntries(Object.entries(fields).filter(([name]) => !own.includes(name)))

/** What staff keep in their own file: one store for every kind of record. */
export function makeRecords(school: School) {
  const all: Kept[] = []

  /** The fields with the names that the app does not send along with their ids. */
  function named({ kind, fields }: Kept): Params {
    if (kind === 'teacherTitle') {
      const level = dictionary('title_class').find(({ key }) => same(key, fields.title_class))
      return { ...fields, title_class_name: level?.title }
    }
    if (kind !== 'teacherCert') return fields
    const year = school.calendar.years.find(({ id }) => same(id, fields.year_id))
    return { ...fields, year: year && { id: year.id, name: year.name } }
  }

  function find(staff: Staff, kind: RecordKind, id: unknown) {
    const found = all.find((one) => same(one.id, id) && one.staff === staff && one.kind === kind)
    if (!found) throw new Refusal('未找到该记录')
    return found
  }

  return {
    find,
    named,
    of: (staff: Staff, kind: RecordKind) =>
      all.filter((one) => one.staff === staff && one.kind === kind).reverse(),
    add(staff: Staff, kind: RecordKind, fields: Params, more: Partial<Kept> = {}) {
      const added: Kept = {
        id: 9601 + all.length,
        kind,
        staff,
        school_id: school.id,
        in_id: null,
        status: 1,
        hasForm: !!recordKinds[kind],
        fields: withoutOwn(fields),
        ...more,
      }
      all.push(added)
      return added
    },
    /** The whole record is replaced: a field that is missing is empty afterwards. */
    update(staff: Staff, kind: RecordKind, fields: Params) {
      const record = find(staff, kind, fields.id)
      if (record.status === 2) throw new Refusal('审批中的记录不能修改')
      record.fields = withoutOwn(fields)
    },
  }
}
