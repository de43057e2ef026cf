/*
 * Holds homework and submissions in two arrays and offers every way of reading or changing them as
 * methods of one book. A form becomes a homework through fromForm, which fills gaps from the
 * stored one and checks what is to be published. A child's work enters through handIn; after that
 * remark and changeSubmission pass it back and forth by setting status and revisal_state together.
 * Items, entries, corrections and comments take their ids from one shared counter. The book is
 * filled with examples before it is returned.
 */
import dayjs from 'dayjs'
import { list, type Params, Refusal, same } from '../http.ts'
import type { SchoolClass } from './classes.ts'
import { fillHomeworkBook } from './homeworkExamples.ts'
import type { School } from './index.ts'
import { type Staff, subjects } from './staff.ts'
import type { Student } from './students.ts'

export interface HomeworkItem {
  id: number
  name: string
  is_required: number
  /** 1 anything, 2 one of the formats, 3 each of them, 4 nothing */
  submit_type: number
  /**
   * The formats as numbers joined by commas, for example '1,4'.
   */
  submit_data: string
}
export interface Homework {
  id: number
  teacher: Staff
  subject_id: number
  name: string
  content: string
  /** 1 whole classes, 2 chosen students */
  type: number
  classes: SchoolClass[]
  students: Student[]
  /** the ids of the teachers who may see it */
  teachers: string[]
  view_state: number
  /**
   * Only the value 1 makes end_time binding; with any other handIn ignores the time.
   */
  is_end: number
  end_time: string
  pic: string[]
  video: string[]
  doc: string[]
  /** 1 published, 2 draft, 3 deleted */
  status: number
  /** 1 daily, 2 itemized */
  subentry_type: number
  items: HomeworkItem[]
  created_at: string
  /**
   * A set, so that a child counts once however often it is added. Handing in adds the child too.
   */
  seenBy: Set<Student>
}
export interface Submission {
  id: number
  homework: Homework
  student: Student
  content: string
  entries: { id: number; subentry_id: number; pic: string[]; video: string[]; doc: string[] }[]
  correct: { id: number; content: string[] } | null
  comments: Comment[]
  is_sign: number
  /** 1 revised, 2 to be revised, 3 passed */
  revisal_state: number
  isin: number
  level: number
  /** 2 handed in, 3 remarked, 4 sent back */
  status: 2 | 3 | 4
  created_at: string
  /** the teacher who handed it in for the child */
  replace_name: string
}
interface Comment {
  id: number
  /** 2 from staff, 3 from a family */
  type: number
  name: string
  content: string
  student?: Student
}

/**
 * Deleted homework stays in the array; find treats it as missing, and the lists pass over it by
 * its status.
 */
const DELETED = 3
export const grades = ['A+', 'A', 'A-', 'B+', 'B', 'B-', 'C+', 'C', 'C-', 'D+', 'D', 'D-']
/**
 * The first item decides. A homework without items is not read-only.
 */
export const isReadOnly = ({ items }: Homework) => items[0]?.submit_type === 4
const moment = () => dayjs().format('YYYY-MM-DD HH:mm:ss')
/**
 * Sorts in place, so it must be given a fresh array, as filter makes one; otherwise the order of
 * adding would be lost. Within the same second the higher id comes first.
 */
const newestFirst = (some: Homework[]) =>
  some.sort((a, b) => b.created_at.localeCompare(a.created_at) || b.id - a.id)
const paths = (value: unknown) => list(value).filter(Boolean)

