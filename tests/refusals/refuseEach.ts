/*
 * Opens each page of one part undisturbed, notes its text and the paths it calls, then opens it
 * again once for each of those paths with that path refused. The stubbed fetch and look share the
 * variables calls and refused, so looks have to run one after another. A page passes a refusal if
 * its text stays the same, or if it shows the message and recovers on request. Faults are gathered
 * and compared at the end, so one run names them together.
 */
import { closeDialog, closeToast } from 'vant'
import { expect, test, vi } from 'vitest'
import { openPage, relaunch } from '@/platform/pages'
import { openApp, put, school, setClock, settled, visibleText, waitFor } from '../support/app'
import { builtPages } from '../support/builtPages'
import { head, mother } from '../support/people'

/**
 * Whatever a service refuses while a page opens, the page says so. Each call of every page is refused once; the screen
 * then either looks as usual or shows the refusal's message, and looks as usual once it has been asked for again.
 */
const REFUSAL = '系统繁忙，请稍后再试'

/** What may be missing without a word, each with its reason. */
const silent: Record<string, string> = {
  'pages/index/signDetail without /system/user/read_sign': 'who has to sign can draw',
  'pages/index/myself without /work/process/my_list': 'a number beside the row',
  'pages/index/index without /student/studentDynamic/new_notice_num': 'a number on the bell',
  'pages/index/indexStuNew without /student/studentDynamic/new_notice_num': 'a number on the bell',
  'pages/worklog/outsignIn without /v3/assistant/coordinate/convert': 'it clocks in without a map, too',
}
/**
 * The openId here is the same value that the test hands to put as openIds before it opens the
 * pages.
 */
