/*
 * Turns the school's objects into the flat records that answers carry. userRecord builds on the
 * row of a member of staff or a student and adds what holds for every account, then the fields of
 * the one kind. The spreads run from general to particular, and a later key replaces an earlier
 * one, so their order decides which value is sent.
 */
import type { School } from './index.ts'
import type { Staff } from './staff.ts'
import type { Student } from './students.ts'

/** How most answers show a member of staff. */
export const staffRow = (person: Staff) => ({
  id: person.id,
  teacher_id: person.teacher_id,
  user_id: person.user_id,
  name: person.name,
  phone: person.phone,
  sex: person.sex,
  department_id: person.department.id,
  department_name: person.department.name,
  post_id: person.post.id,
  post_id_name: person.post.name,
  subject_name: person.subject,
  system_user: person.user_id ? { id: person.user_id, avatar: person.avatar } : null,
})

/** How most answers show a student. */
const studentRow = (student: Student) => ({
  id: student.id,
  student_id: student.student_id,
  name: student.name,
  sex: student.sex,
  avatar: student.avatar,
  id_card_number: student.id_card_number,
  class_id: student.class.id,
  class_name: student.class.name,
  level_id: student.class.grade.id,
  level_division_name: student.class.grade.name,
})

/** The record of the person signed in, which the app keeps as `userInfo`. */
export function userRecord(school: School, me: ReturnType<School['signIns']['me']>) {
  // An account without an identity still gets these fields, with null as its relevance id.
  const common = {
    school_id: school.id,
    school_ins_id: school.id,
    school_name: school.name,
    app_user_id: me.account.id,
    app_user_relevance_id: me.identity?.id ?? null,
    mobile: me.account.phone,
  }
  if (me.type === 2) {
    const person = me.staff
    // The phone on the staff entry has to come after the common fields, or the account's number
    // would stay as mobile.
    return {
      ...staffRow(person),
      ...common,
      mobile: person.phone,
      avatar: person.avatar,
      id_card_number: person.id_card_number,
      codes: person.codes,
    }
  }
  if (me.type === 3) {
    const student = me.student
    // The short class name replaces the full one from studentRow. Teachers are counted once each,
    // however many lessons they give the class.
    return {
      ...studentRow(student),
      ...common,
      user_id: student.user_id,
      class_name: student.class.short,
      teacher: student.class.teacher.name,
      teacher_class_num: new Set(student.class.lessons.map((lesson) => lesson.teacher)).size,
      class_sum: school.students.inClass(student.class.id).length,
    }
  }
  return common
}
