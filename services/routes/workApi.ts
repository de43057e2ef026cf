import { ok, paged, type Params, refuse, routes } from '../http.ts'
import { applicantOf } from '../school/workflow.ts'

/** The approval lists are filtered by a name, under its new or old parameter, and by the kind of application. */
function filtered<T extends { title: string; form_name: string; form_type_id: number }>(
  rows: T[],
  params: Params,
) {
  const name = String(params.teacher_name ?? params.keyword ?? '')
  const kind = Number(params.form_type_id) || 0
  return rows.filter((row) => row.title.includes(name) && (!kind || row.form_type_id === kind))
}

export default routes((school) => {
  const { workflow, registrations } = school
  return {
    'POST dev /work/teacherExam/start': ({ me, params }) => {
      const { in_id } = workflow.start(applicantOf(me), params)
      return ok({ in_id }, '提交成功')
    },
    'GET dev /work/process/index': ({ me, params }) =>
      ok(workflow.seenBy(workflow.byId(params.in_id), applicantOf(me).user_id, school.id)),
    'GET dev /work/teacherExam/info': ({ params }) => ok(workflow.formOf(params.log_id)),
    'GET dev /work/process/field': ({ params, origin }) =>
      ok(workflow.behind(params.log_id, params.name_code, (path) => `${origin}/files/${path}`)),
    'POST dev /work/process/example': ({ me, params }) => {
      if (![1, 2].includes(Number(params.state))) return refuse('请选择同意或驳回')
      const remarks = params.remarks ?? params.remark ?? ''
      workflow.decide(params.log_id, applicantOf(me).user_id, { ...params, state: params.state, remarks })
      return ok(null, Number(params.state) === 1 ? '审批成功' : '驳回成功')
    },
    'GET dev /work/process/my_list': ({ me, params }) =>
      paged(filtered(workflow.waitingFor(applicantOf(me).user_id), params), params),
    'GET dev /work/process/my_ok_list': ({ me, params }) =>
      paged(filtered(workflow.handledBy(applicantOf(me).user_id), params), params),
    'GET dev /work/process/my_send_list': ({ me, params }) =>
      paged(filtered(workflow.startedBy(applicantOf(me).user_id), params), params),
    'GET dev /work/log/copy_list': ({ me, params }) =>
      paged(filtered(workflow.copiedTo(applicantOf(me).user_id), params), params),
    'GET dev /work/oaFormSchoolType/list': () =>
      ok([...workflow.flows].map(([id, { name }]) => ({ id, name }))),

    'GET dev /work/teacherExam/detail': ({ me, params }) =>
      ok(registrations.find(params.id, applicantOf(me))),
    'GET dev /work/teacherExam/leave_info': ({ params }) => {
      const { flow_type, form } = workflow.byId(params.id)
      return flow_type === 3 ? ok({ ...form, post_name: form.post_id_name }) : refuse('未找到离职申请')
    },
    'GET sso-teacher /teacher/teacherInfo/file_list_by_post': ({ me, params }) =>
      ok(registrations.certificates(applicantOf(me), params.post_type, params.in_id)),
  }
})
