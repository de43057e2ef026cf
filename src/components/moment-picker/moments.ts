export type MomentKind = 'year' | 'month' | 'day' | 'half-day' | 'hour' | 'minute'

/** How many wheels a kind has: year, month, day, then the half of the day or hour and minute. */
const counts = { year: 1, month: 2, day: 3, 'half-day': 4, hour: 4, minute: 5 }
const halves = ['上午', '下午']
const units = ['年', '月', '日', '时', '分']
const twoDigits = (number: number) => String(number).padStart(2, '0')

/** Where the wheels stand for a moment. */
export function positionsOf(date: Date, kind: MomentKind): number[] {
  const hour = date.getHours()
  return [
    date.getFullYear(),
    date.getMonth() + 1,
    date.getDate(),
    kind === 'half-day' ? Number(hour >= 12) : hour,
    date.getMinutes(),
  ].slice(0, counts[kind])
}

/** The moment that a text names, such as 2024-03, 2024-03-05 09:07 or 2024-03-05 下午. */
export function momentIn(text: string): Date | undefined {
  const [year, month = 1, day = 1, hour = text.includes('下午') ? 12 : 0, minute = 0] = (
    text.match(/\d+/g) ?? []
  ).map(Number)
  return year ? new Date(year, month - 1, day, hour, minute) : undefined
}

export function textOf([year, month, day, hour, minute = 0]: number[], kind: MomentKind): string {
  const date = [year, month, day]
    .filter((part) => part !== undefined)
    .map(twoDigits)
    .join('-')
  if (kind === 'half-day') return `${date} ${halves[hour!]}`
  return hour === undefined ? date : `${date} ${twoDigits(hour)}:${twoDigits(minute)}`
}

/**
 * What every wheel offers and where it stands, given the wheels before it: no day that the month does not have,
 * nothing before the earliest or after the latest moment. A latest moment at midnight means that whole day.
 */
export function wheelsAt(positions: number[], kind: MomentKind, min: Date, max: Date) {
  const wholeDay = max.getHours() + max.getMinutes() === 0
  const first = positionsOf(kind === 'hour' ? new Date(min.getTime() + 59 * 60_000) : min, kind)
  const last = positionsOf(
    wholeDay ? new Date(max.getFullYear(), max.getMonth(), max.getDate(), 23, 59) : max,
    kind,
  )
  const stand: number[] = []
  const wheels = positions.map((position, index) => {
    const isAt = (edge: number[]) => stand.every((part, before) => part === edge[before])
    const daysInMonth = new Date(stand[0]!, stand[1]!, 0).getDate()
    const end = [9999, 12, daysInMonth, kind === 'half-day' ? 1 : 23, 59][index]!
    const from = isAt(first) ? first[index]! : Number(index === 1 || index === 2)
    const to = Math.max(from, isAt(last) ? last[index]! : end)
    stand.push(Math.min(Math.max(position, from), to))
    return Array.from({ length: to - from + 1 }, (_, step) => ({
      value: from + step,
      text:
        kind === 'half-day' && index === 3
          ? halves[from + step]!
          : (index ? twoDigits(from + step) : from + step) + units[index]!,
    }))
  })
  return { wheels, stand }
}
