/*
 * Describes a staff member's relatives for the shared record pages, which list them as cards under
 * each `name`. Two fields are choices whose options are fetched only when `options` is called, not
 * when the module loads.
 */
import { $api } from '@/common/request'
import { dictionary, type RecordKind } from './recordKind'

/**
 * A new record begins with `is_sos` at '2', which is 否, because the answers of a radio count from
 * 1.
 */
export const familyMembers: RecordKind = {
  title: '家庭情况',
  formTitle: '家庭信息',
  add: '添加家庭信息',
  save: '保存',
  api: 'familialApi',
  pages: {
    list: '/pages/familial/familial',
    add: '/pages/familial/addfamilial',
    detail: '/pages/familial/familialInfo',
  },
  cards: true,
  columns: { 姓名: 'name', 手机号: 'phone' },
  fields: [
    { key: 'name', label: '姓名', required: true },
    { key: 'phone', label: '联系方式', input: 'phone', required: true },
    { key: 'relation', label: '关系' },
    {
      key: 'is_sos',
      label: '是否紧急联系人',
      input: 'radio',
      start: '2',
      required: '请选择是否紧急联系人',
    },
    {
      key: 'nation',
      label: '民族',
      input: 'choice',
      // Asked directly, so a choice keeps the id the service gave; `dictionary` would put the
      // entry's code there instead.
      options: () => $api('familialApi.nationList'),
      required: '请选择民族',
    },
    {
      key: 'politics',
      label: '政治面貌',
      input: 'choice',
      options: dictionary('politics'),
      required: '请选择政治民族',
    },
    { key: 'address', label: '地址' },
    { key: 'job_name', label: '工作单位' },
    { key: 'post', label: '担任职务' },
    { key: 'remarks', label: '备注', input: 'lines' },
  ],
}
