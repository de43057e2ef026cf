/*
 * Fills a homework book with examples, mostly by calling the book's own methods, so that they pass
 * its checks. Every class first gets a run of daily homework; from that of the first class one is
 * then handed in and another made read-only. An itemized homework and two drafts follow. The steps
 * build on each other: the daily homework must exist before any of it can be picked, and a
 * submission must be remarked before it can be revised.
 */
import dayjs from 'dayjs'
import type { Params } from '../http.ts'
import { film } from './film.ts'
import { paper } from './flows/examples.ts'
import type { Homework, HomeworkBook } from './homeworks.ts'
import type { School } from './index.ts'
import { subjects } from './staff.ts'

const tasks: [subject: string, name: string, content: string][] = [
  ['语文', '背诵《山行》', '熟读并背诵全诗，家长签字确认。'],
  ['数学', '口算练习第12页', '限时5分钟完成，订正错题。'],
  ['英语', 'Unit 4 单词听写', '每个单词抄写两遍，明天课堂听写。'],
  ['科学', '观察一盆植物', '连续三天记录叶片的变化，画在观察本上。'],
  ['语文', '周记：我的周末', '不少于150字，注意标点。'],
  ['数学', '练习册第三单元', '完成第1至第6题，写出计算过程。'],
]
/**
 * Shared by all the daily homework, which is harmless because itemsOf copies the fields into a new
 * item each time.
 */
const anything = { submit_type: 1, submit_data: '', is_required: 2, name: '' }

