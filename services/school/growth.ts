/*
 * Works out what the growth pages show about one person from records kept elsewhere in the school,
 * and stores nothing itself. Honours, checks and work reports are first filtered for the person,
 * then grouped into terms, months, classes or kinds of work and summed. The summaries carry the
 * ids with which the detail methods find the rows behind a figure, using the same filters. Nothing
 * is cached, so an answer follows the records as they stand at the call.
 */
import dayjs from 'dayjs'
import type {
  AssessedItem,
  AssessedPeriod,
  CheckFigures,
  CheckRecord,
  CheckTerm,
  HonourMonth,
  HonourTerm,
  WorkloadRecord,
  WorkloadTile,
} from '../../src/common/request/endpoints/growthRecords.ts'
import { list, type Params, same } from '../http.ts'
import { checkKinds } from './dailyChecks.ts'
import { dictionary } from './dictionaries.ts'
import type { School } from './index.ts'
import type { Staff } from './staff.ts'

const sum = (numbers: number[]) => numbers.reduce((total, number) => total + number, 0)

/** Rows by what they share, in the order in which that first appears. */
function grouped<T, K>(rows: T[], shared: (row: T) => K): [K, T[]][] {
  // A Map keeps the order of first insertion and compares objects by identity, so a class or a
  // kind of work can be the key, and undefined forms a group too. Keys 3, 1, 3 give the group 3
  // with two rows, then 1 with one.
  const groups = new Map<K, T[]>()
  for (const row of rows) groups.set(shared(row), [...(groups.get(shared(row)) ?? []), row])
  return [...groups]
}

/** Honours by month, the latest first; a page ends with the month of its tenth one. */
function honourPages(honours: Params[]) {
  const pages: HonourMonth[][] = []
  // Sorting works in place, hence the copy. Honours without a time count as empty text and come
  // last.
  const latestFirst = [...honours].sort((a, b) => String(b.time ?? '').localeCompare(a.time ?? ''))
  const monthOf = ({ time }: Params) => (time ? dayjs(time).format('YYYY年M月') : '日期未填')
  for (const [name, inMonth] of grouped(latestFirst, monthOf)) {
    const last = pages.at(-1)
    // The test runs before a month is added, so a month is never split. Months with 4, 7 and 2
    // honours give a first page of 11 and a second page of 2.
    if (!last || sum(last.map(({ honor }) => honor.length)) >= 10) pages.push([])
    const honor = inMonth.map(({ name, get_unit, img_url }) => ({
      content: `${name}（${get_unit}）`,
      image: list(img_url),
    }))
    pages.at(-1)!.push({ name, honor })
  }
  return pages
}

