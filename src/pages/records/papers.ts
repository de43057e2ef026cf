/*
 * Describes academic papers for the shared record pages. Without a `formTitle` or `detailTitle`,
 * `title` stands above the form and the detail as well.
 */
import { type RecordKind, yearAndTerm } from './recordKind'

/**
 * `task_path` has no `max`, so it holds the path of one picture; `sentEmpty` makes a removal reach
 * the service as an empty text.
 */
export const papers: RecordKind = {
  title: '学术论文',
  add: '添加学术论文',
  save: '确认提交',
  api: 'paperApi',
  pages: { list: '/pages/paper/paper', add: '/pages/paper/addpaper', detail: '/pages/paper/paperInfo' },
  columns: { 论文题目: 'thesis_name' },
  fields: [
    { key: 'thesis_name', label: '论文题目', required: true },
    { key: 'author', label: '作者姓名', required: true },
    { key: 'journal', label: '发表期刊' },
    ...yearAndTerm,
    { key: 'journal_num', label: '刊号' },
    { key: 'publish', label: '所在页码' },
    { key: 'journal_class', label: '期刊级别' },
    { key: 'author_place', label: '作者位次' },
    { key: 'thesis_number', label: '论文字数（千字）', input: 'number' },
    { key: 'get_award', label: '获得奖项' },
    { key: 'award_time', label: '获奖时间', input: 'day' },
    { key: 'remarks', label: '备注', input: 'lines' },
    { key: 'task_path', label: '论文上传', input: 'picture', sentEmpty: true },
  ],
}
