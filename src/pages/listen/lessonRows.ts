import type { LessonRow } from '@/common/request/endpoints/listenApi'

/** What a lesson's card says in a list. */
export const lessonRows = ({ teacher, attend_class_time, introduce, remark }: LessonRow) => [
  { label: '任课老师', value: teacher?.name },
  { label: '开课时间', value: attend_class_time },
  { label: '课程介绍', value: introduce },
  { label: '备注', value: remark },
]
