import type { StaffInfo } from '@/common/request/endpoints/archivesApi'

/** What is on record about a member of staff; `none` stands where there is nothing. */
export const staffRows = (person: StaffInfo): { label: string; value: string | null; none?: string }[] => [
  { label: '姓名:', value: person.name },
  { label: '性别:', value: person.sex },
  { label: '岗位:', value: person.post_name },
  { label: '工号:', value: person.code, none: '暂无工号' },
  { label: '班级:', value: person.class_name, none: '暂无班级' },
  { label: '任教科目:', value: person.subject_name, none: '暂无任教科目' },
  { label: '状态:', value: person.state_name },
  { label: '部门:', value: person.department_name },
]