const purchase = 'obj={"school_id":284,"insurance_id":5211,"openId":"guardian"}'
/** What a page needs to show a record. */
const queries: Record<string, string> = {
  'pages/class/studentAdjust': 'studentId=2003',
  'pages/class/adjustDetail': 'id=8301',
  'pages/dept/info': 'id=302',
  'pages/telBook/info': 'id=302',
  'pages/archives/evaluationDetails': 'charge_id=704&secondly_id=4322&score_id=3014322',
  'pages/archives/examineDetails': 'year_id=33&year_term_id=331&type_id=401&class_id=401',
  'pages/archives/subjectDetails': 'year_term=[331]&charge_id=801',
  'pages/archives/evaluateDetails': 'id=4610',
  'pages/archives/studentDetail': 'id=8601',
  'pages/archives/photoClass': 'class_id=401',
  'pages/archives/photoDetails': 'class_id=401&class_classify_id=3301',
  'pages/archives/photoRecord': 'type=1&id=3501',
  'pages/archives/classDynamicDay': 'id=2026-12-22&class_id=401&year_id=33',
  'pages/archives/classDynamicTecDetials': 'id=3501',
  'pages/assessment/add': 'id=705&secondly_id=4331',
  'pages/teacherExamine/detailTeaching': 'id=38314&name=语文组',
  'pages/teacherExamine/detailList': 'id=3054322&secondly_id=4322',
  'pages/groupExamie/detailTeaching': 'id=38314&name=语文组',
  'pages/groupExamie/detailList': 'id=3831471&secondly_id=4322',
  'pages/assessmentNew/kpSubmit/selectTeacherPage': 'theme_id=802&secondly_id=8218',
  'pages/assessmentNew/kpSubmit/kpItemTree': 'theme_id=802&secondly_id=8218',
  'pages/assessmentNew/kpSubmit/kpItemList': 'theme_id=802&secondly_id=8218&parent_id=5206',
  'pages/assessmentClass/kpSubmit/selectClassPage': 'theme_id=804&secondly_id=8227',
  'pages/assessmentClass/kpSubmit/kpItemTree': 'theme_id=804&secondly_id=8227',
  'pages/assessmentClass/kpSubmit/kpItemList': 'theme_id=804&secondly_id=8227&parent_id=5209',
  'pages/assessmentNew/kpSubmit/submitDetail': 'another_id=6401',
  'pages/assessmentNew/audit/detail': 'another_id=6401',
  'pages/assessmentClass/kpSubmit/submitDetail': 'another_id=6477',
  'pages/assessmentClass/audit/detail': 'another_id=6477',
  'pages/assessmentNew/score/list': 'theme_id=802&secondly_id=8218',
  'pages/assessmentNew/score/detail': 'teacher_id=1203&secondly_id=8218',
  'pages/assessmentClass/score/list': 'theme_id=804&secondly_id=8227',
  'pages/assessmentClass/score/detail': 'class_id=401&secondly_id=8227',
  'pages/assessmentNew/statistics/teacherStatisticsDetail': 'themeId=802&secondlyId=8218&teacherId=1203',
  'pages/assessmentClass/statistics/classStatisticsDetail': 'themeId=804&classId=401&year=2026',
  'pages/class/evaluateinfo': 'student_id=2003&subject_id=51&class_id=401',
  'pages/class/allevaluate': 'class_id=401&subject_id=51',
  'pages/class/addevaluate': 'id=4613&class_id=401&subject_id=51',
  'pages/examine/detailsModal': 'id=17012&type=1',
  'pages/goOut/apply': 'teach=6101&in_id=7001',
  'pages/entry/index': 'id=4402',
  'pages/entry/statistics': 'id=2003&ex_id=8923&class=401',
  'pages/entry/examinationDetail': 'id=8927',
  'pages/entry/gradeNumInfo': 'ids=2011,2001&type=51&class_id=401&subject_id=51&exam_id=8923',
  'pages/homeWork/workInfo': 'id=3106',
  'pages/homeWork/addNow': 'id=3413',
  'pages/homeWork/addHomeWork': 'curNow=1',
  'pages/homeWork/seaveNow': 'id=3415&status=2',
  'pages/studentlist/studentlist': 'info={"id":401,"list":[2003]}',
  'pages/homeWork/studentWorkInfo': 'work_id=3106&type=class&id=401',
  'pages/index/teacherCommon': 'id=4101',
  'pages/index/groupDetail': 'group_id=23001&name=语文教研群',
  'pages/index/groupInfo': 'id=23001&status=1',
  'pages/index/morePeople': 'id=23001&status=1',
  'pages/index/peopleDetail': 'id=23001&status=1',
  'pages/index/addgroupPeople': 'id=23001&status=1',
  'pages/index/newsInfo': 'id=6201',
  'pages/index/newsStuInfo': 'id=6201',
  'pages/index/wxInfo': 'id=6201',
  'pages/index/searchDtail': 'name=叶',
  'pages/index/searchTongXunDtail': 'name=叶',
  'pages/index/searchNoticeDtail': 'name=叶',
  'pages/index/searchGroupDtail': 'name=请假',
  'pages/index/searchGroupDtailRecord': 'name=请假&group_id=23001&group_name=语文教研群',
  'pages/index/updateGroupName': 'group_id=23001&name=语文教研群',
  'pages/insure/collection/infoKind': `yktInfo=${btoa('{"s_id":284,"in_id":279,"o_id":"guardian"}')}`,
  'pages/insure/collection/payment': purchase,
  'pages/insure/collection/agreement': purchase,
  'pages/insure/collection2/payment2': purchase,
  'pages/insure/collection2/agreement2': purchase,
  'pages/insure/applyInsure': 'class_id=401',
  'pages/insure/detailInfo': 'id=5828&type=2&idCard=990000201909010017&studentName=林小米',
  'pages/insure/insureType': 'idCard=990000201909010017&studentName=林小米',
  'pages/leave/apply': 'data=5101&in_id=7001',
  'pages/leave/absenceAdd': 'data={"id":5101}',
  'pages/leave/absenceList': 'id=5101',
  'pages/leave/absenceDetail': 'ids={"leave_id":5101}',
  'pages/listen/record': 'id=36060&active=1',
  'pages/listen/myCrouseDetial': 'id=36075',
  'pages/post/postChangeList': 'item={"in_id":7001,"id":1}',
  'pages/post/ChangeList': 'item={"in_id":7001}',
  'pages/stuHomeWork/workInfo': 'id=3413',
  'pages/stuHomeWork/upHomeWork': 'id=3413',
  'pages/stuHomeWork/studentWorkInfo': 'work_id=3413&student_id=7003',
  'pages/homeWork/upHomeWork': 'id=3413&student_id=2003',
  'pages/student/stuLeave/addLeave': 'id=3817',
  'pages/studentLeave/indexClassDetails': 'classId=401&monthId=2026-12',
  'pages/manage/gradeStstistics': 'level_division_id=72&subject_id=51&exam_config_id=8923',
  'pages/manage/classStstistics': 'class=403&level_division_id=72&subject_id=51&exam_config_id=8923',
  'pages/wages/detailModal': 'data=15001',
  'pages/workflow/index': 'in_id=7001',
  'pages/report/reportInfo': 'id=19078',
  'pages/report/reportApprove': 'id=26001',
  'pages/workflow/workloadApprove': 'id=19014&teacher={"name":"叶轻舟","phone":"13800000005"}',
  'pages/workflow/resubmitWorkLoad': 'id=19014&type=1',
  'pages/workflow/userinfo': 'id=9500&page_id=206&flow_type=1',
  'pages/worklog/applyPunch': 'items={"date":"2026-12-16"}',
  'pages/worklog/workDetail': 'id=6501&in_id=7001',
}
const people = { staff: head, family: mother }

