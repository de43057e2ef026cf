/*
 * Gives the timetable screens their sections, weeks and courses.
 */
import { ok, routes } from '../http.ts'

export default routes(({ timetable, classes }) => ({
  'GET dev /api/classSchedule/section_list': () => ok(timetable.sections),

  'GET dev /api/classSchedule/default_week': ({ params, me }) => {
    // The class asked for comes first, then the student's own or the first of the staff member's;
    // with none, the weeks are empty.
    const schoolClass =
      classes.find(params.class_id) ?? (me.type === 3 ? me.student.class : classes.of(me.staff)[0])
    return ok(schoolClass ? timetable.weeks(schoolClass) : [])
  },

  'GET dev /api/classSchedule/course_data_list': ({ params }) => ok(timetable.courses(params.course_data_id)),
}))