/** Homework of the last weeks for every class, and one of each kind for the first. */
export function fillHomeworkBook({ classes, files, staff, students }: School, book: HomeworkBook) {
  const picture = (n: number) =>
    files.add(`homework/page-${n}.svg`, 'image/svg+xml', () => paper('作业本', `第${n}页`))
  const movie = files.add('homework/reading.webm', 'video/webm', () => film)
  const sheet = files.add('homework/tasks.svg', 'image/svg+xml', () => paper('练习题', '共六题'))
  const ago = (minutes: number) => dayjs().subtract(minutes, 'minute').format('YYYY-MM-DD HH:mm:ss')
  const idOf = (subject: string) => subjects.find(({ name }) => name === subject)!.id

  for (const one of classes.all) {
    const teacher_data = [...new Set(one.lessons.map(({ teacher }) => teacher.id))]
    for (let i = 0; i < 26; i++) {
      // Adding the class id shifts the start, so classes with neighbouring ids do not begin with
      // the same task. Class 8 begins with task 2.
      const [subject, name, content] = tasks[(i + one.id) % tasks.length]!
      // A class without a lesson in the subject gets the homework from its own class teacher.
      const teacher = one.lessons.find((lesson) => lesson.subject === subject)?.teacher ?? one.teacher
      const form = { subject_id: idOf(subject), name, content, class_data: [one.id], teacher_data }
      // They lie 23 hours apart, the newest 35 minutes back, and are added from the newest to the
      // oldest.
      book.add(teacher, { ...form, work_data: [anything] }, ago(35 + i * 1380))
    }
  }

  const [first, second] = classes.all
  const group = students.inClass(first.id)
  const { teacher } = first
  // A snapshot in the order of adding, so mine[1] is the second newest. Homework added further
  // down does not appear in it.
  const mine = book.all.filter((homework) => homework.teacher === teacher && homework.classes[0] === first)

  /** Everybody but the last few has handed in; the teacher has looked at some. */
  function fill(homework: Homework, count: number) {
    group.slice(0, count).forEach((student, i) => {
      // An item with format '2' gets the video and no pictures. Others get two pictures for an
      // even i and one for an odd i: child 1 starts with pictures 1 and 2, and slice(1) leaves
      // picture 2.
      const work_data = homework.items.map(({ id, submit_data }) => ({
        subentry_id: id,
        pic: submit_data === '2' ? [] : [picture(i % 4), picture((i + 1) % 4)].slice(i % 2),
        video: submit_data === '2' || i % 7 === 3 ? [movie] : [],
        doc: i % 9 === 5 ? [sheet] : [],
      }))
      const at = dayjs(homework.created_at)
        .add(20 + i, 'minute')
        .format('YYYY-MM-DD HH:mm:ss')
      // The fifth child's work is handed in by the teacher, which fills replace_name.
      const submission = book.handIn(
        homework,
        student,
        { work_data, content: i % 3 ? '' : '已经自己检查过一遍。' },
        i === 4 ? teacher : undefined,
        at,
      )
      // Children 1, 5, 9 are remarked here and 2, 6, 10 sent back below; those with a remainder of
      // 0 or 3 still wait for the teacher.
      if (i % 4 === 1)
        book.remark(teacher, {
          id: submission.id,
          status: 1,
          isin: i % 8 === 1 ? 1 : 2,
          level: (i % 5) + 1,
          comment: '书写认真，继续保持。',
        })
      if (i % 4 === 2)
        book.remark(teacher, {
          id: submission.id,
          status: 2,
          isin: 2,
          level: 6,
          comment: '第二题请再算一遍。',
        })
      // Child 6 was sent back just above, so the new work answers that request and moves the
      // submission on to revised. Before the remark it would only replace the entries.
      if (i % 8 === 6) {
        const revised = work_data.map((entry) => ({ ...entry, pic: [...entry.pic, `${picture(i % 3)}?new`] }))
        book.changeSubmission(submission.id, { work_data: revised, content: '已订正' })
      }
      if (i % 6 === 1) book.correct(submission, [picture(i % 4)])
      if (i % 6 === 0) submission.is_sign = 1
    })
  }
  fill(mine[1]!, group.length - 4)

  const readOnly = mine[2]!
  // Changes the stored item itself, as isReadOnly looks at the first item. Nothing is handed in
  // here, so the readers are entered in seenBy directly.
  Object.assign(readOnly.items[0]!, { submit_type: 4 })
  for (const student of group.slice(3, 15)) readOnly.seenBy.add(student)

  // The form is spread last, so a caller can replace the class, as the draft for two classes does.
  const add = (form: Params, minutes: number) =>
    book.add(
      teacher,
      {
        subject_id: idOf('语文'),
        class_data: [first.id],
        teacher_data: [teacher.id, staff.all[2]!.id],
        ...form,
      },
      ago(minutes),
    )
  const parts = [
    { name: '抄写生字，每个两遍', is_required: 1, submit_type: 3, submit_data: '1' },
    { name: '朗读课文，录一段视频', is_required: 2, submit_type: 2, submit_data: '2' },
  ]
  const itemized = add(
    {
      name: '第七课分项作业',
      content: '周末完成，请家长帮忙拍照。\n1.抄写生字，每个两遍\n2.朗读课文，录一段视频',
      subentry_type: 2,
      work_data: parts,
      view_state: 1,
      pic: [picture(1)],
      doc: [sheet],
    },
    180,
  )
  fill(itemized, 6)

  const [child, other] = [group[2]!, students.inClass(second.id)[1]!]
  // Status 2 lets a homework be saved without the checks for publishing. With work_data empty,
  // itemsOf builds the one item from submit_type and submit_data, here stored as '1,4'.
  const draft = { status: 2, work_data: [], submit_data: [1, 4] }
  add(
    {
      ...draft,
      name: '手工：纸盘风车',
      content: '和爸爸妈妈一起做一个纸盘风车。',
      submit_type: 3,
      is_end: 1,
      end_time: dayjs().add(5, 'day').format('YYYY-MM-DD 23:59:59'),
      pic: [picture(2), picture(3)],
    },
    600,
  )
  // Type 2 goes by student_data, so the two children are addressed and not the rest of their
  // classes.
  add(
    {
      ...draft,
      name: '阅读补充练习',
      content: '两位同学的个别练习。',
      submit_type: 2,
      type: 2,
      class_data: [first.id, second.id],
      student_data: [child.id, other.id],
    },
    900,
  )
}