/**
 * Each look ends on this page, so the page under test is closed and the next look has to load it
 * anew.
 */
const quiet = '/pages/index/about'

let calls: string[] = []
/**
 * The path that the stubbed fetch refuses. While it is empty, calls go through to the simulated
 * school.
 */
let refused = ''

/**
 * Notes each call before deciding on it, so a refused one is in the list, too.
 */
function watchCalls() {
  vi.stubGlobal('fetch', async (url: string, init?: RequestInit) => {
    const request = new Request(url, init)
    // Drops the prefix of the service: /services/some-name/system/user/read_sign becomes
    // /system/user/read_sign, the form that the keys of silent use.
    const path = new URL(url).pathname.replace(/^\/services\/[\w-]+/, '')
    calls.push(path)
    if (path !== refused) return school.fetch(request)
    // The refusal arrives with HTTP status 200 and is told by the body alone, so a page that
    // checks just the status would take it for an answer.
    return Response.json({ code: 500, success: false, message: REFUSAL, data: null })
  })
}

/** Unread posts show once: a second look at them would find fewer. */
function readPosts(phone: string) {
  const { dynamics, signIns } = school.school
  const { student } = signIns.byPhone(phone)!.identities[0]!
  // A person whose first identity has no student has no posts to mark.
  if (!student) return
  const posts = dynamics.unread(student).filter(({ type }) => type === 1)
  posts.forEach((post) => dynamics.markRead(student, post))
}

/**
 * Called without usual for the undisturbed look, and with the text of that look while a call is
 * refused. A path called several times is listed once, and while it is refused, each of its calls
 * fails.
 */
async function look(address: string, usual = '') {
  calls = []
  await openPage(`/${address}`)
  await settled()
  const seen = { text: visibleText(), calls: [...new Set(calls)], recovers: true }
  // Has to happen while the page is still open. Where the text did not change there is nothing to
  // recover, and recovers stays true.
  if (refused && seen.text !== usual) seen.recovers = await recovers(usual)
  // Cleared before leaving, or the quiet page could meet the refusal as well.
  refused = ''
  await relaunch(quiet)
  // A toast or dialog left open would end up in the text of the next look.
  closeToast(true)
  closeDialog()
  return seen
}

/** Whether everything that usually shows is there once the page has been asked again. */
async function recovers(usual: string) {
  refused = ''
  closeToast(true)
  // Covered pages are passed over, since a retry there would not change what is seen. A page
  // without such a button can still pass if its usual text comes back.
  for (const button of document.querySelectorAll<HTMLElement>('.page:not(.covered) button'))
    if (button.textContent?.includes('点击重试')) button.click()
  // Compares line by line, so additional text and another order are accepted, but a missing line
  // or a remaining message is not.
  const isBack = (now: string) =>
    !now.includes(REFUSAL) && usual.split('\n').every((line) => now.includes(line))
  // waitFor tries again as long as this throws; returning false would end the wait at once.
  // Running out of time becomes false in the catch.
  const isBackNow = () => {
    if (!isBack(visibleText())) throw new Error()
    return true
  }
  return waitFor(isBackNow).catch(() => false)
}

/** Test files run beside each other: each takes its part of the pages. With twice the pages, make twice the files. */
const PARTS = 6
export const refuseEach = (part: number) =>
  test.each(Object.entries(people))(
    'what is refused while a page opens is said: %s',
    async (_, phone) => {
      // The ids above are those of this day's school.
      setClock('2026-12-22 08:05')
      await openApp(quiet, { as: phone })
      // Whose purchase the addresses above show.
      put({ openIds: 'guardian' })
      readPosts(phone)
      watchCalls()
      const faults: string[] = []
      // Deals the pages out in turn: index 13 leaves 1 when divided by 6 and goes to part 1. The
      // parts overlap nowhere and together cover the whole list.
      for (const page of builtPages().filter((_, index) => index % PARTS === part)) {
        const address = page + (queries[page] ? `?${queries[page]}` : '')
        const usual = await look(address)
        for (const call of usual.calls) {
          const fault = `${page} without ${call}`
          if (silent[fault]) continue
          refused = call
          const { text, recovers } = await look(address, usual.text)
          // A text that differs without the message means that something went missing silently. In
          // the other cases the page must have recovered, and a text equal to the usual one counts
          // as that.
          if (text !== usual.text && !text.includes(REFUSAL)) faults.push(fault)
          else if (!recovers) faults.push(`${fault}, asked for again`)
        }
      }
      // Comparing with an empty list prints the page and the call of each fault.
      expect(faults).toEqual([])
    },
    300_000,
  )
