/*
 * Describes patents for the shared record pages, with its own message after a change.
 */
import { type RecordKind, yearAndTerm } from './recordKind'

/**
 * `invent_path` lacks `sentEmpty`, so once its picture is removed the field is left out of what is
 * sent.
 */
export const patents: RecordKind = {
  title: '发明专利',
  add: '添加发明专利',
  save: '确认提交',
  changed: '修改成功',
  api: 'patentApi',
  pages: { list: '/pages/patent/patent', add: '/pages/patent/addpatent', detail: '/pages/patent/patentInfo' },
  columns: { 专利名称: 'invent_name' },
  fields: [
    { key: 'invent_name', label: '专利名称', required: true },
    { key: 'invent_user', label: '专利权人', required: true },
    ...yearAndTerm,
    { key: 'invent_type', label: '专利类别' },
    { key: 'get_time', label: '批准时间', input: 'day' },
    { key: 'invent_year', label: '专利年限' },
    { key: 'remarks', label: '备注', input: 'lines' },
    { key: 'invent_path', label: '证件上传', input: 'picture' },
  ],
}
