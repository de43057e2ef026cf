/*
 * Describes professional titles for the shared record pages. The grade comes from a dictionary, so
 * `title_class` holds an entry's code.
 */
import { dictionary, type RecordKind, yearAndTerm } from './recordKind'

/**
 * `nameKey` turns `title_class` into `title_class_name`, the field the list shows as 等级;
 * `nameStays` keeps that name out of what is sent.
 */
export const titles: RecordKind = {
  title: '职称信息',
  add: '添加职称信息',
  save: '确认提交',
  api: 'professionalApi',
  pages: {
    list: '/pages/professional/professional',
    add: '/pages/professional/addprofessional',
    detail: '/pages/professional/professionalInfo',
  },
  columns: { 名称: 'title', 等级: 'title_class_name' },
  fields: [
    { key: 'title', label: '职称名称', required: true },
    ...yearAndTerm,
    {
      key: 'title_class',
      label: '职称等级',
      input: 'choice',
      options: dictionary('title_class'),
      nameStays: true,
      placeholder: '请输入职称等级',
      required: true,
    },
    { key: 'get_time', label: '获取时间', input: 'day', required: true },
    { key: 'remarks', label: '备注', input: 'lines' },
  ],
}
