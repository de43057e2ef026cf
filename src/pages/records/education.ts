/*
 * Describes a teacher's education records as data, from the page titles to the fields of the form.
 * Saving has its own call named in `saveCall`, beside the general `api`.
 */
import { dictionary, type RecordKind } from './recordKind'

/**
 * `required` is either true or a message of its own, as for the choice and the radio. `is_teacher`
 * starts with the text '2', not the number.
 */
export const education: RecordKind = {
  title: '学历信息',
  add: '添加学历信息',
  save: '保存',
  changed: '修改成功',
  api: 'archivesApi',
  saveCall: 'archivesApi.eduSave',
  pages: {
    list: '/pages/archives/education',
    add: '/pages/archives/addeducation',
    detail: '/pages/archives/educationInfo',
  },
  columns: { 学历: 'edu_name', 专业: 'special' },
  fields: [
    { key: 'edu', label: '学历', input: 'choice', options: dictionary('one_edu'), required: '请选择学历' },
    { key: 'special', label: '专业', required: true },
    { key: 'in_time', label: '入学时间', input: 'day', asStored: true, required: true },
    { key: 'out_time', label: '毕业时间', input: 'day', asStored: true, required: true },
    { key: 'graduate', label: '毕业学校', required: true },
    { key: 'subject', label: '所学科目', required: true },
    { key: 'honor', label: '所获荣誉' },
    {
      key: 'is_teacher',
      label: '是否师范类型',
      input: 'radio',
      start: '2',
      required: '请选择是否师范类型',
    },
    { key: 'remarks', label: '备注', input: 'lines' },
  ],
}
