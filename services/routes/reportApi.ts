/*
 * Takes in monthly work reports and reads them back from two sources: work filed through the
 * workflow, as subjects of kind 4, and the reports kept by monthlyReports. The list merges both,
 * while the detail looks among the filed work first. Saving, defaults and the statistics are
 * passed on to monthlyReports.
 */
import { ok, paged, refuse, routes, same } from '../http.ts'
import type { FiledWork } from '../school/flows/workload.ts'

/**
 * row looks its label up here by the state of the filed work, so a new state needs an entry.
 */
const states = { running: '审批中', agreed: '已通过', rejected: '已驳回' }

export default routes(({ monthlyReports, workflow }) => {
  const filed = () => workflow.ofKind(4).map(({ subject }) => subject as FiledWork)
  const filedById = (id: unknown) => filed().find((work) => same(work.id, id))

  /** Work filed for approval, as it stands among the monthly reports. */
  const row = ({ id, staff: { name, phone }, form, state, updated_at }: FiledWork) => ({
    id,
    report_type: form.report_type,
    teacher: { name, phone },
    work_time: form.work_time ?? updated_at.slice(0, 7),
    audit_state_name: states[state],
    updated_at,
    state: 2,
  })
  // The fields of each work's kind are laid flat beside its man_hour. For remarks, a remark_data
  // list wins, then a plain remark becomes a list of one, and otherwise the list is empty.
  const report = (work: FiledWork) => {
    const { form, works, staff } = work
    const { year_name, year_term_name, remark, remark_data } = form
    return {
      ...row(work),
      teacher_id: staff.teacher_id,
      teacher_name: staff.name,
      year_name,
      year_term_name,
      chargeList: works.map(({ report: { kind, man_hour } }) => ({ ...kind, man_hour })),
      remark_data: remark_data ?? (remark ? [{ name: remark }] : []),
    }
  }

  return {
    'GET dev /api/teacherWorkData/get_work_data': () => ok(monthlyReports.months),
    'POST dev /api/teacherWorkData/charge_default': ({ params }) =>
      ok(monthlyReports.defaults(params.work_time, params.charge_ids)),
    'POST dev /api/teacherWorkData/save': ({ me, params }) => {
      monthlyReports.save(me.staff, params)
      return ok()
    },
    'PUT dev /api/teacherWorkData/update': ({ me, params }) => {
      monthlyReports.update(me.staff, params)
      return ok()
    },
    'GET dev /api/teacherWorkData/index': ({ me, params }) => {
      const own = filed().filter(({ staff }) => staff === me.staff)
      // The spread builds a new array, so the sort below leaves both sources in their order.
      // updated_at is compared as text, newest first, which needs year-first, zero-padded times
      // from both.
      const rows = [...own.map(row), ...monthlyReports.listOf(me.staff)]
      return paged(
        rows.sort((a, b) => b.updated_at.localeCompare(a.updated_at)),
        params,
      )
    },
    'GET dev /api/teacherWorkData/audit_read': ({ me, params: { id, work_time } }) => {
      // Without an id the question is about the caller's own month, given in work_time.
      if (!id) return ok(monthlyReports.monthOf(me.staff, work_time))
      const work = filedById(id)
      const found = work ? report(work) : monthlyReports.read(id)
      return found ? ok(found) : refuse('未找到该工作量上报')
    },
    'GET dev /api/teacherWorkData/read': ({ params }) => {
      const work = filedById(params.id)
      if (!work) return refuse('未找到该工作量记录')
      const { form, works } = work
      // man_hour, units and img run parallel: index 0 in each belongs to the first work. They come
      // after the spread, so they replace fields of the same name in form.
      return ok({
        ...form,
        charge_name: works.map(({ report }) => report.kind.name).join(','),
        man_hour: works.map(({ report }) => report.man_hour),
        units: works.map(({ report }) => report.kind.unit),
        img: works.map(({ img }) => img),
      })
    },

    'GET sso-teacher /teacher/teacherWorkData/statistics_index': ({ params }) =>
      paged(monthlyReports.costsOf(params), params),
    'GET sso-teacher /teacher/teacherWorkData/dept_post_type': ({ params }) =>
      ok(monthlyReports.postTypesOf(params.dept_id)),
    'GET sso-teacher /teacher/teacherWorkData/month_picture': ({ params }) =>
      ok(monthlyReports.totals(params)),
    'GET sso-teacher /teacher/teacherWorkData/month_picture_data': ({ params }) =>
      ok(monthlyReports.charts(params)),
    'GET sso-teacher /teacher/teacherWorkData/index_move_info': ({ params }) =>
      paged(monthlyReports.entries(params), params),
  }
})
