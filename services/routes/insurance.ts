/*
 * Shows a class teacher how the children are insured and how their claims stand, and takes in
 * claims, corrections to them and policies bought elsewhere. The rules and the records are kept by
 * `insurance`; the code here finds the student or the claim, calls it and shapes the answer. Three
 * groups of routes share the helpers: those for the class, those for claims by signed-in users,
 * and those wrapped in `open`, which families use. On the open path a name and card number are
 * exchanged for the student's id, with which the claim is then filed.
 */
import { type Handler, ok, open, paged, type Params, refuse, routes, same } from '../http.ts'

/**
 * Indexed by `audit_state`, so the order matters. A claim with `is_submit` 2 is shown as waiting
 * to be submitted instead, whatever its audit state.
 */
const states = ['未审核', '待审核', '审核通过', '审核拒绝']

/** The insurance of a class and its claims, for the class teacher; families claim without an account. */
export default routes(({ classes, insurance, students }) => {
  // The default name is empty text, which every name includes, so leaving it out gives the claims
  // of the whole class.
  const claimsOf = ({ class_id, name = '' }: Params) =>
    insurance
      .claims()
      .filter(({ student }) => same(student.class.id, class_id) && student.name.includes(name))

  /** A student as the roster shows them; `kind` is what the roster can be filtered by. */
  function insured(student: (typeof students.all)[number]) {
    const policies = insurance.covering(student)
    // A policy with an `insurance` behind it wins over one without, wherever it stands in the
    // list; failing that, the first one is shown.
    const policy = policies.find((one) => one.insurance) ?? policies[0]
    // 1 is insured through the school, 2 not insured, 3 insured elsewhere. A child with an outside
    // policy and a school policy therefore counts as 1. The names below are read at `kind - 1`, so
    // both must change together.
    const kind = !policy ? 2 : policy.insurance ? 1 : 3
    return {
      kind,
      id: student.id,
      name: student.name,
      sex: student.sex === 1 ? '男' : '女',
      state: kind === 3 ? 1 : 0,
      state_name: ['本校投保', '未投保', '外部投保'][kind - 1],
      is_other: policy ? 2 : 3,
      is_other_name: policy ? '已投保' : '未投保',
      insurance_start_at: policy?.start ?? '',
      insurance_end_at: policy?.end ?? '',
      picture: policy?.picture ?? [],
    }
  }
  // Rows still carry `kind`, which `class_student` filters by and then strips before sending.
  const roster = ({ class_id }: Params) => students.inClass(class_id).map(insured)

  // Used by a signed-in route and an open one. A card number that matches nobody gives an empty
  // list, not an error.
  const insurances: Handler = ({ params }) => {
    const student = students.all.find(({ id_card_number }) => id_card_number === params.id_card_number)
    return ok(
      (student ? insurance.of(student) : []).map(({ id, name, insurer }) => ({
        insurance_id: id,
        insurance_name: name,
        insurance_company_id: insurer.id,
      })),
    )
  }
  // An unknown insurer likewise gives an empty list.
  const types: Handler = ({ params }) =>
    ok(insurance.insurers.find(({ id }) => same(id, params.insurance_company_id))?.types ?? [])

  return {
    'GET sso-student /student/studentClass/teacher_class': ({ me }) =>
      ok(classes.all.filter(({ teacher }) => teacher === me.staff).map(({ id, name }) => ({ id, name }))),
    'GET sso-student /student/studentClass/class_student': ({ params }) =>
      ok(
        roster(params)
          .filter(
            ({ kind, name }) => (!params.type || same(kind, params.type)) && name.includes(params.name ?? ''),
          )
          .map(({ kind: _, ...row }) => row),
      ),
    'GET sso-student /student/studentClass/class_other_num': ({ params }) => {
      const all = roster(params)
      // The three kinds exclude each other and cover every child, so the numbers add up to `num`:
      // 30 children could be 22, 5 and 3.
      const count = (wanted: number) => all.filter(({ kind }) => kind === wanted).length
      return ok({
        num: all.length,
        other_no_num: count(2),
        other_num: count(1),
        other_external_num: count(3),
      })
    },
    'POST sso-student /student/studentClass/other_submit': ({ params }) => {
      insurance.addOutside(students.find(params.student_id), params)
      return ok(null, '提交成功')
    },
    'GET sso-student /student/studentClass/student_other_insurance': insurances,

    'GET sso-student /student/studentClass/claim_index': ({ params }) =>
      paged(
        claimsOf(params).filter(
          ({ is_submit, audit_state }) =>
            (!params.is_submit || same(is_submit, params.is_submit)) &&
            (!params.audit_state || same(audit_state, params.audit_state)),
        ),
        params,
        ({ student, type, ...claim }) => ({
          id: claim.id,
          student: {
            student_name: student.name,
            student_id_card: student.id_card_number,
            student_id_card_new: student.id_card_number.replace(/^(.{6}).*(.{4})$/, '$1********$2'),
          },
          type: { name: type.name },
          content: claim.content,
          is_submit: claim.is_submit,
          audit_state: claim.audit_state,
          audit_state_name: claim.is_submit === 2 ? '待提交' : states[claim.audit_state],
          audit_state_msg: claim.audit_state_msg,
          audit_state_at: claim.audit_state_at,
          created_at: claim.created_at,
          updated_at: claim.updated_at,
        }),
      ),
    'GET sso-student /student/studentClass/claim_num': ({ params: { class_id } }) => {
      // Passes on the class alone, so a name in the request does not narrow these numbers as it
      // does the list.
      const all = claimsOf({ class_id })
      const count = (wanted: number) => all.filter(({ audit_state }) => audit_state === wanted).length
      // `submit_num` goes by `is_submit`, the others by audit state, so a claim may enter into
      // both. Claims in audit state 0 have no number of their own here.
      return ok({
        submit_num: all.filter(({ is_submit }) => is_submit === 2).length,
        state_num: count(1),
        success_state_num: count(2),
        error_state_num: count(3),
      })
    },
    'GET sso-student /student/studentClass/claim_student_list': ({ params }) =>
      ok(
        students.inClass(params.class_id).map((student) => ({
          id: student.id,
          student_name: student.name,
          student_id_card: student.id_card_number,
          insurance_company_id: insurance.of(student)[0]?.insurer.id ?? 0,
        })),
      ),

    'GET sso-insure /insurance/claimInsuranceType/list': types,
    'POST sso-insure /insurance/studentClaim/save': ({ params }) => {
      // Finds the child by card number, whereas the open route files by student id.
      insurance.file(
        students.all.find(({ id_card_number }) => id_card_number === params.student_id_card),
        params,
      )
      return ok(null, '提交成功')
    },
    'GET sso-insure /insurance/studentClaim/read/': ({ params }) => {
      // The claim's `insurance` has to be renamed: a constant of that name would shadow the
      // service, and the call on the right would reach it before it has a value.
      const { student, insurance: one, type, files, ...claim } = insurance.find(params.id)
      const file_list: Record<number, { img: string[] }> = {}
      // Gathers the pictures by the kind of file: 3 with a, 3 with b and 5 with c become two
      // entries, the first holding a and b. A claim without files answers with an empty list
      // instead of an empty object.
      for (const { file_id, img } of files) (file_list[file_id] ??= { img: [] }).img.push(img)
      return ok({
        id: claim.id,
        student_id_card: student.id_card_number,
        insurance_id: one.id,
        insurance_company_id: one.insurer.id,
        type_id: type.id,
        content: claim.content,
        danger_at: claim.danger_at,
        remark: claim.remark,
        audit_state_msg: claim.audit_state_msg,
        file_list: files.length ? file_list : [],
      })
    },
    'POST sso-insure /insurance/studentClaim/update_move': ({ params }) => {
      insurance.change(params)
      return ok(null, '提交成功')
    },
    // It tells in `data` what came of it, also when nothing did.
    'DELETE sso-insure /insurance/studentClaim/delete': ({ params }) => {
      // `remove` reports by its result whether the claim went, and the refusal is spread so that
      // `data` can be added to it.
      if (insurance.remove(params.ids)) return ok('删除成功')
      return { ...refuse('删除失败'), data: '该理赔已提交，不能删除' }
    },

    'GET sso-insure /insurance/studentClaimMove/student_fond': open(({ params }) => {
      // Name and card number must lead to a student together. The id in the answer is what the
      // open save route expects as `student_id`.
      const student = students.byCard(params.student_name, params.student_id_card)
      if (!student) return refuse('未找到该学生，请核对姓名和身份证号')
      return ok({ id: student.id, student_id_card: student.id_card_number })
    }),
    'GET sso-insure /insurance/studentClaimMove/student_other_insurance': open(insurances),
    'GET sso-insure /insurance/studentClaimMove/list': open(types),
    'POST sso-insure /insurance/studentClaimMove/save': open(({ params }) => {
      insurance.file(students.find(params.student_id), params)
      return ok(null, '提交成功')
    }),
  }
})
