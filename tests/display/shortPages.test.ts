/*
 * Checks that lists load on to their last record when a service returns one record per answer, and
 * stop asking after that. The app opens on a neutral page first, so that the answers are queued
 * before the tested page sends its first request.
 */
import { expect, test } from 'vitest'
import { openApp, school, sees, settled } from '../support/app'
import { head, mother, teacher } from '../support/people'
import { watchListEnd } from '../support/phone'

const dynamic = (name: string) => ({ type: 9, content: { name } })
const news = (title: string) => ({ id: title, title })
const dynamics = '/student/studentDynamic/index'
const growth = '/api/teacherGrowRecord'

// The last column holds one entry per expected request: the paging details sent along, null for
// none, or 'whole' for a bare array that is complete at once.
test.each([
  ['pages/index/stuNewNews', mother, dynamics, dynamic, [{ total: 2 }, { total: 2 }]],
  ['pages/index/indexStuNew', mother, dynamics, dynamic, [{ totalPage: 2 }, { totalPage: 2 }]],
  ['pages/index/index', head, '/system/schoolConsult/index', news, [{ total: 2 }, { total: 2 }, null]],
  [
    'pages/assessmentNew/kpSubmit/submitRecord?themeType=1',
    teacher,
    '/teacher/teacherAssessAnother/index',
    (explain: string) => ({ id: explain, explain }),
    [{ totalPage: 2 }, { totalPage: 2 }],
  ],
  [
    'pages/archives/examineDetails?year_id=33&type_id=401',
    head,
    `${growth}/teacher_everyday_data`,
    (explain: string) => ({ explain }),
    [null, null, null],
  ],
  [
    'pages/archives/subjectDetails?year_term=[331]&charge_id=801',
    head,
    `${growth}/teacher_work_data`,
    (content: string) => ({ content }),
    ['whole'],
  ],
])(
  '%s goes on to its last record, however short the pages of a service',
  async (...[page, as, path, row, pages]) => {
    const reachEnd = watchListEnd()
    await openApp('/pages/index/about', { as })
    pages.forEach((pageInfo, index) => {
      // Three answers carry 第1条, 第2条 and 第2条 again, so the third brings no new record and the list
      // must stop there.
      const items = [row(`第${Math.min(index, 1) + 1}条`)]
      school.next(path, { data: pageInfo === 'whole' ? items : { items, pageInfo } })
    })
    await openApp(`/${page}`, { as, keep: true })
    await sees('第1条')
    reachEnd()
    if (pages.length > 1) await sees('第2条')
    // Reaching the end three more times would reveal a list that keeps asking, as the count below
    // would grow.
    for (let more = 0; more < 3; more++) {
      await settled()
      reachEnd()
    }
    await settled()
    expect(school.sent(path)).toHaveLength(pages.length)
  },
)
