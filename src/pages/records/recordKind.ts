import { $api, type ApiKey } from '@/common/request'
import type { StaffRecord } from '@/common/request/endpoints/staffRecords'
import type { ApiResponse, Option } from '@/common/types'
import { asDay, isMoment } from '@/common/utils/dates'

/** What sets one kind of staff record apart from the others; list, form and detail are the same for all. */
export interface RecordKind {
  /** stands above the list, and above form and detail where they have no title of their own */
  title: string
  formTitle?: string
  detailTitle?: string
  /** the button that leads to the form */
  add: string
  /** the button below the form */
  save: '保存' | '确认提交'
  /** what is said after a change, when it is not "提交成功" */
  changed?: string
  pages: { list: string; add: string; detail: string }
  api:
    | 'archivesApi'
    | 'experienceApi'
    | 'familialApi'
    | 'honorApi'
    | 'paperApi'
    | 'patentApi'
    | 'professionalApi'
    | 'taskApi'
    | 'trainApi'
    | 'workApi'
  /** the call that keeps a new record, when it is not `save` */
  saveCall?: ApiKey
  /** what the list shows: heading and field */
  columns: Record<string, string | ((record: StaffRecord) => unknown)>
  /** the list is one of cards, each under its `name`; their records are shown, but never changed or approved */
  cards?: true
  fields: RecordField[]
}

export interface RecordField {
  /** as the service names it; the name of a choice stands beside its id in `…_name` */
  key: string
  label: string
  /** one line of text without it */
  input?: 'number' | 'phone' | 'lines' | 'day' | 'radio' | 'choice' | 'year' | 'term' | 'picture'
  /** true says "请填写" with the label when it is empty, a text says something else */
  required?: true | string
  /** has the mark of a required field, but may stay empty */
  marked?: true
  placeholder?: string
  /** what a new record begins with */
  start?: number | string
  /** the earliest day, when it is not in 1960 */
  from?: Date
  /** a text shows and goes back just as the service wrote it */
  asStored?: true
  /** the answers of a radio, numbered from 1; yes and no without them */
  radios?: string[]
  options?: () => Promise<ApiResponse<Option[]>>
  /** the name of the choice is shown, but never sent */
  nameStays?: true
  /** how many pictures, kept as a list; one picture is kept as its path */
  max?: number
  /** one picture, also where the record holds a list of them: the others stay as they are */
  firstOfMany?: true
  /** a picture that was removed is sent as an empty text; otherwise the field is left out */
  sentEmpty?: true
  /** a field that the detail does not show, and that means nothing once this one is emptied there */
  carries?: string
  /** stands on one of the two pages only */
  only?: 'add' | 'detail'
}

export const yearAndTerm: RecordField[] = [
  { key: 'year_id', label: '学年', input: 'year', required: true },
  { key: 'year_term_id', label: '学期', input: 'term', required: true },
]

export const YES_NO = ['是', '否']
export const nameKey = ({ key }: RecordField) => `${key.replace(/_id$/, '')}_name`
export const fieldsOn = (page: 'add' | 'detail', { fields }: RecordKind) =>
  fields.filter(({ only = page }) => only === page)

/** A stored record as its page shows it: the dates there without the time that may stand behind them. */
export function withDays(kind: RecordKind, stored: StaffRecord): StaffRecord {
  const days = fieldsOn('detail', kind).filter(
    ({ key, input, asStored }) => input === 'day' && (!asStored || isMoment(stored[key])),
  )
  return { ...stored, ...Object.fromEntries(days.map(({ key }) => [key, asDay(stored[key])])) }
}

/** The same as it goes back to the service when nobody changes it: moments as they came. */
export function untouched(kind: RecordKind, stored: StaffRecord): StaffRecord {
  const moments = Object.entries(stored).filter(([, value]) => isMoment(value))
  return { ...withDays(kind, stored), ...Object.fromEntries(moments) }
}

/** The choices of a dictionary; records keep the code of an entry, not its id. */
export const dictionary = (code: string) => async () => {
  const answer = await $api('archivesApi.eduList', { code })
  return { ...answer, data: (answer.data ?? []).map((entry) => ({ id: entry.code, name: entry.name })) }
}
