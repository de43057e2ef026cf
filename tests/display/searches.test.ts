/*
 * Opens four pages with a search field and compares the names they send to their service. Each
 * must ask once without a name, once with the cleaned name, and then react to an emptied field in
 * its own way.
 */
import { expect, test } from 'vitest'
import { openApp, school, settled, tap, type, waitFor } from '../support/app'
import { head, mother } from '../support/people'

test.each([
  {
    page: '/pages/workflow/list',
    field: '搜索姓名/审批名称',
    ask: '/work/process/my_list',
    key: 'teacher_name',
  },
  {
    page: '/pages/signOut/statics',
    field: '请输入教职工姓名搜索',
    ask: '/label/teacherLabelData/label_data_num',
    key: 'teacher_name',
    hasButton: true,
  },
  {
    page: '/pages/class/class',
    field: '请输入学生姓名搜索',
    ask: '/api/teacherInfo/get_class',
    key: 'name',
    hasButton: true,
    isPatient: true,
  },
  {
    page: '/pages/entry/stuFind',
    as: mother,
    field: '请输入考试名称搜索',
    ask: '/api/examEntering/student_exam_list',
    key: 'name',
    hasButton: true,
  },
])(
  '$page looks for a name without what keyboards and dictation leave around it, and without a name for everybody',
  async (search) => {
    const { page, field, ask, key, hasButton, isPatient, as = head } = search
    // A request without the key counts as an empty name, so both ways of asking for everybody
    // compare equal.
    const asked = () => school.sent(ask).map(({ params }) => params[key] ?? '')
    await openApp(page, { as })
    await waitFor(() => expect(asked()).toEqual(['']))

    await type(field, ' 叶轻舟。 ')
    if (hasButton) await tap('搜索')
    await waitFor(() => expect(asked()).toEqual(['', '叶轻舟']))
    await type(field, '')
    await settled()
    // The button is not tapped after clearing. A patient page therefore sends nothing more, while
    // the others ask again for everybody.
    expect(asked().slice(2)).toEqual(isPatient ? [] : [''])
  },
)
