import dayjs from 'dayjs'

interface SchoolYear {
  id: number
  /** "2026-2027学年" */
  name: string
  /** The year in whose September it begins. */
  begins: number
  terms: Term[]
}

interface Term {
  id: number
  year_id: number
  name: string
  start: string
  end: string
}

/** A day of a term that has passed: 0 is its first, 1 its last or, in the present term, today. */
export function dayOf({ start, end }: Pick<Term, 'start' | 'end'>, part: number) {
  const last = dayjs().isBefore(end) ? dayjs().startOf('day') : dayjs(end)
  return dayjs(start).add(Math.round(last.diff(start, 'day') * part), 'day')
}

export const isWithin = ({ start, end }: Pick<Term, 'start' | 'end'>, time: string) =>
  time.slice(0, 10) >= start && time.slice(0, 10) <= end

/** Three school years, the present one first; a year begins in September, its second term in February. */
export function makeCalendar() {
  const today = dayjs()
  const firstYear = today.month() >= 8 ? today.year() : today.year() - 1
  const inSecondTerm = today.isBefore(`${firstYear + 1}-09-01`) && !today.isBefore(`${firstYear + 1}-02-01`)

  const years = [0, 1, 2].map((back): SchoolYear => {
    const begins = firstYear - back
    const id = 31 + 2 - back
    const terms: Term[] = [
      {
        id: id * 10 + 1,
        year_id: id,
        name: '第一学期',
        start: `${begins}-09-01`,
        end: `${begins + 1}-01-31`,
      },
      {
        id: id * 10 + 2,
        year_id: id,
        name: '第二学期',
        start: `${begins + 1}-02-01`,
        end: `${begins + 1}-08-31`,
      },
    ]
    // The present term stands first: screens take the first one as their default.
    return {
      id,
      begins,
      name: `${begins}-${begins + 1}学年`,
      terms: back === 0 && inSecondTerm ? terms.reverse() : terms,
    }
  })

  return {
    years,
    year: years[0],
    /** The terms so far, named with their years, the present one first. */
    terms: years
      .flatMap(({ name, terms }) => terms.map((term) => ({ ...term, name: name + term.name })))
      .filter(({ start }) => !today.isBefore(start))
      .sort((a, b) => b.start.localeCompare(a.start)),
    /** The Monday of the week that lies `weeks` from this one. */
    monday: (weeks = 0) =>
      dayjs()
        .subtract((dayjs().day() + 6) % 7, 'day')
        .add(weeks, 'week')
        .format('YYYY-MM-DD'),
  }
}
