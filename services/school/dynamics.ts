import dayjs from 'dayjs'
import type { ClassPost } from './classPosts.ts'
import type { Homework } from './homeworks.ts'
import type { School } from './index.ts'
import { statusNames } from './leaves.ts'
import type { RecipeWeek } from './recipes.ts'
import { leaveTypes, type StudentLeave } from './studentLeaves.ts'
import type { Student } from './students.ts'

/** What a feed tells of, as the app asks for it: a recipe by the day on which its week begins. */
interface Told {
  type: number
  params: { id?: number; start_time?: string }
}

/** What happens around a child: posts of the class, its own leaves, homework and the canteen's weeks. */
export function makeDynamics({ childAlbums, classPosts, homeworks, recipes, studentLeaves }: School) {
  const ofPost = (student: Student) => (post: ClassPost) => ({
    type: 1,
    params: { class_id: post.class.id, id: post.id },
    content: {
      avatar: post.teacher.avatar,
      teacher_name: post.teacher.name,
      name: post.text,
      img: classPosts.mediaFor(post, { isKept: childAlbums.holds(student) }),
    },
    created_at: post.created_at,
  })
  const ofLeave = (leave: StudentLeave) => ({
    type: 2,
    params: { id: leave.id },
    content: {
      dynamic_status: leave.status,
      dynamic_status_name: statusNames[leave.status],
      dynamic_leave_type_name: leaveTypes[leave.type],
      leave_start: leave.start,
      leave_end: leave.end,
      state_error: leave.refusal,
    },
    created_at: leave.created_at,
  })
  const ofHomework = (homework: Homework) => ({
    type: 3,
    params: { id: homework.id },
    content: {
      avatar: homework.teacher.avatar,
      teacher_name: homework.teacher.name,
      subject_name: homeworks.subjectName(homework.subject_id),
      name: homework.name,
      content: homework.content,
    },
    created_at: homework.created_at,
  })
  const ofRecipe = (school_name: string) => (week: RecipeWeek) => ({
    type: 4,
    params: { start_time: week.start, end_time: week.end },
    content: { name: week.name, cover_img: week.img[0], school_name },
    created_at: week.published,
  })

  /** what families have read */
  const read = new Set<string>()
  const keyOf = (student: Student, { type, params }: Told) =>
    `${student.id}/${type}/${params.id ?? params.start_time}`

  return {
    /** The child's feed, newest first. */
    of(student: Student, schoolName: string) {
      const now = dayjs().format('YYYY-MM-DD HH:mm:ss')
      return [
        ...classPosts.inClass(student.class.id).map(ofPost(student)),
        ...studentLeaves.of(student).map(ofLeave),
        ...homeworks.forChild(student).map(ofHomework),
        ...recipes.weeks.map(ofRecipe(schoolName)),
      ]
        .filter((item) => item.created_at <= now)
        .sort((a, b) => b.created_at.localeCompare(a.created_at))
    },
    /** Those of the last ten days that the child's family has not read. */
    unread(student: Student, schoolName = '') {
      const since = dayjs().subtract(10, 'day').format('YYYY-MM-DD HH:mm:ss')
      return this.of(student, schoolName).filter(
        (item) => item.created_at > since && !read.has(keyOf(student, item)),
      )
    },
    markRead: (student: Student, told: Told) => read.add(keyOf(student, told)),
  }
}
