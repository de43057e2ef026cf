import { ok, routes } from '../http.ts'

export default routes((school) => ({
  'GET dev /work/teacherExam/entry_status': ({ me }) => {
    const { id, name, phone, is_ok, in_id } = me.applicant
    return ok({ id, name, phone, is_ok, in_id, school_id: school.id, school_name: school.name })
  },
}))
