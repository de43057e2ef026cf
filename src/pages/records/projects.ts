/*
 * Describes research projects for the shared record pages, whose form and detail differ here by
 * one date each. `fieldsOn` keeps `award_time` for the form and `ratify_time` for the detail.
 */
import { type RecordKind, yearAndTerm } from './recordKind'

/**
 * `withDays` looks at the fields of the detail, so it shortens `ratify_time` and `get_time` but
 * passes `award_time` on as stored. `is_end` starts at 2, which is 否.
 */
export const projects: RecordKind = {
  title: '课题管理',
  add: '添加课题',
  save: '确认提交',
  api: 'taskApi',
  pages: { list: '/pages/task/task', add: '/pages/task/addtask', detail: '/pages/task/taskInfo' },
  columns: { 课题名称: 'task_name' },
  fields: [
    { key: 'task_name', label: '课题名称', required: true },
    { key: 'task_code', label: '课题编号' },
    ...yearAndTerm,
    { key: 'source', label: '来源' },
    { key: 'user_sort', label: '完成人顺序' },
    { key: 'get_amount', label: '金额/经费', input: 'number' },
    { key: 'compere', label: '主持人' },
    { key: 'task_group', label: '课题组成员' },
    { key: 'ratify_office', label: '批准机关' },
    { key: 'ratify_num', label: '批准文号' },
    { key: 'is_end', label: '是否结题', input: 'radio', start: 2 },
    { key: 'award_class', label: '获奖等级', carries: 'award_time' },
    { key: 'award_time', label: '获奖时间', input: 'day', only: 'add' },
    { key: 'ratify_time', label: '批准时间', input: 'day', only: 'detail' },
    { key: 'get_time', label: '立项时间', input: 'day' },
    { key: 'remarks', label: '备注', input: 'lines' },
  ],
}
