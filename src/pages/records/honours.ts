/*
 * Describes honours and awards for the shared record pages, with three choices filled from lists
 * that belong to the user's school. The school is read from the user store each time options are
 * asked for, so the lists follow the current user and the store is not needed while the module
 * loads.
 */
import { useUserStore } from '@/common/store/modules/user'
import { wholeList } from '@/common/use/wholeList'
import { type RecordKind, yearAndTerm } from './recordKind'

/** One of the school's own lists of types. */
const types = (call: 'honorApi.cerType' | 'honorApi.awardsType' | 'honorApi.awardsCate') => () =>
  wholeList(call, { school_id: useUserStore().userInfo.school_id })

/**
 * `honourCorrection` builds on these fields by key, so a renamed key must be renamed there too.
 * Months count from 0 in `Date`, which makes the earliest `time` 1 January 2000.
 */
export const honours: RecordKind = {
  title: '荣誉管理',
  formTitle: '荣誉信息',
  add: '添加荣誉信息',
  save: '确认提交',
  api: 'honorApi',
  pages: { list: '/pages/honor/honor', add: '/pages/honor/addhonor', detail: '/pages/honor/lookHonorInfo' },
  cards: true,
  columns: { 获奖类型: 'bear_type_name', 获奖学年: ({ year }) => year?.name },
  fields: [
    { key: 'name', label: '证书名称', required: true },
    ...yearAndTerm,
    { key: 'type', label: '证书类型', input: 'choice', options: types('honorApi.cerType'), required: true },
    {
      key: 'bear_type',
      label: '获奖类型',
      input: 'choice',
      options: types('honorApi.awardsType'),
      required: true,
    },
    {
      key: 'awards_type',
      label: '获奖类别',
      input: 'choice',
      options: types('honorApi.awardsCate'),
      required: true,
    },
    { key: 'in_post', label: '任职岗位', required: true },
    { key: 'get_unit', label: '发证单位', required: true },
    { key: 'codes', label: '证书编号' },
    { key: 'time', label: '取证时间', input: 'day', from: new Date(2000, 0, 1) },
    { key: 'class', label: '证书等级' },
    { key: 'address', label: '地址' },
    { key: 'remarks', label: '备注', input: 'lines' },
    { key: 'img_url', label: '证书图片', input: 'picture', max: 9, marked: true },
  ],
}
