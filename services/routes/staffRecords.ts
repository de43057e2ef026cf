/*
 * Builds the same four calls (list, read, save, update) for each kind in `recordKinds` and adds
 * lists of choices from the dictionaries. The kind is part of the path, so a new key in
 * `recordKinds` gets its routes without a change here. Records are read and written for
 * `me.staff`, and `row` shapes what goes out.
 */
import type { StaffRecord } from '../../src/common/request/endpoints/staffRecords.ts'
import { type Call, ok, paged, routes } from '../http.ts'
import { dictionary } from '../school/dictionaries.ts'
import { type Kept, type RecordKind, recordKinds } from '../school/records.ts'

export default routes(({ records }) => {
  // The fields of `named` are spread first, so the ones below win where a key occurs in both.
  const row = (record: Kept): StaffRecord => ({
    ...records.named(record),
    id: record.id,
    school_id: record.school_id,
    in_id: record.in_id,
    is_workflow_status: record.status,
    is_workflow_form: record.hasForm ? 1 : 2,
    is_workflow_type: recordKinds[record.kind],
  })

  const callsOf = (kind: RecordKind) => ({
    [`GET dev /api/${kind}/index`]: ({ me, params }: Call) => paged(records.of(me.staff, kind), params, row),
    [`GET dev /api/${kind}/read`]: ({ me, params }: Call) => ok(row(records.find(me.staff, kind, params.id))),
    [`POST dev /api/${kind}/save`]: ({ me, params }: Call) => {
      records.add(me.staff, kind, params)
      return ok(null, '提交成功')
    },
    [`PUT dev /api/${kind}/update`]: ({ me, params }: Call) => {
      records.update(me.staff, kind, params)
      return ok(null, '修改成功')
    },
  })
  // `Object.keys` is typed as plain strings, hence the cast.
  const kinds = Object.keys(recordKinds) as RecordKind[]
  const choices = (code: string) => dictionary(code).map(({ key, title }) => ({ id: key, name: title }))
  return {
    ...Object.assign({}, ...kinds.map(callsOf)),
    'GET sso-teacher /teacher/teacherInfo/nation_list': () => ok(choices('nation')),
    'GET sso-teacher /system/awardsType/index': () => ok({ items: choices('bear_type') }),
    'GET sso-teacher /system/awardsCate/index': () => ok({ items: choices('awards_type') }),
    'GET sso-teacher /system/cerType/index': () => ok({ items: choices('certificate_type') }),
  }
})
