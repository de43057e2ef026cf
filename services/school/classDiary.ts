/*
 * Holds the teachers' comments in one list, fills it with examples for the present and the
 * previous term, and serves it to staff and families. Staff read by class or by student within a
 * subject and write through `save`, which asks `state` whether the subject is still open. Families
 * read through `pushedTo`, which drops what is meant for staff. Students, classes and the calendar
 * must be ready first, since the examples are written while this is being made.
 */
import dayjs from 'dayjs'
import { list, type Params, Refusal, same } from '../http.ts'
import { dayOf, isWithin } from './calendar.ts'
import { paper } from './flows/examples.ts'
import type { School } from './index.ts'
import { subjects } from './staff.ts'
import type { Student } from './students.ts'

type Subject = (typeof subjects)[number]

/** What a teacher wrote about a student in one subject. */
interface DiaryEntry {
  id: number
  student: Student
  subject: Subject
  kind: { id: number; name: string }
  content: string
  /** 1 the family reads it too, 2 only the staff do */
  is_student: 1 | 2
  img: { path: string }[]
  created_at: string
  updated_at: string
}

const kinds = ['优秀', '良好', '需努力'].map((name, i) => ({ id: 451 + i, name }))
const examples = [
  [
    '课堂上积极举手，回答问题有自己的想法。',
    '书写工整，作业连续两周全对。',
    '主动帮助同桌订正错题，值得表扬。',
  ],
  ['听讲认真，课后能及时复习。', '本周作业按时完成，个别题目还要再细心一些。'],
  [
    '上课容易走神，请家长提醒孩子早睡。\n课前准备也要再快一些，铃响之前把书本和文具放好，这样第一个问题就能跟上大家。',
    '有两次作业没有交，已和孩子约定补上的时间。',
  ],
]