/** Every homework, what children handed in for it, and what came of that. */
export function makeHomeworks(school: School) {
  const { classes, students } = school
  const all: Homework[] = []
  const submissions: Submission[] = []
  let lastId = 20000

  const formats = (value: unknown) => list(value).join(',')
  /** A draft names the rule of its one item beside the items; the items count where both are there. */
  function itemsOf(form: Params, stored: HomeworkItem[] = []): HomeworkItem[] {
    // Format rule 3 asks for each of the formats, so the item becomes required as well.
    const rule = {
      name: '',
      is_required: same(form.submit_type, 3) ? 1 : 2,
      submit_type: form.submit_type,
      submit_data: form.submit_data,
    }
    // An empty work_data counts as not sent. If there is no rule either, the stored items are used
    // again, so that a change of the title alone keeps them.
    const given: Params[] = form.work_data?.length ? form.work_data : form.submit_type ? [rule] : stored
    // Ids go by position, because entries refer to them by subentry_id and would lose their item
    // otherwise. With two items stored and three sent, the first two keep their ids and the third
    // gets a new one.
    return given.map((item, i) => ({
      id: stored[i]?.id ?? ++lastId,
      name: String(item.name ?? ''),
      is_required: Number(item.is_required) || 2,
      submit_type: Number(item.submit_type) || 1,
      submit_data: formats(item.submit_data),
    }))
  }

  /** What a form says of a homework; a change keeps what is not sent. */
  function fromForm(form: Params, stored?: Homework) {
    // Only undefined counts as not sent. An empty text or list is a value and replaces the former
    // one, which is how pictures can be taken out again.
    const has = (key: string) => form[key] !== undefined
    const keep = <T>(key: string, read: (value: unknown) => T, former: T) =>
      has(key) ? read(form[key]) : former
    const type = Number(form.type ?? stored?.type ?? 1)
    // Ids for which no class or student is found drop out in the flatMap. A form naming nothing
    // else ends up without recipients and cannot be published.
    const fields = {
      subject_id: keep('subject_id', Number, stored?.subject_id ?? 0),
      name: keep('name', String, stored?.name ?? ''),
      content: keep('content', String, stored?.content ?? ''),
      type,
      classes: keep(
        'class_data',
        (ids) => list(ids).flatMap((id) => classes.find(id) ?? []),
        stored?.classes ?? [],
      ),
      students: keep(
        'student_data',
        (ids) => list(ids).flatMap((id) => students.find(id) ?? []),
        stored?.students ?? [],
      ),
      teachers: keep('teacher_data', list, stored?.teachers ?? []),
      view_state: keep('view_state', Number, stored?.view_state ?? 2),
      is_end: keep('is_end', Number, stored?.is_end ?? 2),
      end_time: keep('end_time', String, stored?.end_time ?? ''),
      pic: keep('pic', paths, stored?.pic ?? []),
      video: keep('video', paths, stored?.video ?? []),
      doc: keep('doc', paths, stored?.doc ?? []),
      status: keep('status', Number, stored?.status ?? 1),
      subentry_type: keep('subentry_type', Number, stored?.subentry_type ?? 1),
      items: itemsOf(form, stored?.items),
    }
    // Drafts may be incomplete. The checks run before change assigns anything, so a refused change
    // leaves the stored homework as it was.
    if (fields.status === 1) {
      if (!fields.name) throw new Refusal('请输入作业标题')
      if (type === 2 && !fields.students.length) throw new Refusal('请选择学生')
      if (type === 1 && !fields.classes.length) throw new Refusal('请选择发送对象')
    }
    return fields
  }

  // Classes are turned into students at each call and not when the homework is set, so the answer
  // follows what inClass gives at that time.
  const addressed = (homework: Homework) =>
    homework.type === 2 ? homework.students : homework.classes.flatMap(({ id }) => students.inClass(id))
  // There is one at most, since handIn refuses a second.
  const submissionOf = (homework: Homework, student: Student) =>
    submissions.find((one) => one.homework === homework && one.student === student)
  const find = (id: unknown) => {
    const homework = all.find((one) => same(one.id, id) && one.status !== DELETED)
    if (!homework) throw new Refusal('作业不存在或已删除')
    return homework
  }
  const findSubmission = (id: unknown) => {
    const submission = submissions.find((one) => same(one.id, id))
    if (!submission) throw new Refusal('未找到该提交')
    return submission
  }

  // Gives exactly one entry per item, in the order of the items. Work for an unknown item is
  // ignored, and an item without work gets empty lists, even if files were stored for it before.
  // With a stored submission the entry ids are kept.
  function entriesOf(homework: Homework, work_data: unknown, stored?: Submission) {
    const given = (work_data ?? []) as Params[]
    return homework.items.map((item) => {
      const entry = given.find(({ subentry_id }) => same(subentry_id, item.id)) ?? {}
      const id = stored?.entries.find(({ subentry_id }) => subentry_id === item.id)?.id ?? ++lastId
      return {
        id,
        subentry_id: item.id,
        pic: paths(entry.pic),
        video: paths(entry.video),
        doc: paths(entry.doc),
      }
    })
  }

  // The methods call each other through this name and not through this, so they also work when
  // taken off the object.
  const book = {
    all,
    submissions,
    subjectName: (id: unknown) => subjects.find((one) => same(one.id, id))?.name ?? '',
    subjectId: (name: string) => subjects.find((one) => one.name === name)!.id,
    find,
    findSubmission,
    addressed,
    submissionOf,
    published: () => newestFirst(all.filter(({ status }) => status === 1)),
    forChild: (student: Student) => book.published().filter((one) => addressed(one).includes(student)),
    /** An author sees a homework, and so does whoever was named. */
    forTeacher: (staff: Staff) =>
      book.published().filter((one) => one.teacher === staff || one.teachers.includes(String(staff.id))),
    drafts: (staff: Staff) => newestFirst(all.filter((one) => one.status === 2 && one.teacher === staff)),

    // A form without a status is published at once and therefore has to name a title and
    // recipients.
    add(teacher: Staff, form: Params, created_at = moment()) {
      const homework = {
        id: 3101 + all.length,
        teacher,
        ...fromForm(form),
        created_at,
        seenBy: new Set<Student>(),
      }
      all.push(homework)
      return homework
    },
    change(teacher: Staff, form: Params) {
      const homework = book.own(teacher, form.id)
      // A draft tells when it was saved last, a homework when it was published.
      const isDraft = homework.status === 2
      // Whether it was a draft is read before the status can change, so publishing a draft renews
      // the date as well. For published homework the last argument is false, which Object.assign
      // skips.
      Object.assign(homework, fromForm(form, homework), isDraft && { created_at: moment() })
    },
    own(teacher: Staff, id: unknown) {
      const homework = find(id)
      // Teachers named in the homework may see it, but only its author may change or remove it.
      if (homework.teacher !== teacher) throw new Refusal('只能修改自己布置的作业')
      return homework
    },
    remove(teacher: Staff, id: unknown) {
      const homework = book.own(teacher, id)
      // Its place stays, so that no later one gets its id.
      Object.assign(homework, { status: DELETED })
    },

    handIn(
      homework: Homework,
      student: Student,
      { work_data, content }: Params,
      by?: Staff,
      created_at = moment(),
    ) {
      if (!addressed(homework).includes(student)) throw new Refusal('该作业没有布置给这名学生')
      if (submissionOf(homework, student)) throw new Refusal('该作业已提交，请勿重复提交')
      // Lateness is measured at created_at, which need not be the present moment. A teacher
      // handing in for a child is not held to the deadline.
      const isLate = homework.is_end === 1 && dayjs(homework.end_time).isBefore(dayjs(created_at))
      if (isLate && !by) throw new Refusal('已超过提交截止时间')
      const submission: Submission = {
        id: 30001 + submissions.length,
        homework,
        student,
        content: String(content ?? ''),
        entries: entriesOf(homework, work_data),
        correct: null,
        comments: [],
        is_sign: 2,
        revisal_state: 0,
        isin: 2,
        level: 0,
        status: 2,
        created_at,
        replace_name: by ? `${by.name}老师代交` : '',
      }
      submissions.push(submission)
      homework.seenBy.add(student)
      return submission
    },
    /** Only what is sent changes; new work after a request for a revision answers it. */
    changeSubmission(id: unknown, { work_data, content, is_sign, revisal_state }: Params) {
      const submission = findSubmission(id)
      if (is_sign !== undefined) submission.is_sign = Number(is_sign)
      // Passing a revision also sets the status to remarked, so that the two fields agree.
      if (revisal_state !== undefined) {
        submission.revisal_state = Number(revisal_state)
        if (submission.revisal_state === 3) submission.status = 3
      }
      // A signature or a new revision state alone is no new work and must not answer an open
      // request.
      if (work_data === undefined && content === undefined) return
      if (work_data !== undefined) submission.entries = entriesOf(submission.homework, work_data, submission)
      if (content !== undefined) submission.content = String(content)
      // Work that was sent back, with states 4 and 2, now stands at 2 and 1 and waits for the
      // teacher again. In any other state only the content has changed.
      if (submission.revisal_state === 2) Object.assign(submission, { revisal_state: 1, status: 2 })
    },
    remark(by: Staff, { id, status, isin, level, comment }: Params) {
      const submission = findSubmission(id)
      const sentBack = same(status, 2)
      // Sending back opens a request for revision. Any other remark closes a request still open by
      // setting 0, but leaves 1 and 3 as they are: work sent back, revised and then remarked ends
      // with status 3 and revisal_state 1.
      Object.assign(submission, {
        status: sentBack ? 4 : 3,
        revisal_state: sentBack ? 2 : submission.revisal_state === 2 ? 0 : submission.revisal_state,
        isin: Number(isin) || 2,
        level: Number(level) || 1,
      })
      if (comment) book.comment(submission, { type: 2, name: by.name, content: String(comment) })
    },
    correct(submission: Submission, content: unknown) {
      // A repeated correction replaces the content but keeps its id.
      submission.correct = { id: submission.correct?.id ?? ++lastId, content: paths(content) }
      return submission.correct
    },
    comment(submission: Submission, comment: Omit<Comment, 'id'>) {
      if (!comment.content.trim()) throw new Refusal('请输入评论内容')
      submission.comments.push({ id: ++lastId, ...comment })
    },
    /** Staff delete any comment, families their own. */
    removeComments(ids: unknown, by?: Student) {
      for (const submission of submissions) {
        submission.comments = submission.comments.filter((comment) => {
          const isMeant = list(ids).includes(String(comment.id))
          // Staff pass no child, so the check does not apply to them. A remark from staff carries
          // no student and thus never matches a family.
          if (isMeant && by && comment.student !== by) throw new Refusal('只能删除自己的评论')
          return !isMeant
        })
      }
    },
  }
  // Has to come last, because the examples call the finished methods of the book.
  fillHomeworkBook(school, book)
  return book
}
/**
 * Derived from what makeHomeworks returns, so a new method on the book is part of the type without
 * a second declaration.
 */
export type HomeworkBook = ReturnType<typeof makeHomeworks>
