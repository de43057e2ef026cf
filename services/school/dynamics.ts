import dayjs from 'dayjs'
import type { SchoolClass } from './classes.ts'
import type { ClassPost } from './classPosts.ts'
import type { School } from './index.ts'
import { statusNames } from './leaves.ts'
import type { RecipeWeek } from './recipes.ts'
import type { Staff } from './staff.ts'
import { leaveTypes, type StudentLeave } from './studentLeaves.ts'
import type { Student } from './students.ts'

interface Homework {
  id: number
  class: SchoolClass
  teacher: Staff
  subject: string
  name: string
  content: string
  created_at: string
}

const tasks: [subject: string, name: string, content: string][] = [
  ['语文', '背诵《山行》', '熟读并背诵全诗，家长签字确认。'],
  ['数学', '口算练习第12页', '限时5分钟完成，订正错题。'],
  ['英语', 'Unit 4 单词听写', '每个单词抄写两遍，明天课堂听写。'],
  ['科学', '观察一盆植物', '连续三天记录叶片的变化，画在观察本上。'],
  ['语文', '周记：我的周末', '不少于150字，注意标点。'],
  ['数学', '练习册第三单元', '完成第1至第6题，写出计算过程。'],
]

/** What happens around a child: posts of the class, its own leaves, homework and the canteen's weeks. */
export function makeDynamics({ childAlbums, classes, classPosts, recipes, studentLeaves }: School) {
  const homeworks: Homework[] = []
  const ago = (minutes: number) => dayjs().subtract(minutes, 'minute').format('YYYY-MM-DD HH:mm:ss')

  for (const one of classes.all) {
    for (let i = 0; i < 26; i++) {
      const [subject, name, content] = tasks[(i + one.id) % tasks.length]!
      const teacher = one.lessons.find((lesson) => lesson.subject === subject)?.teacher ?? one.teacher
      const id = 3101 + homeworks.length
      homeworks.push({ id, class: one, teacher, subject, name, content, created_at: ago(35 + i * 1380) })
    }
  }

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
      subject_name: homework.subject,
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

  return {
    homeworks,
    /** The child's feed, newest first. */
    of(student: Student, schoolName: string) {
      const now = dayjs().format('YYYY-MM-DD HH:mm:ss')
      return [
        ...classPosts.inClass(student.class.id).map(ofPost(student)),
        ...studentLeaves.of(student).map(ofLeave),
        ...homeworks.filter((homework) => homework.class === student.class).map(ofHomework),
        ...recipes.weeks.map(ofRecipe(schoolName)),
      ]
        .filter((item) => item.created_at <= now)
        .sort((a, b) => b.created_at.localeCompare(a.created_at))
    },
    /** How many of them came within the last two days. */
    unread(student: Student) {
      const since = ago(2 * 24 * 60)
      return this.of(student, '').filter((item) => item.created_at > since).length
    },
  }
}