/** The class diary: comments on students, subject by subject. */
export function makeClassDiary({ calendar, classes, files, students }: School) {
  const all: DiaryEntry[] = []
  // Follows the order of `subjects`, not that of the lessons; an unknown class has none.
  const subjectsOf = (classId: unknown) => {
    const lessons = classes.find(classId)?.lessons ?? []
    return subjects.filter(({ name }) => lessons.some(({ subject }) => subject === name))
  }

  const [first] = classes.all
  const [withoutArt] = students.inClass(first.id)
  /** 1 a student can be commented on in a subject, 2 what was written can only be read. */
  function state(student: Student, subjectId: unknown): 1 | 2 {
    // A subject the class is not taught is not found here and so counts as closed, like the two
    // examples below.
    const subject = subjectsOf(student.class.id).find(({ id }) => same(id, subjectId))
    const isClosed =
      (student.class === first && subject?.name === '科学') ||
      (student === withoutArt && subject?.name === '美术')
    return !subject || isClosed ? 2 : 1
  }

  const pages = [1, 2, 3].map((n) =>
    files.add(`diary/page-${n}.svg`, 'image/svg+xml', () => paper('课堂练习', `第${n}页`)),
  )
  function write(student: Student, subject: Subject, at: dayjs.Dayjs) {
    // The count so far drives all the variety. For n = 5 the id is 4606, the kind 需努力 (5 % 3 = 2),
    // the text its second one (floor(5 / 3) % 2 = 1), staff alone read it (5 % 5 = 0) and it has
    // three pages (5 % 4 = 1). `examples` must therefore stay in the order of `kinds`.
    const n = all.length
    const texts = examples[n % kinds.length]!
    // Lies between 15:00 and 16:29, given that `at` is a midnight.
    const written = at.add(15 * 60 + ((n * 7) % 90), 'minute').format('YYYY-MM-DD HH:mm:ss')
    all.unshift({
      id: 4601 + n,
      student,
      subject,
      kind: kinds[n % kinds.length]!,
      content: texts[Math.floor(n / kinds.length) % texts.length]!,
      is_student: n % 5 ? 1 : 2,
      img: pages.slice(0, n % 4 === 1 ? 3 : 0).map((path) => ({ path })),
      created_at: written,
      updated_at: written,
    })
  }
  for (const one of classes.all) {
    // First-graders had no last year.
    const terms = calendar.terms
      .slice(0, 2)
      .filter(({ year_id }) => year_id === calendar.year.id || one.grade.age > 6)
    // The older term goes first, so that later entries end up at the front of `all`. `back` is 0
    // for the present term and 1 for the one before.
    for (const [back, term] of [...terms.entries()].reverse()) {
      subjectsOf(one.id).forEach((subject, s) =>
        students.inClass(one.id).forEach((student, i) => {
          // Student 5 in subject 3 gives 8, a multiple of 4, and is written about 0.8 of the way
          // through the term. In the earlier term this stops after twelve students. `write` does
          // not ask `state`, so closed subjects can have entries to read.
          if ((i + s) % 4 === 0 && (!back || i < 12)) write(student, subject, dayOf(term, ((i + s) % 9) / 10))
          // One child is written about every week.
          if (i === 2 && !s && !back)
            for (let w = 0; w < 12; w++) write(student, subject, dayOf(term, w / 13))
        }),
      )
    }
  }

  // Sorts in place, so it must be given a filtered copy and not `all` itself.
  const newestFirst = (entries: DiaryEntry[]) =>
    entries.sort((a, b) => b.updated_at.localeCompare(a.updated_at))
  const find = (id: unknown) => all.find((entry) => same(entry.id, id))
  const pushedTo = (student: Student) =>
    newestFirst(all.filter((entry) => entry.student === student && entry.is_student === 1))

  return {
    kinds,
    subjectsOf,
    state,
    find,
    ofClass: (classId: unknown, subjectId: unknown) =>
      newestFirst(
        all.filter(({ student, subject }) => same(student.class.id, classId) && same(subject.id, subjectId)),
      ),
    ofStudent: (id: unknown, subjectId: unknown) =>
      newestFirst(all.filter(({ student, subject }) => same(student.id, id) && same(subject.id, subjectId))),

    /** Adds a comment, or changes the one that `id` names. */
    save({ id, student_id, subject_id, content, type_id, is_student, path }: Params) {
      // When a comment is changed, its student and subject stay as they were, whatever the
      // parameters say. An id that names nothing is refused rather than taken as a new comment.
      const former = id ? find(id) : undefined
      const student = former?.student ?? students.find(student_id)
      const subject = former?.subject ?? subjects.find((one) => same(one.id, subject_id))
      const kind = kinds.find((one) => same(one.id, type_id))
      if (!student || !subject || (id && !former)) throw new Refusal('未找到该学生的评价')
      if (state(student, subject.id) === 2) throw new Refusal('该科目已停止评价')
      if (!String(content ?? '').trim()) throw new Refusal('请填写评语')
      if (!kind) throw new Refusal('请选择评价类型')
      const now = dayjs().format('YYYY-MM-DD HH:mm:ss')
      // Entries are not removed anywhere here, so the length still yields a free id. Any
      // `is_student` other than 1 keeps the comment among staff.
      const entry: DiaryEntry = {
        id: former?.id ?? 4601 + all.length,
        student,
        subject,
        kind,
        content,
        is_student: same(is_student, 1) ? 1 : 2,
        img: list(path).map((path) => ({ path })),
        created_at: former?.created_at ?? now,
        updated_at: now,
      }
      // The old object is filled anew and keeps its id and `created_at`; the new `updated_at`
      // moves it to the top of the sorted lists.
      if (former) Object.assign(former, entry)
      else all.unshift(entry)
    },

    /** What a family reads of one term, by kind. */
    familyTerm(student: Student, termId: unknown) {
      const term = calendar.years.flatMap(({ terms }) => terms).find((one) => same(one.id, termId))
      // The day of writing decides the term, so a later change does not move a comment to another
      // one. An unknown term gives an empty list.
      const entries = pushedTo(student).filter(({ created_at }) => term && isWithin(term, created_at))
      return kinds
        .map((kind) => ({
          title: kind.name,
          data: {
            items: entries
              .filter((entry) => entry.kind === kind)
              .map(({ id, content, subject, created_at }) => ({
                id,
                content,
                subject_name: subject.name,
                created_at,
              })),
          },
        }))
        .filter(({ data }) => data.items.length)
    },
    /** One comment, as a family reads it. */
    familyEntry(student: Student, id: unknown) {
      // A comment kept among staff is refused just like one that does not exist.
      const entry = pushedTo(student).find((one) => same(one.id, id))
      if (!entry) throw new Refusal('未找到该评价')
      const { subject, kind, created_at, content, img } = entry
      return { id: entry.id, subject_name: subject.name, type: { name: kind.name }, created_at, content, img }
    },
  }
}
