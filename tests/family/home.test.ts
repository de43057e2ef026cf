import { expect, test } from 'vitest'
import { openPage, pressBack } from '@/platform/pages'
import { openApp, page, school, sees, seesNot, tap, waitFor } from '../support/app'
import { head, mother } from '../support/people'
import { comeBack, watchListEnd } from '../support/phone'

test('the home shows what was decided meanwhile; whoever has scrolled on keeps the list', async () => {
  const reachEnd = watchListEnd()
  const asked = () => school.sent('/student/studentDynamic/index').map(({ params }) => params.page)
  await openApp('/pages/index/indexStuNew', { as: mother })
  await sees('审批中')
  await openPage('/pages/index/about')
  const { workflow, staff, studentLeaves } = school.school
  const isOpen = ({ student, status }: (typeof studentLeaves.all)[number]) =>
    student.name === '白小鹿' && status === 2
  const { in_id } = studentLeaves.all.filter(isOpen).at(-1)!
  const { user_id } = staff.byPhone(head)!
  workflow.decide(workflow.byId(in_id).steps.at(-1)!.id, user_id, { state: 1 })
  const late = school.hold('/student/studentDynamic/index')
  await pressBack()
  await late.arrived
  await sees('审批中')
  late.release()
  await seesNot('审批中')

  // What loads again below could close the picture.
  await tap((await page().findAllByLabelText('查看图片1'))[0]!)
  comeBack()
  await pressBack()

  reachEnd()
  await waitFor(() => expect(document.querySelectorAll('article').length).toBeGreaterThan(15))
  comeBack()
  await tap('校园食谱')
  await waitFor(() => expect(asked()).toEqual(['1', '1', '2', '1']))

  const types = () => school.sent('/system/schoolConsult/index').map(({ params }) => params.type_id)
  school.next('/system/schoolConsultType/list', { data: [{ id: 0, name: '其他' }] })
  await tap('校园动态')
  await tap('其他')
  await waitFor(() => expect(types()).toEqual([undefined, '0']))
})
