import dayjs from 'dayjs'
import type { SchoolClass } from './classes.ts'
import type { School } from './index.ts'
import type { RecipeWeek } from './recipes.ts'
import type { Staff } from './staff.ts'
import type { Student } from './students.ts'

interface StudentLeave {
  id: number
  student: Student
  type: string
  start: string
  end: string
  reason: string
  /** 2 running, 3 agreed, 4 rejected */
  status: 2 | 3 | 4
  refusal: string
  created_at: string
}
interface Homework {
  id: number
  class: SchoolClass
  teacher: Staff
  subject: string
  name: string
  content: string
  created_at: string
}
interface Medium {
  id: number
  class_data_id: number
  /** 1 picture, 2 video */
  type: 1 | 2
  img: string
  cover_img: string
  /** 1 also in the child's own album, 2 not */
  is_exists: 1 | 2
}
interface ClassPost {
  id: number
  class: SchoolClass
  teacher: Staff
  text: string
  media: Medium[]
  created_at: string
}

const leaveStates = { 2: '审批中', 3: '已通过', 4: '已驳回' }
const tasks: [subject: string, name: string, content: string][] = [
  ['语文', '背诵《山行》', '熟读并背诵全诗，家长签字确认。'],
  ['数学', '口算练习第12页', '限时5分钟完成，订正错题。'],
  ['英语', 'Unit 4 单词听写', '每个单词抄写两遍，明天课堂听写。'],
  ['科学', '观察一盆植物', '连续三天记录叶片的变化，画在观察本上。'],
  ['语文', '周记：我的周末', '不少于150字，注意标点。'],
  ['数学', '练习册第三单元', '完成第1至第6题，写出计算过程。'],
]
const posts = [
  '今天的科技节，孩子们用纸板搭出了会转的风车！',
  '大课间跳绳比赛，我们班拿了第二名，为每一位小选手点赞。',
  '图书角上新了二十本绘本，欢迎孩子们借阅。',
  '校门口的银杏黄了，语文课搬到了树下。',
]

/** What happens around a child: posts of the class, its own leaves, homework and the canteen's weeks. */
export function makeDynamics({ classes, students, recipes, files }: School) {
  const leaves: StudentLeave[] = []
  const homeworks: Homework[] = []
  const classPosts: ClassPost[] = []
  const ago = (minutes: number) => dayjs().subtract(minutes, 'minute').format('YYYY-MM-DD HH:mm:ss')
  const pictures = [210, 30, 120, 330].map((hue, i) =>
    files.add(`school/class/${i + 1}.svg`, 'image/svg+xml', () => scene(hue)),
  )

  for (const one of classes.all) {
    for (let i = 0; i < 26; i++) {
      const [subject, name, content] = tasks[(i + one.id) % tasks.length]!
      const teacher = one.lessons.find((lesson) => lesson.subject === subject)?.teacher ?? one.teacher
      const id = 3101 + homeworks.length
      homeworks.push({ id, class: one, teacher, subject, name, content, created_at: ago(35 + i * 1380) })
    }
    posts.forEach((text, i) => {
      const id = 3501 + classPosts.length
      const media = pictures.slice(0, 4 - i).map((img, n): Medium => ({
        id: id * 10 + n,
        class_data_id: id,
        type: 1,
        img,
        cover_img: '',
        is_exists: 2,
      }))
      classPosts.push({ id, class: one, teacher: one.teacher, text, media, created_at: ago(190 + i * 4000) })
    })
    students.inClass(one.id).forEach((student, i) => {
      if (i > 4) return
      const states = [3, 4, 2] as const
      states.forEach((status, n) => {
        const day = dayjs().subtract(12 - n * 6, 'day')
        leaves.push({
          id: 3701 + leaves.length,
          student,
          type: n === 1 ? '事假' : '病假',
          start: day.format('YYYY-MM-DD 08:00'),
          end: day.format('YYYY-MM-DD 17:00'),
          reason: n === 1 ? '参加亲戚婚礼' : '发烧，需要在家休息',
          status,
          refusal: status === 4 ? '当天有期中测试，请另选时间' : '',
          created_at: day.subtract(1, 'day').format('YYYY-MM-DD 19:30:00'),
        })
      })
    })
  }

  const ofPost = (post: ClassPost) => ({
    type: 1,
    params: { class_id: post.class.id, id: post.id },
    content: {
      avatar: post.teacher.avatar,
      teacher_name: post.teacher.name,
      name: post.text,
      img: post.media,
    },
    created_at: post.created_at,
  })
  const ofLeave = (leave: StudentLeave) => ({
    type: 2,
    params: { id: leave.id },
    content: {
      dynamic_status: leave.status,
      dynamic_status_name: leaveStates[leave.status],
      dynamic_leave_type_name: leave.type,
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
    leaves,
    homeworks,
    classPosts,
    /** The child's feed, newest first. */
    of(student: Student, schoolName: string) {
      const now = dayjs().format('YYYY-MM-DD HH:mm:ss')
      return [
        ...classPosts.filter((post) => post.class === student.class).map(ofPost),
        ...leaves.filter((leave) => leave.student === student).map(ofLeave),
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

const scene = (hue: number) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 240 240"><rect width="240" height="240" fill="hsl(${hue} 75% 88%)"/>` +
  `<circle cx="180" cy="62" r="24" fill="#fbc748"/><path d="M0 190l70-80 52 56 40-36 78 76v34H0z" fill="hsl(${hue} 55% 66%)"/>` +
  `<path d="M0 214h240v26H0z" fill="hsl(${hue} 50% 52%)"/></svg>`
