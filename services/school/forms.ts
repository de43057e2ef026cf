import type { School } from './index.ts'

/** One field of a form that the app draws as the server describes it. */
export interface Field {
  name_code: string
  alias_name: string
  select_code: string
  is_required: 0 | 1
  is_mobile_disabled: 0 | 1
  placeholder: string
  select_data?: unknown[]
  path_url: string
  cascader_item: string[]
  max_num?: number
  title?: string
  prop_value?: unknown
}

/** A field with what most fields have in common; `more` says where this one differs. */
export const field = (
  name_code: string,
  alias_name: string,
  select_code = 'input',
  more: Partial<Field> = {},
): Field => ({
  name_code,
  alias_name,
  select_code,
  is_required: 0,
  is_mobile_disabled: 0,
  placeholder: (['input', 'textarea'].includes(select_code) ? '请输入' : '请选择') + alias_name,
  path_url: '',
  cascader_item: [],
  ...more,
})

export const options = (...names: string[]) => names.map((name, i) => ({ id: i + 1, name }))

/** The types of a post, by `type`. */
export const postTypes = options('教师', '行政', '后勤')

const required = { is_required: 1 } as const
const fixed = { is_mobile_disabled: 1 } as const

export function makeForms({ departments }: School) {
  const person = [
    field('name', '姓名', 'input', required),
    field('card_type', '证件类型', 'select', {
      ...required,
      select_data: options('居民身份证', '护照', '港澳居民来往内地通行证'),
    }),
    field('id_card_number', '证件号码', 'input', required),
    field('sex', '性别', 'radio', { ...required, select_data: options('男', '女') }),
    field('birth_date', '出生日期', 'date'),
    field('age', '年龄', 'input'),
    field('nation', '民族', 'select', { select_data: options('汉族', '回族', '苗族', '壮族', '其他') }),
    field('native_place', '籍贯', 'city-linkage'),
    field('photo', '个人照片', 'upload', { max_num: 1 }),
  ]
  const contact = [
    field('phone', '手机号', 'input', required),
    field('email', '电子邮箱'),
    field('address', '现住址', 'textarea', { title: '现住址' }),
  ]

  /** What an applicant says to register for a post. */
  const registration = [
    {
      type: '登记信息',
      data: [
        ...person,
        ...contact,
        field('post_type', '岗位类型', 'select', {
          ...required,
          select_data: postTypes,
          cascader_item: ['post_id'],
        }),
        field('post_id', '应聘岗位', 'select', {
          path_url: '/system/post/list?school_id={{school_id}}&post_type={{post_type}}',
        }),
        field('family', '家庭成员', 'family'),
      ],
    },
  ]

  const layouts: Record<string, { type: string; data: Field[] }[]> = {
    // The profile of a member of staff.
    205: [
      { type: '基本信息', data: person },
      { type: '联系方式', data: [field('phone', '手机号', 'input', fixed), ...contact.slice(1)] },
      {
        type: '工作信息',
        data: [
          field('department_id', '所属部门', 'tree-select', { ...fixed, select_data: [departments.root] }),
          field('post_id_name', '岗位', 'input', fixed),
          field('entry_date', '入职日期', 'date', fixed),
          field('teaching_subjects', '可任教学科', 'multiple', {
            path_url: '/sso-student#/basics/examSubject/getList',
          }),
          field('hobby', '兴趣特长', 'checkbox', {
            title: '兴趣特长',
            select_data: options('阅读', '书法', '篮球', '合唱', '编程'),
          }),
        ],
      },
    ],
    206: registration,
    // Whoever renews a contract hands in the same.
    213: registration,
  }

  return {
    /** The groups of a form, by the id of the page that shows it. */
    layout: (pageId: unknown) => layouts[String(pageId)] ?? [],
  }
}
