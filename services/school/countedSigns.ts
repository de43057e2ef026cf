import dayjs from 'dayjs'
import type { SignCounts } from '../../src/common/request/endpoints/signOutApi.ts'
import { type Params, Refusal, same } from '../http.ts'
import type { Department } from './departments.ts'
import type { School } from './index.ts'
import type { Staff } from './staff.ts'

/** A sign-in (1) or sign-out (2). Each day asks everybody for one of both. */
interface Sign {
  staff: Staff
  /** the day it counts for: a sign-out may come after midnight */
  date: string
  type: 1 | 2
  time: string
  place: string
}

const usual = {
  in_time_start: '07:00:00',
  in_time_end: '09:00:00',
  out_time_start: '17:00:00',
  out_time_end: '18:30:00',
}
const atAnyTime = { in_time_start: null, in_time_end: null, out_time_start: null, out_time_end: null }
/** Who signs at any time, or not at all. */
const special: Record<string, SignCounts['config']> = { '13800000005': atAnyTime, '13800000002': null }

/** More than a term. */
const DAYS = 220

export function makeCountedSigns({ staff, calendar, departments }: School) {
  const configOf = ({ phone }: Staff) => (phone in special ? special[phone] : usual)
  const people = staff.all.filter(configOf)

  const past = Array.from({ length: DAYS }, (_, i) =>
    dayjs()
      .subtract(DAYS - i, 'day')
      .format('YYYY-MM-DD'),
  )
  const all = past.flatMap((date, day) =>
    people.flatMap((person, n): Sign[] => {
      const minute = String((day * 7 + n * 11) % 60).padStart(2, '0')
      const sign = { staff: person, date, place: '浙江省杭州市西湖区湖滨路20号' }
      // Now and then somebody forgets one of them.
      return [
        ...((day + n) % 17 ? [{ ...sign, type: 1, time: `${date} 07:${minute}:12` } as const] : []),
        ...((day + n) % 9 ? [{ ...sign, type: 2, time: `${date} 17:${minute}:48` } as const] : []),
      ]
    }),
  )

  const on = (person: Staff, date: unknown) =>
    all.filter((sign) => sign.staff === person && same(sign.date, date))

  /** A department counts with those below it. */
  function isWithin(at: Department | undefined, department: unknown): boolean {
    return !!at && (same(at.id, department) || isWithin(departments.parentOf(at), department))
  }

  /** The first day of a range, by its key in the dictionary. */
  function beginOf(range: unknown) {
    const today = dayjs()
    const begins: Record<string, string> = {
      1: today.format('YYYY-MM-DD'),
      2: calendar.monday(),
      3: today.format('YYYY-MM-01'),
      5: calendar.years[0]!.terms[0]!.start,
    }
    return begins[String(range)] ?? past[0]!
  }

  return {
    counts(person: Staff, date: unknown): SignCounts {
      const config = configOf(person)
      if (!config) throw new Refusal('未找到配置信息')
      const made = (type: number) => on(person, date).filter((sign) => sign.type === type).length
      return {
        sign_in_num: 1 - made(1),
        sign_out_num: 1 - made(2),
        tis_in_num: made(1),
        tis_out_num: made(2),
        config,
      }
    },
    save(person: Staff, { type, date, place, sign_in_time, sign_out_time }: Params) {
      if (on(person, date).some((sign) => same(sign.type, type))) throw new Refusal('请勿重复打卡')
      all.push({ staff: person, date, place, type, time: sign_in_time ?? sign_out_time })
    },
    /** The newest first; without a day, kind or range those of all. */
    of: (person: Staff | undefined, { date, type, range }: Params) =>
      all
        .filter((sign) => sign.staff === person && (!date || same(sign.date, date)))
        .filter((sign) => (!type || same(sign.type, type)) && sign.date >= beginOf(range))
        .reverse(),
    /** How often everybody was due in a range up to today, and came. */
    figures({ range, department, name = '' }: Params) {
      const begin = beginOf(range)
      const due = dayjs().diff(begin, 'day') + 1
      const made = new Map<string, number>()
      for (const { staff, type, date } of all) {
        const key = `${staff.id} ${type}`
        if (date >= begin) made.set(key, (made.get(key) ?? 0) + 1)
      }
      return people
        .filter((person) => person.name.includes(name))
        .filter((person) => !department || isWithin(person.department, department))
        .map((person) => ({
          person,
          due,
          in: made.get(`${person.id} 1`) ?? 0,
          out: made.get(`${person.id} 2`) ?? 0,
        }))
    },
  }
}
