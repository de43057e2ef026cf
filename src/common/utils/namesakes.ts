import type { Id } from '@/common/types'
import { withId } from './same'

/**
 * What tells people of one name apart, the surest first. Identity numbers stay out of lists; only the insurance, which
 * knows its students by them, sends `student_id_card`.
 */
const usual = ['student_number', 'student_id_card', 'class_name', 'department_name']

const textOf = (row: object, field = '') => String((row as Record<string, unknown>)[field] ?? '')

/** The names that several rows of a list share, each with the mark that tells these rows apart where there is one. */
export function sharedNames(rows: readonly object[], field = 'name', marks = usual) {
  const byName = new Map<string, object[]>()
  for (const row of rows) {
    const name = textOf(row, field)
    const alike = byName.get(name)
    if (alike) alike.push(row)
    else if (name) byName.set(name, [row])
  }
  const shared = new Map<string, string | undefined>()
  for (const [name, alike] of byName) {
    if (alike.length < 2) continue
    const differ = (mark: string) => new Set(alike.map((row) => textOf(row, mark))).size
    const apart =
      marks.find((mark) => differ(mark) === alike.length) ?? marks.find((mark) => differ(mark) > 1)
    shared.set(name, apart)
  }
  return shared
}

/**
 * What the rows of a list are called where somebody chooses from them: those that share their name also say what tells
 * them apart, "林小米（20260001）". What is filed is the name alone. Whoever was `called` so where they were found keeps
 * that among others.
 *
 *     const called = namesIn(students)
 *     called(student)
 */
export function namesIn(rows: readonly object[], field = 'name', marks?: string[]) {
  const shared = sharedNames(rows, field, marks)
  return (row: object) => {
    const name = textOf(row, field)
    const mark = textOf(row, shared.get(name))
    return mark ? `${name}（${mark}）` : textOf(row, 'called') || name
  }
}

/** The same for the one who is chosen: `about('您确定要提交吗?', nameIn(students, form.student_id))`. */
export function nameIn(rows: readonly { id: Id }[] | null | undefined, id: Id | null | undefined) {
  const row = withId(rows, id)
  return row && namesIn(rows!)(row)
}
