/*
 * Describes a staff member's work experience as plain data for the shared record pages. Both dates
 * are `asStored`: `withDays` shortens one only if `isMoment` accepts it, and other text shows
 * exactly as the service wrote it.
 */
import type { RecordKind } from './recordKind'

export const experiences: RecordKind = {
  title: '工作经历',
  formTitle: '工作信息',
  add: '添加工作经历',
  save: '保存',
  api: 'experienceApi',
  pages: {
    list: '/pages/career/experience',
    add: '/pages/career/addexperience',
    detail: '/pages/career/experienceInfo',
  },
  columns: { 部门: 'department', 岗位: 'post' },
  fields: [
    { key: 'company', label: '公司名称', required: true },
    { key: 'department', label: '任职部门', required: true },
    { key: 'post', label: '任职岗位', required: true },
    { key: 'address', label: '地址' },
    { key: 'in_time', label: '起始时间', input: 'day', asStored: true, required: true },
    { key: 'out_time', label: '结束时间', input: 'day', asStored: true, required: true },
    { key: 'remarks', label: '备注', input: 'lines' },
  ],
}
