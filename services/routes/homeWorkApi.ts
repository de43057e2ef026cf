/*
 * Carries homework from the teacher's draft to the corrected submission, for staff and families
 * alike. Staff write homework, see who has opened or handed it in, correct and comment; families
 * read it, hand in and comment for their own child. The state lives in `homeworks`: each homework
 * has a `seenBy` set and each submission points back to its homework and student. The helpers
 * shape these for the answers, and several take `me` first, because ids and flags differ with who
 * asks. Opening a homework as a family is itself a change, as it marks the homework as seen.
 */
import type { Call } from '../http.ts'
import { ok, paged, type Params, refuse, routes, same } from '../http.ts'
import { grades, type Homework, isReadOnly, type Submission } from '../school/homeworks.ts'
import type { Student } from '../school/students.ts'

/**
 * The caller, of type 3 for a family, with the child in `student`, and of type 2 for staff, with
 * the person in `staff`.
 */
type Me = Call['me']

export default routes(({ classes, dynamics, homeworks, students }) => {
  /** Staff know a child by its row in the class, families by its own record. */
  const idFor = (me: Me, student: Student) => (me.type === 3 ? student.student_id : student.id)
  /** Families act for their own child, whatever they send. */
  const childOf = ({ me, params }: Pick<Call, 'me' | 'params'>) =>
    me.type === 3 ? me.student : students.find(params.student_id)

  // Homework that is only to be read counts as done once the child has opened it; any other needs
  // a submission.
  const hasDone = (homework: Homework) => (student: Student) =>
    isReadOnly(homework) ? homework.seenBy.has(student) : !!homeworks.submissionOf(homework, student)
  // Both flags say 1 for yes and 2 for no, so neither can be tested as a truth value.
  const cell = (me: Me, homework: Homework) => (student: Student) => ({
    id: idFor(me, student),
    name: student.name,
    is_submit: homeworks.submissionOf(homework, student) ? 1 : 2,
    is_examine: homework.seenBy.has(student) ? 1 : 2,
  })
  const author = ({ teacher }: Homework) => ({
    name: teacher.name,
    teacher_name: teacher.name,
    avatar: teacher.avatar,
  })
  // The fields that lists and the full view have in common; `whole` spreads them and adds its own.
  const row = (homework: Homework) => ({
    id: homework.id,
    name: homework.name,
    content: homework.content,
    subject_name: homeworks.subjectName(homework.subject_id),
    created_at: homework.created_at,
    user_data: author(homework),
  })
  // Keyed by the status of a submission. A homework's own `status` is a different number and is
  // not looked up here.
  const statusNames = { 2: '已提交', 3: '已批改', 4: '待订正' }

  function whole(homework: Homework, me: Me) {
    // The numbers below count addressed children, not submissions. With 30 addressed and 12 of
    // them handed in, `submit_sum_a` is 18 and `submit_sum_b` is 12, so each pair adds up to
    // `student_num`.
    const addressed = homeworks.addressed(homework)
    const submitted = addressed.filter((student) => homeworks.submissionOf(homework, student)).length
    const seen = addressed.filter((student) => homework.seenBy.has(student)).length
    // Only a family has a submission of its own here; for staff it stays undefined and
    // `status_name` is empty.
    const own = me.type === 3 ? homeworks.submissionOf(homework, me.student) : undefined
    // The first item may be missing. It is used for homework of status 2, where its submit
    // settings are lifted to the top level: '1,3' becomes [1, 3]. Empty text is caught beforehand,
    // since splitting it and converting the piece would give [0].
    const [item] = homework.items
    return {
      ...row(homework),
      subject_id: homework.subject_id,
      type: homework.type,
      class_data: homework.classes.map(({ id }) => id),
      student_data: homework.students.map(({ id }) => id),
      teacher_data: homework.teachers.map(Number),
      view_state: homework.view_state,
      is_end: homework.is_end,
      end_time: homework.end_time,
      // Some lists come as text.
      pic: JSON.stringify(homework.pic),
      video: homework.video,
      doc: JSON.stringify(homework.doc),
      status: homework.status,
      subentry_type: homework.subentry_type,
      work_data: homework.items,
      ...(homework.status === 2 && {
        submit_type: item?.submit_type,
        submit_data: item?.submit_data ? item.submit_data.split(',').map(Number) : [],
      }),
      avatar: homework.teacher.avatar,
      delete_out: me.type === 2 && homework.teacher === me.staff ? 1 : 0,
      status_name: own ? statusNames[own.status] : '',
      student_num: addressed.length,
      submit_sum_a: addressed.length - submitted,
      submit_sum_b: submitted,
      examine_sum_a: addressed.length - seen,
      examine_sum_b: seen,
    }
  }

  // Makes a row function for one viewer. Staff and families get different ids for the same child,
  // and `status_me` is 1 just on comments that the viewing family posted. A comment without a
  // student behind it keeps an empty `student_id`. Levels count from 1, so level 1 reads the first
  // of `grades`, and a level outside the list gives null as its name.
  const shown = (me: Me) => (submission: Submission) => {
    const { homework, student } = submission
    return {
      id: submission.id,
      homework_id: homework.id,
      student: { id: idFor(me, student), name: student.name, avatar: student.avatar, sex: student.sex },
      content: submission.content,
      homework_info: submission.entries.map(({ subentry_id, pic, video, doc }) => ({
        subentry_id,
        name: homework.items.find(({ id }) => id === subentry_id)?.name ?? '',
        pic: JSON.stringify(pic),
        video,
        doc,
      })),
      correct: submission.correct,
      comment: submission.comments.map(({ id, type, name, content, student: poster }) => ({
        id,
        type,
        name,
        content,
        student_id: poster && idFor(me, poster),
        status_me: me.type === 3 && poster === me.student ? 1 : 2,
      })),
      is_sign: submission.is_sign,
      revisal_state: submission.revisal_state,
      isin: submission.isin,
      isin_name: submission.isin === 1 ? '推荐' : '',
      level: submission.level,
      level_name: grades[submission.level - 1] ?? null,
      status: submission.status,
      status_name: statusNames[submission.status],
      created_at: submission.created_at,
      submit_at: submission.created_at,
      replace_name: submission.replace_name,
    }
  }

  // Newest first, and of two handed in at the same moment the one with the higher id. `filter` has
  // already made a new array, so sorting leaves the shared list as it was.
  const submissionsOf = (homeworkId: unknown) =>
    homeworks.submissions
      .filter(({ homework }) => same(homework.id, homeworkId))
      .sort((a, b) => b.created_at.localeCompare(a.created_at) || b.id - a.id)
  // The keys are the names of request parameters, so a new entry is at once a new filter for both
  // the list and the counts.
  const filters: Record<string, (submission: Submission, value: unknown) => boolean> = {
    // 1 stands for corrected, 2 for still to be corrected. A correction with content is enough for
    // 1, and so is any status but 2: status 3 without content gives 1, status 2 with an empty
    // correction gives 2.
    correct_state: ({ correct, status }, value) =>
      same(correct?.content.length || status !== 2 ? 1 : 2, value),
    revisal_state: ({ revisal_state }, value) => same(revisal_state, value),
    is_sign: ({ is_sign }, value) => same(is_sign, value),
    isin: ({ isin }, value) => same(isin, value),
    class_id: ({ student }, value) => same(student.class.id, value),
    // Compares with the id of the child's row in the class, not with `student_id`.
    student_id: ({ student }, value) => same(student.id, value),
  }
  // A submission must fit every filter that was sent. Absent, empty or zero parameters are passed
  // over, and parameters without an entry in `filters` have no effect.
  const filtered = (submissions: Submission[], params: Params) =>
    submissions.filter((one) =>
      Object.entries(filters).every(([key, fits]) => !params[key] || fits(one, params[key])),
    )
  // Class teachers and subject teachers of the member's classes. The set drops repeated objects,
  // so someone who leads a class and also teaches in it appears once.
  const teachersOf = (me: Me) =>
    [
      ...new Set(
        classes
          .of(me.staff)
          .flatMap(({ teacher, lessons }) => [teacher, ...lessons.map((one) => one.teacher)]),
      ),
    ].map(({ id, name }) => ({ id, name }))

  return {
    'GET sso-teacher /teacher/teacherHomework/teacher_index': ({ me, params }) => {
      // Type 3 asks for the member's drafts, which go out with the name and time repeated under
      // `title` and `date_time`.
      if (same(params.type, 3)) {
        return paged(homeworks.drafts(me.staff), params, (draft) => ({
          ...row(draft),
          title: draft.name,
          date_time: draft.created_at,
        }))
      }
      // `is_type` 2 narrows the list to the homework that the member set in person.
      const seen = homeworks.forTeacher(me.staff)
      return paged(
        same(params.is_type, 2) ? seen.filter(({ teacher }) => teacher === me.staff) : seen,
        params,
        row,
      )
    },
    'POST sso-teacher /teacher/teacherHomework/save': ({ me, params }) =>
      ok({ id: homeworks.add(me.staff, params).id }, '添加成功'),
    'PUT sso-teacher /teacher/teacherHomework/update': ({ me, params }) => {
      homeworks.change(me.staff, params)
      return ok(null, '修改成功')
    },
    'DELETE sso-teacher /teacher/teacherHomework/delete': ({ me, params }) => {
      homeworks.remove(me.staff, params.id)
      return ok(null, '删除成功')
    },
    'GET sso-teacher /teacher/teacherHomework/read': ({ me, params }) => {
      const homework = homeworks.find(params.id)
      if (me.type === 3) {
        // Checked before anything is noted, so a child to whom the homework was not given leaves
        // no trace in `seenBy`.
        if (!homeworks.forChild(me.student).includes(homework)) return refuse('作业不存在或已删除')
        // Done before `whole` counts, so the answer already includes this visit. Adding to a set
        // twice changes nothing, so reading again does not raise the number. Staff skip this whole
        // branch and are not counted.
        homework.seenBy.add(me.student)
        dynamics.markRead(me.student, { type: 3, params: { id: homework.id } })
      }
      return ok(whole(homework, me))
    },
    'GET sso-teacher /teacher/teacherHomework/subentry_list': ({ params }) =>
      ok(homeworks.find(params.homework_id).items),
    'GET sso-teacher /teacher/teacherHomework/student_index': ({ me, params }) => {
      // A missing or non-numeric status becomes 0, which means no filter.
      const wanted = Number(params.status) || 0
      // 1 is still to be handed in, 2 handed in, and 3 covers both corrected and sent back for
      // revision. Read-only homework without a submission gets 0, so it shows up in the unfiltered
      // list but under none of the filters.
      const stateOf = (homework: Homework) => {
        const submission = homeworks.submissionOf(homework, me.student)
        if (!submission) return isReadOnly(homework) ? 0 : 1
        return submission.status === 2 ? 2 : 3
      }
      const all = homeworks.forChild(me.student)
      return paged(wanted ? all.filter((one) => stateOf(one) === wanted) : all, params, row)
    },
    'PUT sso-teacher /teacher/teacherHomework/remark_on': ({ me, params }) => {
      homeworks.remark(me.staff, params)
      return ok(null, '评论成功')
    },

    'GET dev /api/classManagement/teacher_class_list': ({ me }) =>
      ok(classes.of(me.staff).map(({ id, name }) => ({ id, name }))),
    'GET dev /api/classManagement/teacher_class_data': ({ me }) => ok(teachersOf(me)),
    'GET sso-student /basics/examSubject/move_user_subject': ({ me }) => {
      // Goes through the lessons of all classes and gathers subject names in a set, so a subject
      // taught in five classes is listed once.
      const taught = new Set(
        classes.all
          .flatMap(({ lessons }) => lessons.filter(({ teacher }) => teacher === me.staff))
          .map(({ subject }) => subject),
      )
      return ok([...taught].map((name) => ({ id: homeworks.subjectId(name), name })))
    },

    'GET sso-teacher /teacher/teacherHomeworkData/work_index': ({ me, params }) => {
      const homework = homeworks.find(params.homework_id)
      const isDone = hasDone(homework)
      const groups: Record<string, { data: object[] }> = {}
      for (const student of homeworks.addressed(homework)) {
        // Status 2 asks for children who are done, any other value for those who are not. With
        // status 1, a child who is done gives false !== true and is skipped.
        if (params.status && same(params.status, 2) !== isDone(student)) continue
        // A class gets its entry with its first matching child, so a class in which nobody matches
        // is absent from the answer rather than empty.
        const group = (groups[student.class.id] ??= { data: [] })
        group.data.push(cell(me, homework)(student))
      }
      return ok(groups)
    },
    'GET sso-teacher /teacher/teacherHomeworkData/homework_condition': ({ me, params }) => {
      const homework = homeworks.find(params.homework_id)
      // Limits the view to the classmates of the caller's child, even if the homework went to
      // several classes.
      const group = homeworks.addressed(homework).filter((student) => student.class === me.student.class)
      return ok({
        num: group.length,
        num_yse: group.filter((student) => homeworks.submissionOf(homework, student)).length,
        examine_num_yse: group.filter((student) => homework.seenBy.has(student)).length,
        data: group.map(cell(me, homework)),
      })
    },
    'GET sso-teacher /teacher/teacherHomeworkData/index': ({ me, params }) => {
      const found = filtered(submissionsOf(params.homework_id), params)
      // Without a page number everything comes as one page. The size is at least 1, so an empty
      // result does not ask for pages of size 0.
      return paged(found, params.page ? params : { pageSize: found.length || 1 }, shown(me))
    },
    'GET sso-teacher /teacher/teacherHomeworkData/homework_data_num': ({ params }) => {
      const all = submissionsOf(params.homework_id)
      // Counts with the same filters as the list, over submissions gathered once, so each number
      // matches the list that its filter opens.
      const count = (filter: Params) => filtered(all, filter).length
      return ok({
        num: all.length,
        correct_state_y: count({ correct_state: 1 }),
        correct_state_r: count({ correct_state: 2 }),
        revisal_state_y: count({ revisal_state: 1 }),
        revisal_state_r: count({ revisal_state: 2 }),
        is_sign: count({ is_sign: 1 }),
        isin: count({ isin: 1 }),
      })
    },
    'GET sso-teacher /teacher/teacherHomeworkData/work_list': ({ me, params }) => {
      const homework = homeworks.find(params.homework_id)
      // An id that matches nobody, or none at all, falls back to the caller's own child.
      const student = students.all.find(({ student_id }) => same(student_id, params.student_id)) ?? me.student
      // Another child's work is shown only if the homework has `view_state` 1; the own child's is
      // not held back.
      if (student !== me.student && homework.view_state !== 1) return refuse('该作业不可互相查看')
      // `flat` turns a submission into a list of one and the empty array that replaces a missing
      // one into no entries at all.
      return ok({ items: [homeworks.submissionOf(homework, student) ?? []].flat().map(shown(me)) })
    },
    'GET sso-teacher /teacher/teacherHomeworkData/student_read': (call) => {
      const student = childOf(call)
      const submission = student && homeworks.submissionOf(homeworks.find(call.params.homework_id), student)
      // Nothing handed in yet is a normal case here, answered with an empty object and not with a
      // refusal.
      if (!submission) return ok({})
      const { id, content, revisal_state, entries } = submission
      // The ids go out as text. Each entry is copied, so the stored one keeps its number.
      const work_list = entries.map((entry) => ({ ...entry, subentry_id: String(entry.subentry_id) }))
      return ok({ id, content, revisal_state, work_list })
    },
    'POST sso-teacher /teacher/teacherHomeworkData/save': (call) => {
      const { me, params } = call
      const student = childOf(call)
      if (!student) return refuse('未找到该学生')
      // Passed on when a member of staff hands in for a child; for a family it stays undefined.
      const by = me.type === 2 ? me.staff : undefined
      return ok(
        { id: homeworks.handIn(homeworks.find(params.homework_id), student, params, by).id },
        '提交成功',
      )
    },
    'PUT sso-teacher /teacher/teacherHomeworkData/update': ({ me, params }) => {
      // The submission is looked up first because its owner decides: a family may change its own
      // child's work, while staff pass this check for any child.
      const { student } = homeworks.findSubmission(params.id)
      if (me.type === 3 && student !== me.student) return refuse('只能修改自己的作业')
      homeworks.changeSubmission(params.id, params)
      return ok(null, '修改成功')
    },

    'POST sso-teacher /teacher/teacherHomeworkCorrect/save': ({ params }) =>
      ok({ id: homeworks.correct(homeworks.findSubmission(params.homework_data_id), params.content).id }),
    'PUT sso-teacher /teacher/teacherHomeworkCorrect/update/': ({ params }) => {
      // The request names the correction, not the submission, so the submission is found through
      // it. From there on it is the same `homeworks.correct` call that saves a new correction.
      const submission = homeworks.submissions.find(({ correct }) => same(correct?.id, params.id))
      if (!submission) return refuse('未找到该批改')
      homeworks.correct(submission, params.content)
      return ok()
    },

    'POST sso-teacher /teacher/teacherHomeworkComment/save': ({ me, params }) => {
      // A family comments under the child's name and with the child attached, which is what
      // `shown` later compares for `status_me`. A comment by staff has no student.
      homeworks.comment(homeworks.findSubmission(params.homework_data_id), {
        type: me.type === 3 ? 3 : 2,
        name: me.type === 3 ? me.student.name : me.staff.name,
        content: String(params.content ?? ''),
        student: me.type === 3 ? me.student : undefined,
      })
      return ok(null, '评论成功')
    },
    'DELETE sso-teacher /teacher/teacherHomeworkComment/delete': ({ me, params }) => {
      // For a family the child goes along as the second argument; staff pass undefined there.
      homeworks.removeComments(params.ids, me.type === 3 ? me.student : undefined)
      return ok(null, '删除成功')
    },
  }
})