/** What the school has gathered about somebody over the years. Every total counts the records behind it. */
export function makeGrowth({ calendar, dailyChecks, materialScores, records, workReports }: School) {
  const honoursOf = (person: Staff) => records.of(person, 'teacherCert').map(({ fields }) => fields)

  // The kind may arrive as text, because checks takes it from the keys of checkKinds, so ids are
  // compared through same and only the person by identity.
  const checksOf = (person: Staff, term: unknown, kind: unknown) =>
    dailyChecks.all.filter(
      ({ staff, term_id, type_id }) => staff === person && same(term_id, term) && same(type_id, kind),
    )
  const results = dictionary('is_examine')

  // Both year_term and charge_id may name several ids. Without a charge_id every kind of work
  // counts.
  const reportsOf = (person: Staff, { year_term, charge_id }: Params) =>
    workReports.all.filter(
      ({ staff, term_id, kind }) =>
        staff === person &&
        list(year_term).includes(String(term_id)) &&
        (!charge_id || list(charge_id).includes(String(kind.id))),
    )
  const hours = (reports: { man_hour: number }[]) => sum(reports.map(({ man_hour }) => man_hour))

  return {
    // Terms with the highest id come first. Only the first page of months is included; moreHonours
    // hands out the others.
    honours: (person: Staff): HonourTerm[] =>
      grouped(honoursOf(person), ({ year_term_id }) => Number(year_term_id))
        .sort(([a], [b]) => b - a)
        .map(([year_term_id, honours]) => {
          // Any record of the group could tell the names of the year and term; the first is
          // certain to exist, since grouped makes no empty groups.
          const [{ year_id, year_name, year_term_name }] = honours as [Params]
          const pages = honourPages(honours)
          return {
            title: year_name + year_term_name,
            year_id,
            year_term_id,
            pageInfo: { total: honours.length, currentPage: 1, totalPage: pages.length },
            month: pages[0]!,
          }
        }),
    // Cuts the pages with the same honourPages as the summary, so page 2 goes on where the summary
    // stopped. Pages count from 1, and one beyond the end gives an empty list beside the correct
    // totals.
    moreHonours(person: Staff, { year_term_id, page }: Params) {
      const honours = honoursOf(person).filter((one) => same(one.year_term_id, year_term_id))
      const pages = honourPages(honours)
      return {
        items: pages[Number(page) - 1] ?? [],
        pageInfo: { total: honours.length, currentPage: Number(page), totalPage: pages.length },
      }
    },

    // Periods in which the person has no score are dropped before the years are formed, so no year
    // appears empty. An item names itself as parent only if it has children, which assessedItems
    // can then list.
    assessments: (person: Staff): { title: string; data: AssessedPeriod[] }[] =>
      grouped(
        materialScores.scored.filter((period) => materialScores.scoresOf(person, period).length),
        ({ year }) => year,
      ).map(([title, inYear]) => ({
        title,
        data: inYear.map((period) => ({
          id: period.id,
          score_id: materialScores.sheetId(person, period),
          title: period.name,
          totalPoints: materialScores.markOf(person, period),
          assess: materialScores.items.map((item) => ({
            type: item.name,
            score: item.score,
            mark: materialScores.markOf(person, period, item),
            charge_id: item.id,
            parent: item.children.length ? item.id : null,
          })),
        })),
      })),
    assessedItems(person: Staff, { charge_id, secondly_id, score_id }: Params): AssessedItem[] {
      const period = materialScores.periodOf(secondly_id)
      // The sheet id is worked out again for this person and period. If the one sent differs, the
      // answer is an empty list and not a refusal, as it is for an unknown item.
      if (!period || !same(materialScores.sheetId(person, period), score_id)) return []
      return (materialScores.itemOf(charge_id)?.children ?? []).map((item) => ({
        type: item.name,
        score: item.score,
        mark: materialScores.markOf(person, period, item),
        path_file: materialScores.scoresOf(person, period, item).flatMap(({ path_file }) => path_file),
      }))
    },

    // Terms are filtered only after they are filled in: a term with a single check stays and still
    // lists every kind, the others with empty content. Checks without a class form a group of
    // their own, with no class id or name.
    checks: (person: Staff): CheckTerm[] =>
      calendar.terms
        .map(({ id, name, year_id }) => ({
          title: name,
          year_id,
          year_term_id: id,
          assess: Object.entries(checkKinds).map(([type_id, title]) => ({
            title,
            type_id: Number(type_id),
            content: grouped(checksOf(person, id, type_id), (check) => check.class).map(
              ([checked, checks]): CheckFigures => ({
                class_id: checked?.id,
                class_name: checked?.name,
                data: {
                  num: checks.length,
                  mark: sum(checks.map(({ mark }) => mark)),
                  check_type: results.map(({ key, title: name }) => ({
                    name,
                    value: checks.filter(({ check_type }) => check_type === key).length,
                  })),
                },
              }),
            ),
          })),
        }))
        .filter(({ assess }) => assess.some(({ content }) => content.length)),
    // Each check_type has to be in the is_examine dictionary, since its title is read without a
    // fallback. Leaving out class_id gives all classes and the checks without one.
    checkRecords: (person: Staff, { year_term_id, type_id, class_id }: Params): CheckRecord[] =>
      checksOf(person, year_term_id, type_id)
        .filter((check) => !class_id || same(check.class?.id, class_id))
        .map((check) => ({
          class_name: check.class?.name,
          check_type: results.find(({ key }) => key === check.check_type)!.title,
          teacher_user_name: check.inspector.name,
          mark: check.mark,
          explain: check.explain,
          img: check.img?.map((img_puth) => ({ img_puth })),
        })),

    // The summed hours go out as type, while charge_id is what tells the kinds apart and can be
    // sent back to narrow the reports.
    workload: (person: Staff, question: Params): WorkloadTile[] =>
      grouped(reportsOf(person, question), ({ kind }) => kind).map(([{ id, name }, reports]) => ({
        type: hours(reports),
        title: name,
        charge_id: id,
      })),
    /** The hours of each kind of work, month by month. */
    workloadChart(person: Staff, question: Params) {
      const reports = reportsOf(person, question)
      const monthOf = ({ created_at }: { created_at: string }) => created_at.slice(0, 7)
      // Only months with at least one report appear, so the axis may skip some.
      const categories = [...new Set(reports.map(monthOf))].sort()
      // Each series has one value per category, which keeps the points aligned. A kind with
      // reports of 2 and 3 hours in the first month and none in the second gives 5 and 0, as an
      // empty sum is 0.
      const series = grouped(reports, ({ kind }) => kind.name).map(([name, ofKind]) => ({
        name,
        data: categories.map((month) => hours(ofKind.filter((report) => monthOf(report) === month))),
      }))
      return { categories, series }
    },
    workloadRecords: (person: Staff, question: Params): WorkloadRecord[] =>
      reportsOf(person, question).map((report) => ({
        auth_user: report.approver?.name ?? null,
        content: report.content,
        auth_state: report.state,
        man_hour: report.man_hour,
        created_at: report.created_at,
        remark: report.remark,
        auth_msg: report.answer,
      })),
  }
}
