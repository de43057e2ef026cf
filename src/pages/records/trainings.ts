/*
 * Describes trainings for the shared record pages, with separate titles for list, form and detail.
 */
import { type RecordKind, yearAndTerm } from './recordKind'

/**
 * `train_at` reaches back to 1 January 2000, since `Date` counts months from 0; `train_name` is
 * typed text, not a choice's name.
 */
export const trainings: RecordKind = {
  title: '培训记录',
  formTitle: '培训名称',
  detailTitle: '培训记录详情',
  add: '添加培训信息',
  save: '保存',
  api: 'trainApi',
  pages: { list: '/pages/train/train', add: '/pages/train/addtrain', detail: '/pages/train/trainInfo' },
  cards: true,
  columns: { 培训名称: 'name', 培训人: 'train_name' },
  fields: [
    { key: 'name', label: '培训名称', required: true },
    { key: 'train_name', label: '培训人', required: true },
    ...yearAndTerm,
    { key: 'train_at', label: '培训时间', input: 'day', from: new Date(2000, 0, 1), required: true },
    { key: 'condition', label: '培训情况', input: 'lines' },
    { key: 'remarks', label: '备注', input: 'lines' },
  ],
}
