/*
 * Describes as plain data the kinds of record kept about a student, each an option that also names
 * the endpoint of its list and its fields.
 */
import type { Option } from '@/common/types'

export interface RecordField {
  /**
   * `cardBegins` of a kind repeats one of these keys: growth records have 'weight' there, though
   * 'stature' is their first field. Both are plain strings, so the compiler does not notice a
   * mismatch.
   */
  key: string
  label: string
  /** one line of text, when nothing is said */
  input?: 'lines' | 'moment' | 'picker' | 'radio'
  /**
   * The type does not demand these for `picker` or `radio`, so a choice without options still
   * compiles.
   */
  options?: Option[]
  unit?: string
}
export interface RecordKind extends Option {
  /**
   * 'growth' gives 'studentDiaryApi.student_growth'; a kind with another list needs its ending
   * added here first.
   */
  list: `studentDiaryApi.student_${'everyday' | 'chronicle' | 'growth' | 'psychology'}`
  /** in the order of the form */
  fields: RecordField[]
  /** the field that begins the card in the list, when it is another one */
  cardBegins?: string
}

/**
 * No is 2, not 0, so both answers are truthy and have to be compared by id. Both radio fields
 * share this one array.
 */
const YES_NO = [
  { id: 1, name: '是' },
  { id: 2, name: '否' },
]

/** What is written down about a student. */
export const recordKinds: RecordKind[] = [
  {
    id: 1,
    name: '日常记录',
    list: 'studentDiaryApi.student_everyday',
    fields: [
      {
        key: 'everyday_type',
        label: '日常类型',
        input: 'picker',
        options: [
          { id: 1, name: '表扬' },
          { id: 2, name: '批评' },
        ],
      },
      { key: 'title', label: '日常标题' },
      { key: 'content', label: '日常内容', input: 'lines' },
    ],
    cardBegins: 'title',
  },
  {
    id: 2,
    name: '大事记记录',
    list: 'studentDiaryApi.student_chronicle',
    fields: [
      { key: 'memorization_process', label: '事记过程', input: 'lines' },
      { key: 'treating_process', label: '处理过程', input: 'lines' },
      { key: 'conductor', label: '处理人', input: 'lines' },
      { key: 'process_time', label: '处理时间', input: 'moment' },
    ],
  },
  {
    id: 3,
    name: '生长记录',
    list: 'studentDiaryApi.student_growth',
    fields: [
      { key: 'stature', label: '身高', unit: 'cm' },
      { key: 'weight', label: '体重', unit: 'kg' },
      { key: 'vision', label: '视力' },
    ],
    cardBegins: 'weight',
  },
  {
    id: 4,
    name: '心理记录',
    list: 'studentDiaryApi.student_psychology',
    fields: [
      { key: 'memcon', label: '谈话记录', input: 'lines' },
      { key: 'evaluation', label: '测评记录', input: 'lines' },
      { key: 'is_cure', label: '心理治疗', input: 'radio', options: YES_NO },
      { key: 'is_instrument', label: '借助工具', input: 'radio', options: YES_NO },
      { key: 'instrument_name', label: '工具名称' },
    ],
  },
]
