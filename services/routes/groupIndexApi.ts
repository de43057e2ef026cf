/*
 * Serves the groups of staff and the notices sent in them: reading, searching, writing,
 * publishing, confirming and managing members. The rules live in `groups`; the handlers pick
 * parameters, pass on the signed-in member and shape the result. Where a reader names a group,
 * `groups.enter` turns the id and the member into the group that the rest of the handler works
 * with. A notice takes two calls, first one that writes it and returns its id, then one that
 * publishes it under that id. Its copies, one per receiver, carry whether that person has read or
 * signed it.
 */
import { ok, paged, refuse, routes, same } from '../http.ts'
import { type Copy, type Group, type Notice, roles } from '../school/groups.ts'
import type { Staff } from '../school/staff.ts'

/** How many notices around or beyond a given one come at once. */
const AROUND = 4
const BEYOND = 10

export default routes(({ files, groups, staff }) => {
  /** Whoever has no photo is drawn with the first character of the name. */
  function face(person: Staff, origin: string) {
    // An existing avatar is returned as it stands; only a drawn face gets the origin put in front.
    if (person.avatar) return person.avatar
    const path = files.add(`faces/${person.id}.svg`, 'image/svg+xml', () => {
      // The colour depends on the id alone, so a person keeps it: id 10 gives 470 % 360 = 110. As
      // 47 and 360 share no factor, 360 consecutive ids give 360 different hues.
      const hue = (person.id * 47) % 360
      return (
        `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 40"><rect width="40" height="40" fill="hsl(${hue} 45% 45%)"/>` +
        `<text x="20" y="27" font-size="20" fill="#fff" text-anchor="middle" font-family="sans-serif">${person.name[0]}</text></svg>`
      )
    })
    // The path comes from `files.add`, so the file is registered before its address goes out.
    return `${origin}/files/${path}`
  }
  // A group's picture is made of at most nine faces, those of its first members.
  const pictures = (group: Group, origin: string) =>
    group.members.slice(0, 9).map((member) => face(member.staff, origin))
  // Takes the origin first, so that the result can be handed to `map` or `paged` as a row
  // function. The row describes one receiver's copy, but the read and unread numbers cover the
  // whole notice, and are worked out anew for each row.
  const copyRow = (origin: string) => (copy: Copy) => {
    const { notice } = copy
    // Notices of type 2 are signed, others just read. The list is indexed by 0 for open and 1 for
    // done, whereas `state_id` says 1 for done and 2 for open.
    const done = notice.type === 2 ? ['未签字', '已签字'] : ['未读', '已读']
    return {
      id: copy.id,
      group_inform_id: notice.id,
      group_inform: {
        id: notice.id,
        type: notice.type,
        name: notice.name,
        content: notice.content,
        teacher_id: notice.by.teacher_id,
        created_by: notice.by.name,
        user: { avatar: face(notice.by, origin) },
        created_at: notice.created_at,
        read_num: groups.receipts(notice, true).length,
        unread_num: groups.receipts(notice, false).length,
      },
      state_id: copy.isDone ? 1 : 2,
      state: done[copy.isDone ? 1 : 0],
      updated_at: copy.updated_at,
      teacher: { name: copy.staff.name },
      avatar: { avatar: face(copy.staff, origin) },
      pdf: notice.pdf,
    }
  }
  // `id` is that of the membership, `teacher_id` that of the person. The role goes out as its
  // entry in `roles`.
  const memberRow =
    (origin: string) =>
    ({ id, staff: person, role }: Group['members'][number]) => ({
      id,
      teacher_id: person.teacher_id,
      name: person.name,
      state: roles[role],
      user_data: { avatar: face(person, origin), name: person.name },
      teacher: { id: person.teacher_id, name: person.name },
    })

  /** A notice's text with markup; that of a plain one may hold signs that would look like it. */
  const withMarkup = ({ type, content }: Notice) =>
    type === 2
      ? content
      : content
          .replaceAll('&', '&amp;')
          .replaceAll('<', '&lt;')
          .replaceAll('>', '&gt;')
          .replaceAll('\n', '<br>')
  // Tags are taken out before the search, so a word such as 'span' is not found in the markup of a
  // notice. It looks at this person's own copies, not at whatever the group holds.
  const found = (group: Group, person: Staff, text: unknown) =>
    groups
      .copiesOf(group, person)
      .filter(({ notice }) => notice.content.replace(/<[^>]+>/g, '').includes(String(text)))

  return {
    'GET sso-teacher /teacher/teacherGroup/me_index': ({ me, origin }) =>
      ok({
        items: groups.of(me.staff).map((group) => ({
          id: group.id,
          name: group.name,
          img_url: pictures(group, origin),
          msg_num: groups.pending(me.staff, group),
        })),
        msg_num: groups.pending(me.staff),
      }),
    'GET sso-teacher /teacher/teacherGroupMsg/me_index': ({ me, params, origin }) => {
      // Reversed for this list, while `location_content_list` uses the order of `copiesOf` as it
      // is. With no copies the answer is a bare empty list instead of a page.
      const copies = groups.copiesOf(groups.enter(params.group_id, me.staff), me.staff).reverse()
      return copies.length ? paged(copies, params, copyRow(origin)) : ok([])
    },
    'GET sso-teacher /teacher/teacherGroupInfo/group_state': ({ me, params }) =>
      ok({ state: groups.roleOf(groups.enter(params.group_id, me.staff), me.staff) }),
    'GET sso-teacher /teacher/teacherGroupInform/location_content_list': ({ me, params, origin }) => {
      const copies = groups.copiesOf(groups.enter(params.group_id, me.staff), me.staff)
      // The position is that within the reader's own copies, so a notice of which they have no
      // copy gives -1 and an empty answer.
      const at = copies.findIndex(({ notice }) => same(notice.id, params.id))
      if (at < 0) return ok([])
      // For a notice at 12, type 0 takes 8 to 16 with the notice in the middle, type 1 takes 2 to
      // 11 and type 2 takes 13 to 22. `Math.max` is needed because `slice` counts a negative start
      // from the end: at 2, a start of -2 would pick the last copies. An end beyond the list is
      // cut off by `slice`, and an unknown type gives an empty range.
      const [from, to] = {
        0: [Math.max(0, at - AROUND), at + AROUND + 1],
        1: [Math.max(0, at - BEYOND), at],
        2: [at + 1, at + 1 + BEYOND],
      }[Number(params.type)] ?? [0, 0]
      return ok(copies.slice(from, to).map(copyRow(origin)))
    },

    'GET sso-teacher /teacher/teacherGroupInform/search_list': ({ me, params, origin }) =>
      paged(
        groups.of(me.staff).filter((group) => found(group, me.staff, params.content).length),
        params,
        (group) => ({
          group_id: group.id,
          group: { name: group.name },
          img_url: pictures(group, origin),
          num: found(group, me.staff, params.content).length,
        }),
      ),
    'GET sso-teacher /teacher/teacherGroupInform/search_content_list': ({ me, params, origin }) =>
      paged(
        found(groups.enter(params.group_id, me.staff), me.staff, params.content).reverse(),
        params,
        ({ notice }) => ({
          id: notice.id,
          user_new: { name: notice.by.name, avatar: face(notice.by, origin) },
          created_at: notice.created_at,
          content: withMarkup(notice),
        }),
      ),

    'POST sso-teacher /teacher/teacherGroupInform/save': ({ me, params }) =>
      ok({ id: groups.write(me.staff, params).id }, '保存成功'),
    'PUT sso-teacher /teacher/teacherGroupInform/affirm': ({ me, params }) => {
      groups.publish(me.staff, params.id)
      return ok(null, '发布成功')
    },
    'PUT sso-teacher /teacher/teacherGroupMsg/update': ({ me, params }) => {
      groups.confirm(me.staff, params.id, params.sign)
      return ok(null, '操作成功')
    },
    'GET sso-teacher /teacher/teacherGroupMsg/index': ({ me, params, origin }) => {
      const notice = groups.notices.find(({ id }) => same(id, params.group_inform_id))
      // Only the author sees who has read a notice. An unknown id leaves `notice` undefined and is
      // refused with the same words.
      if (notice?.by !== me.staff) return refuse('只能查看自己发布的公告')
      // State 1 asks for the receipts that are done; any other value, also none, gives the open
      // ones.
      return paged(groups.receipts(notice, same(params.state, 1)), params, copyRow(origin))
    },

    'GET sso-teacher /teacher/teacherGroup/group_fond': ({ me, params, origin }) => {
      // The group's id comes as `id` here, not as `group_id`.
      const { name, members } = groups.enter(params.id, me.staff)
      return ok({ name, data: members.map(memberRow(origin)) })
    },
    'PUT sso-teacher /teacher/teacherGroup/update': ({ me, params }) => {
      groups.rename(me.staff, params.id, params.name)
      return ok(null, '修改成功')
    },
    'GET sso-teacher /teacher/teacherGroupInfo/index': ({ me, params, origin }) =>
      paged(
        groups
          .enter(params.group_id, me.staff)
          .members.filter(({ staff: person }) => person.name.includes(params.teacher_name ?? '')),
        params,
        memberRow(origin),
      ),
    'POST sso-teacher /teacher/teacherGroupInfo/save': ({ me, params }) => {
      groups.add(me.staff, params)
      return ok(null, '提交成功')
    },
    'PUT sso-teacher /teacher/teacherGroupInfo/update': ({ me, params }) => {
      // The third argument is the new role. The delete route calls the same method without it, and
      // that is how a removal is told from a change, so a missing `state` must not be passed on
      // lightly.
      groups.change(me.staff, params.ids, params.state)
      return ok(null, '修改成功')
    },
    'DELETE sso-teacher /teacher/teacherGroupInfo/delete': ({ me, params }) => {
      groups.change(me.staff, params.ids)
      return ok(null, '移除成功')
    },
    'GET sso-teacher /teacher/teacherInfo/get_list': ({ params }) =>
      ok(
        staff.all
          .filter(({ name }) => name.includes(params.name ?? ''))
          .map(({ teacher_id, name }) => ({ id: teacher_id, name })),
      ),
  }
})
