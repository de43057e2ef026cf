/*
 * Makes a history of contracts for each member of staff, registers a drawn page for every one, and
 * adds renewals. The lists are kept by person with the newest contract first, and `renew` depends
 * on that order to find where the next one starts.
 */
import dayjs from 'dayjs'
import type { LaborContract } from '../../src/common/request/endpoints/user.ts'
import { paper } from './flows/examples.ts'
import type { School } from './index.ts'
import type { Staff } from './staff.ts'

const kinds = { 1: '劳动合同', 2: '岗位协议', 3: '续签合同' }
type Contract = LaborContract & { labor_kind: keyof typeof kinds }

/** The labour contracts of staff, the newest first. */
export function makeContracts({ files, staff }: School) {
  const all = new Map<Staff, Contract[]>()
  let lastId = 7300

  function contract(person: Staff, labor_kind: keyof typeof kinds, start: dayjs.Dayjs, years = 1): Contract {
    // The last day is included: a year from 2025-03-01 ends on 2026-02-28.
    const end = start.add(years, 'year').subtract(1, 'day')
    const labor_type = kinds[labor_kind]
    // Also names the page files; the kind keeps two contracts that start in the same year apart.
    const labor_code = `HT${person.teacher_id}-${start.year()}-${labor_kind}`
    const page = (n: number, text: string) =>
      files.add(`contracts/${labor_code}-${n}.svg`, 'image/svg+xml', () => paper(labor_type, text))
    const first = page(1, `${person.name}，编号 ${labor_code}`)
    return {
      id: ++lastId,
      labor_kind,
      labor_name: `${start.year()}年${labor_type}`,
      labor_code,
      labor_type,
      labor_state: start.isAfter(dayjs()) ? '未开始' : end.isAfter(dayjs()) ? '履行中' : '已到期',
      start_time: start.format('YYYY-MM-DD'),
      end_time: end.format('YYYY-MM-DD'),
      labor_path: labor_kind === 1 ? [first, page(2, '附件：岗位职责')] : first,
    }
  }

  const yearsAgo = (years: number) => dayjs().startOf('month').subtract(years, 'year').subtract(3, 'month')
  for (const person of staff.all) {
    // One has been here for long, one has signed nothing yet.
    const renewals = person.phone === '13800000005' ? 12 : 1
    // In May 2026 with one renewal, that renewal starts on 2026-02-01, the 岗位协议 on 2025-02-01, and
    // the three years of the 劳动合同 run from 2023-02-01 to 2026-01-31, the day before the renewal.
    const signed = [
      ...Array.from({ length: renewals }, (_, years) => contract(person, 3, yearsAgo(years))),
      contract(person, 2, yearsAgo(renewals)),
      contract(person, 1, yearsAgo(renewals + 2), 3),
    ]
    all.set(person, person.phone === '13800000004' ? [] : signed)
  }

  return {
    // An empty `wanted` means all kinds.
    of: (person: Staff, wanted: string[] = []) =>
      (all.get(person) ?? []).filter(
        ({ labor_kind }) => !wanted.length || wanted.includes(String(labor_kind)),
      ),
    /** Another year, from the day after the last contract ends. */
    renew(person: Staff) {
      const signed = all.get(person) ?? []
      // Someone without a contract starts today at midnight, so the new one counts as running at
      // once.
      const start = signed[0] ? dayjs(signed[0].end_time).add(1, 'day') : dayjs().startOf('day')
      all.set(person, [contract(person, 3, start), ...signed])
    },
  }
}
