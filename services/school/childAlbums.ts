/*
 * Keeps one list of album entries for all children, with two ways in: collecting a medium of a
 * post by its id, or adding picture paths under a chosen date. Both copy the url into the entry,
 * so reading an album by month needs no post. The examples read students and posts straight away,
 * so `students` and `classPosts` must be filled before this is made.
 */
import dayjs from 'dayjs'
import { list, Refusal, same } from '../http.ts'
import type { PostMedium } from './classPosts.ts'
import type { School } from './index.ts'
import type { Student } from './students.ts'

interface AlbumEntry {
  /** that of the medium for a collected one */
  id: number
  student: Student
  url: string
  /** YYYY-MM-DD */
  day: string
}

/** What each child keeps of the class posts; it stays when a post goes. */
export function makeChildAlbums({ classes, classPosts, students }: School) {
  const all: AlbumEntry[] = []
  let lastId = 880000
  const entryOf = (student: Student, id: unknown) =>
    all.find((entry) => entry.student === student && same(entry.id, id))

  function add(student: Student, paths: string[], date: string) {
    // "2024-3-5" as well as "2024-03-05"
    const [year, month, day] = date.split('-').map(Number)
    // Date rolls an impossible day over instead of failing: "2024-2-31" becomes 2 March, and 2
    // differs from 31. Missing parts give NaN, which equals nothing, so they are refused too,
    // before any path is stored.
    const read = dayjs(new Date(year!, month! - 1, day))
    if (read.date() !== day || read.month() + 1 !== month) throw new Refusal('请选择时间')
    for (const url of paths) all.push({ id: ++lastId, student, url, day: read.format('YYYY-MM-DD') })
  }

  // The same picture lies in two months: it was taken over twice.
  const [first] = classes.all
  const [, , child] = students.inClass(first.id)
  const [one, two, three] = classPosts.pictures(classPosts.inClass(first.id)).map(({ img }) => img)
  add(child, [one, two], dayjs().subtract(2, 'month').format('YYYY-MM-DD'))
  add(child, [one, three], dayjs().subtract(1, 'month').format('YYYY-MM-DD'))

  return {
    // Takes the student first and returns the test that class posts expect as `isKept`. It matches
    // by medium id, which entries added by date do not carry.
    holds: (student: Student) => (medium: PostMedium) => !!entryOf(student, medium.id),
    collect(student: Student, id: unknown) {
      const medium = classPosts.medium(id)
      const isOfClass = medium && classPosts.find(medium.class_data_id)?.class === student.class
      if (!isOfClass) throw new Refusal('照片不存在')
      if (!entryOf(student, id))
        all.push({ id: medium.id, student, url: medium.img, day: dayjs().format('YYYY-MM-DD') })
    },
    add(student: Student, paths: unknown, date: unknown) {
      const wanted = list(paths)
      const offered = classPosts.pictures(classPosts.inClass(student.class.id)).map(({ img }) => img)
      if (!wanted.length || wanted.some((path) => !offered.includes(path)))
        throw new Refusal('请选择班级相册中的照片')
      add(student, wanted, String(date ?? ''))
    },
    remove(student: Student, id: unknown) {
      // Two children can hold the same medium id, so the look-up needs the student as well.
      const entry = entryOf(student, id)
      if (!entry) throw new Refusal('照片不存在')
      all.splice(all.indexOf(entry), 1)
    },
    /** By month, the latest first. */
    months(student: Student) {
      const own = all.filter((entry) => entry.student === student)
      return [...new Set(own.map(({ day }) => day.slice(0, 7)))]
        .sort()
        .reverse()
        .map((month) => ({
          created_ats: dayjs(`${month}-01`).format('YYYY年M月'),
          year_m: month,
          class_img: own.filter(({ day }) => day.startsWith(month)).map(({ id, url }) => ({ id, url })),
        }))
    },
  }
}
