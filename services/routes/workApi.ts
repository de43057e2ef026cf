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
  const { workflow } = school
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

    'GET dev /work/teacherExam/detail': ({ params }) => {
      const filed = workflow.instances.find(({ form }) => Number(form.id) === Number(params.id))
      return filed ? ok({ ...filed.form, in_id: filed.in_id }) : refuse('未找到申请人信息')
    },
    'GET sso-teacher /teacher/teacherInfo/file_list_by_post': () =>
      ok([
        { type_name: '教师资格证', path_img: ['school/certificate.svg'] },
        { type_name: '学历证书', path_img: ['school/certificate.svg', 'school/contract.svg'] },
        { type_name: '普通话等级证书', path_img: [] },
      ]),
  }
})
