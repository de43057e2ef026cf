import { expect, test } from 'vitest'
import { openPage } from '@/platform/pages'
import { openApp, school, waitFor } from '../support/app'
import { head } from '../support/people'

const first = { id: 0, name: '第一个', key: 0, title: '第一个' }
const classes = '/api/teacherInfo/teacher_class'
const insured = '/student/studentClass'
const years = '/system/year/get_year'
const terms = '/system/year/get_year_term'

/** A page, the list whose first entry it begins with, and what it asks about that one. */
test.each([
  ['class/class', classes, '/api/teacherInfo/get_class', 'class_id'],
  ['class/evaluate', classes, '/api/examEntering/class_subject', 'class_id'],
  ['student/attendance/index', classes, '/attendance/student_list', 'class_id'],
  ['studentLeave/index', `${classes}es`, '/student/studentLeaveNew/getTeacherList', 'class_id'],
  ['studentLeave/statics', `${classes}es`, '/student/studentLeaveNew/getTeacherList', 'class_id'],
  ['archives/classDynamicTec', classes, '/api/classManagement/class_img_list_sky', 'class_id'],
  ['archives/classDynamicTec', years, '/api/classManagement/class_img_list_sky', 'year_id'],
  ['insure/info', `${insured}/teacher_class`, `${insured}/class_student`, 'class_id'],
  ['insure/clamiIndex', `${insured}/teacher_class`, `${insured}/claim_index`, 'class_id'],
  ['listen/addListen', years, terms, 'year_id'],
  ['class/studentDiary/index', terms, '/student/studentRecord/student_everyday', 'year_term_id'],
  ['report/report', terms, '/api/teacherWorkData/audit_read', 'year_term_id'],
  [
    'report/deptMonth',
    '/teacher/teacherWorkData/dept_post_type',
    '/teacher/teacherWorkData/month_picture',
    'post_type',
  ],
  ['listen/courseExamine', '/system/dataDict/list', '/teacher/courseAcceptConfig/count_index', 'time_type'],
])('%s begins with the first entry of %s, also when its id is 0', async (page, list, question, name) => {
  await openApp('/pages/index/about', { as: head })
  school.next(list, { data: [first] })
  await openPage(`/pages/${page}`)
  await waitFor(() => expect(school.sent(question).at(-1)?.params[name]).toBe('0'))
})
