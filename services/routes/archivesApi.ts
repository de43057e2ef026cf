/*
 * Answers calls about the signed-in person's account, uploads, the department directory, the staff
 * list and the subjects. Handlers wrapped in `open` run without a valid sign-in, while plain
 * functions run only after the token was found valid. Changes are written into the account and
 * staff objects themselves.
 */
import { expired, list, ok, open, paged, refuse, routes, same } from '../http.ts'
import { agreements } from '../school/agreements.ts'
import { staffRow } from '../school/people.ts'
import { subjects } from '../school/staff.ts'

export default routes((school) => {
  const { directory, signIns, staff, files } = school
  return {
    'GET dev /api/Auth/details': open(({ params: { status } }) => {
      // The status is an index. One that is no number, such as `abc`, becomes NaN, finds nothing
      // and is refused.
      const content = agreements(school.name)[Number(status)]
      return content ? ok({ content }) : refuse('协议不存在')
    }),

    'POST dev /api/Auth/logout': ({ token }) => {
      signIns.signOut(token)
      return ok(null, '退出成功')
    },

    'POST dev /api/Auth/user_state_login': ({ params, token }) =>
      ok({ state: signIns.deviceState(token, params.device_id) }),

    'POST dev /api/Auth/updateUserPhone': ({ params: { old_mobile, new_mobile, code }, me }) => {
      const person = me.staff
      // The cheap checks come first: the old number must match, the new one must be a 1 followed
      // by ten digits, and nobody may have it yet.
      if (!same(old_mobile, person.phone)) return refuse('当前手机号不正确')
      if (!/^1\d{10}$/.test(new_mobile)) return refuse('请输入正确的手机号')
      if (signIns.byPhone(new_mobile)) return refuse('该手机号已被使用')
      // The result is not used, so only a throw from here keeps the number from being changed.
      signIns.checkCode(code)
      // Account and staff record must keep the same number, as the check of the old one reads the
      // staff record.
      me.account.phone = person.phone = String(new_mobile)
      return ok(null, '手机号修改成功，请重新登录')
    },

    'GET dev /system/user/read_sign': ({ me }) => {
      // Families sign anew each time.
      const { sign_img = null, sign_type = 2 } = me.identity?.staff ?? {}
      // Without a staff identity the defaults apply: no image, and type 2.
      return ok({ sign_img, sign_type })
    },

    'POST dev /system/user/updateInfo': ({ params, me }) => {
      const person = me.staff
      if (!same(params.id, person.user_id)) return refuse('只能修改自己的信息')
      // Fields that were not sent, or sent as null, stay as they are; an empty text does
      // overwrite. A sign type other than 1 is stored as 2.
      if (params.avatar != null) person.avatar = String(params.avatar)
      if (params.sign_img != null) person.sign_img = String(params.sign_img)
      if (params.sign_type != null) person.sign_type = same(params.sign_type, 1) ? 1 : 2
      return ok(null, '保存成功')
    },

    // Guardians sign, and file claims, without an account; a sign-in that has expired is renewed all the same.
    'POST dev /system/uploadImage': open(async ({ files: sent, token }) =>
      token && !signIns.isValid(token) ? expired : ok(await files.save(sent?.image, 'picture')),
    ),
    'POST dev /system/uploadFile': async ({ files: sent }) => ok(await files.save(sent?.file, 'document')),

    'GET dev /api/teacherInfo/department_list': ({ params }) => ok(directory.level(params.dept_id)),
    'GET dev /api/teacherInfo/department_address_book': ({ params }) => ok(directory.level(params.dept_id)),
    'GET dev /api/teacherInfo/department_fond': () => ok(directory.head()),
    'GET dev /api/teacherInfo/dept_teacher_find': ({ params }) => ok(directory.info(params.id)),
    'PUT dev /system/dept/updateTeacherType': ({ params }) => {
      directory.change(params)
      return ok(null, '保存成功')
    },
    'GET dev /api/teacherInfo/getTeacherNewList': ({ params }) =>
      paged(
        staff.all.filter((person) => person.name.includes(params.name ?? '')),
        params,
        staffRow,
      ),

    'GET sso-student /basics/examSubject/getList': ({ params }) => {
      // Ids are compared as text, and no ids at all means every subject.
      const ids = list(params.subject_ids)
      return ok(subjects.filter(({ id }) => !ids.length || ids.includes(String(id))))
    },
  }
})
