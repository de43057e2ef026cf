/*
 * Gives students and their families their side of the school: growth album, course diary, teachers
 * and classmates, news, recipes and their avatar. Most routes start from `me.student` and read the
 * shared school objects. The news and the recipes are tied together through `dynamics`, where
 * opening something can mark it as read. The one state kept here is the `unread` map, which must
 * outlast a request so that later pages continue the list begun on the first.
 */
import { ok, paged, refuse, routes, same } from '../http.ts'
import { isWithin } from '../school/calendar.ts'
import { paper } from '../school/flows/examples.ts'
import type { Student } from '../school/students.ts'

/**
 * Pairs characters and letters by position, so 林 at 0 gets L and 叶 at 2 gets Y. Both strings must
 * keep the same length and order; a character added to one needs its letter at the same place in
 * the other.
 */
const letters: Record<string, string> = Object.fromEntries(
  [...'林江叶沈石白程田夏温云风柳梅竹松霍凌苗谷甘麦蓝乔'].map((name, i) => [
    name,
    'LJYSSBCTXWYFLMZSHLMGGMLQ'[i]!,
  ]),
)

/** What students and their families see of the school. */
export default routes((school) => {
  const { calendar, classDiary, classes, classPosts, students, recipes, dynamics, files } = school

  /** the unread that a family looks through */
  const unread = new Map<Student, ReturnType<typeof dynamics.unread>>()

  // Limits what other families get to see of a student to these four fields.
  const classmate = ({ id, name, sex, avatar }: Student) => ({ id, name, sex, avatar })
  function byLetter(all: Student[]) {
    const groups = new Map<string, Student[]>()
    for (const student of all) {
      // Only the first character of the name counts, and one that isn't in the table goes under
      // '#'.
      const letter = letters[student.name[0]!] ?? '#'
      groups.set(letter, [...(groups.get(letter) ?? []), student])
    }
    return [...groups]
      .sort(([a], [b]) => a.localeCompare(b))
      .map(([str, group]) => ({ str, data: group.map(classmate) }))
  }

  return {
    'GET sso-student /student/ClassGrow/class_img_url': ({ params, me, origin }) => {
      const { student } = me
      const term = calendar.terms.find(({ id }) => same(id, params.year_term_id))
      // An unknown term makes the test fail for every post, so it ends in the same answer as a
      // term without posts.
      const hasPosts = classPosts
        .inClass(student.class.id)
        .some(({ created_at }) => term && isWithin(term, created_at))
      if (!term || !hasPosts) return ok(null, '该学期暂无成长相册')
      // The name is fixed by student and term, so student 7 in term 3 asks for `albums/7-3.svg`
      // each time.
      const path = files.add(`albums/${student.id}-${term.id}.svg`, 'image/svg+xml', () =>
        paper('成长相册', `${student.name} ${term.name}`),
      )
      return ok({ url: `${origin}/files/${path}` })
    },

    'GET dev /api/examCourse/student_course_info': ({ params, me }) =>
      ok(classDiary.familyTerm(me.student, params.year_term_id)),
    'GET dev /api/examCourse/student_course_data': ({ params, me }) =>
      ok(classDiary.familyEntry(me.student, params.id)),

    'GET dev /api/classManagement/class_teacher_list': ({ params }) => {
      // Below, the set lists a teacher once even with several lessons, and joins their subjects
      // into one text. An unknown class gives an empty list.
      const lessons = classes.find(params.class_id)?.lessons ?? []
      return ok(
        [...new Set(lessons.map(({ teacher }) => teacher))].map((teacher) => ({
          id: teacher.id,
          name: teacher.name,
          avatar: teacher.avatar,
          phone: teacher.phone,
          subject_name: lessons
            .filter((lesson) => lesson.teacher === teacher)
            .map(({ subject }) => subject)
            .join('、'),
        })),
      )
    },
    'GET dev /api/classManagement/class_student_list': ({ params }) => {
      const all = students.inClass(params.class_id)
      return ok(same(params.type, 1) ? byLetter(all) : all.map(classmate))
    },

    'GET sso-student /student/studentDynamic/index': ({ params, me }) => {
      const { student } = me
      // `type` narrows the full list only; the unread list ignores it.
      if (!same(params.new_type, 1)) {
        const all = dynamics.of(student, school.name)
        return paged(params.type ? all.filter(({ type }) => same(type, params.type)) : all, params)
      }
      // What is read on the way keeps its place in the list until it begins anew.
      if (!unread.has(student) || !(Number(params.page) > 1))
        unread.set(student, dynamics.unread(student, school.name))
      // Reads the list kept since page 1. If ten of 25 unread posts were marked on page 1 and the
      // list were then made anew, page 2 would skip the ten that had moved up.
      return paged(unread.get(student)!, params, (item) => {
        // A post has no page of its own.
        if (item.type === 1) dynamics.markRead(student, item)
        return item
      })
    },
    'GET sso-student /student/studentDynamic/new_notice_num': ({ me }) =>
      ok({ count: dynamics.unread(me.student).length }),

    'GET dev /system/recipeData/move_index': ({ params, me }) => {
      const week = recipes.from(params.start_time)
      // Opening the recipes as a student marks the week's news as read, keyed by the week's own
      // start and not by the date asked for. Without a week nothing is marked and the answer has
      // empty lists.
      if (week && me.type === 3)
        dynamics.markRead(me.student, { type: 4, params: { start_time: week.start } })
      return ok({
        data: week?.days ?? [],
        img: week?.img ?? [],
        nutrition_board: week?.nutrition_board ?? [],
      })
    },

    'GET dev /api/Auth/appUserUpdate': ({ params, me }) => {
      if (!same(params.id, me.identity?.id)) return refuse('只能修改自己的头像')
      // Changes the shared student object, so class lists show the new avatar from then on; a
      // missing one is stored as an empty string.
      me.student.avatar = String(params.avatar ?? '')
      return ok(null, '保存成功')
    },

    'POST dev /system/feedback/save': ({ params }) =>
      params.remark ? ok(null, '提交成功，感谢您的反馈') : refuse('请填写反馈描述'),
  }
})
