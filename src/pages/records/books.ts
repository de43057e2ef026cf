/*
 * Describes the records of published books purely as data: titles, pages, the service and the
 * form's fields in their order, with the shared `yearAndTerm` fields spread in after the
 * publisher.
 */
import { type RecordKind, yearAndTerm } from './recordKind'

/**
 * The list column and the first field share the key `work_name`, so both have to change together.
 */
export const books: RecordKind = {
  title: '学术著作',
  add: '添加学术著作',
  save: '确认提交',
  api: 'workApi',
  pages: { list: '/pages/work/work', add: '/pages/work/addwork', detail: '/pages/work/workInfo' },
  columns: { 著作名称: 'work_name' },
  fields: [
    { key: 'work_name', label: '著作名称', required: true },
    { key: 'author_place', label: '作者位次', required: true },
    { key: 'press', label: '出版社名称', required: true },
    ...yearAndTerm,
    { key: 'work_cip', label: '图书核字CIP号', required: true },
    { key: 'work_number', label: '著作字数（万字）', input: 'number', required: true },
    { key: 'get_award', label: '获得奖项' },
    { key: 'press_code', label: '出版年月、版次' },
    { key: 'work_isbn', label: '书号（ISBN）' },
    { key: 'award_time', label: '获奖时间', input: 'day' },
    { key: 'remarks', label: '备注', input: 'lines' },
    { key: 'work_path', label: '著作上传', input: 'picture' },
  ],
}
