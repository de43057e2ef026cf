import type { Component } from 'vue'
import { loadScreen } from './pages'

/**
 * The screens that a module's page can show inside itself, by the name that the service gives to a menu entry. They are
 * written like any other page: what they load with `onShow`, `onOpen` or `onEnter` the module's page loads once, and only
 * what is `live` again whenever it shows.
 */
const screens: Record<string, string> = {
  leaveApply: '/pages/leave/apply',
  leaveList: '/pages/leave/list',
  goOutApply: '/pages/goOut/apply',
  goOutList: '/pages/goOut/list',
  leaveStatics: '/pages/leave/leaveStatics',
  goOutStatics: '/pages/goOut/statistics',
  leaveDeptStatics: '/pages/leave/deptStatics',
  goOutDeptStatics: '/pages/goOut/deptStatics',
  deptGoOutList: '/pages/report/goOutList',
  // The service has two names for this one.
  deptLeaveList: '/pages/report/goOutList',
  signOutAdd: '/pages/signOut/add',
  signOutIndex: '/pages/signOut/index',
  signOutStatics: '/pages/signOut/statics',
  myInfo: '/pages/info/info',
  userPaper: '/pages/user/paper',
  userContractList: '/pages/user/contractList',
  entrySignature: '/pages/entry/signature',
  entrySignatureList: '/pages/entry/signatureList',
  entryQuit: '/pages/entry/quit',
  entryRegular: '/pages/entry/regular',
  EntryEntry: '/pages/entry/entry',
  EntryGrade: '/pages/entry/grade',
  EntryClassGrade: '/pages/entry/classGrade',
  EntryClass: '/pages/entry/class',
  gradeResult: '/pages/manage/gradeResult',
  classResult: '/pages/manage/classResult',
  detectionResult: '/pages/manage/detectionResult',
  examinationList: '/pages/entry/examinationList',
  familialFamilial: '/pages/familial/familial',
  trainTrain: '/pages/train/train',
  honorHonor: '/pages/honor/honor',
  classEvaluate: '/pages/class/evaluate',
  studentDiaryAdd: '/pages/class/studentDiary/add',
  studentDiaryIndex: '/pages/class/studentDiary/index',
  addClassAlbum: '/pages/archives/addClassAlbum',
  studentAddLeave: '/pages/studentLeave/addLeave',
  studentLeaveIndex: '/pages/studentLeave/index',
  studentAttendanceIndex: '/pages/student/attendance/index',
  stuWorkStatus: '/pages/student/attendance/stuWorkStatus',
  enteringSchoolIndex: '/pages/enteringSchool/index',
  securityIndex: '/pages/security/index',
  ownPeopleReport: '/pages/report/report',
  ownPeopleReportList: '/pages/report/reportList',
  ownPeopleReportMonth: '/pages/report/month',
  deptReport: '/pages/report/reportDept',
  deptReportList: '/pages/report/deptList',
  deptReportMonth: '/pages/report/deptMonth',
  assessmentIndex: '/pages/assessment/index',
  assessmentCheckList: '/pages/assessment/checkList',
  teacherExamineTeachering: '/pages/teacherExamine/teachering',
  groupExamieTeachering: '/pages/groupExamie/teachering',
  listenRemarkList: '/pages/listen/remarkList',
  listenRecord: '/pages/listen/record',
  listenListen: '/pages/listen/listen',
  listenAddListen: '/pages/listen/addListen',
  // The service has two names for this one, too.
  listenMycourse: '/pages/listen/addListen',
  listenCourseExamine: '/pages/listen/courseExamine',
  vehicleApply: '/pages/vehicle/apply',
  privateShareApply: '/pages/privateShare/apply',
  visitorIndex: '/pages/visitor/index',
  visitorAddVistor: '/pages/visitor/addVistor',
  examineClass: '/pages/examine/class',
  examineAddClass: '/pages/examine/addClass',
  examineTeacher: '/pages/examine/teacher',
  examineQuarters: '/pages/examine/quarters',
  examineDayliyCheck: '/pages/examine/dayliyCheck',
}

const paths = new Map(Object.entries(screens))
export async function loadEmbeddable(name: string | null | undefined): Promise<Component | undefined> {
  const path = paths.get(name ?? '')
  return path ? loadScreen(path) : undefined
}
