/*
 * Holds the menus of staff and families as fixed trees and turns them into the entries that the
 * app draws. At load all trees are flattened into one list and checked, so a wrong icon or a
 * clashing number stops the program at once. On each call the lists are then filtered down to
 * entries whose page has a screen, and each one left gets a picture address built on the caller's
 * origin. Home pages and groups show only the upper level; `below` opens a module, and `search`
 * goes through every level for staff.
 */
import { existsSync } from 'node:fs'
import { same } from '../http.ts'
import { hasMenuIcon, menuIcon, tabIcon } from './icons.ts'
import type { School } from './index.ts'

/**
 * An entry either leads to a page by its `route` or holds `children`; some modules, such as 5001,
 * have both. One without children must have a route, because the test for a screen reads it
 * unasked and would fail on a missing one.
 */
export interface Menu {
  /**
   * This is what ties the parts together: `below` finds a module by it, `search` merges by it, and
   * the app gets it once more inside `code`. The same number may stand in two lists only under the
   * same name, as the student modules do.
   */
  id: number
  /**
   * Besides being shown, this is the text that `search` looks through, and for everything directly
   * below the entry it serves as the `module_name` in the results.
   */
  name: string
  /**
   * A key that icons.ts must know, and also the file name of the picture: `leave` is served from
   * `menus/leave.svg`. Entries with the same key therefore share one picture.
   */
  icon: string
  /** without one the entry is a module: its sub-menus show on a page of their own */
  route?: string
  /** "N": the entry opens the page with its sub-menus */
  type?: 'N' | 'M'
  /** the screen that the module page shows inside itself */
  component?: string
  /**
   * Leave this out for a plain page. An empty list still counts as having children, and since none
   * of them has a screen, the entry would never be offered, whatever its route says.
   */
  children?: Menu[]
}
/**
 * A heading over entries, not an entry itself. It has no number, so `below` cannot open it and the
 * check at load does not look at it.
 */
interface Group {
  /**
   * Shown as the heading, and given by `search` as the module of the entries that stand directly
   * in the group: 请假 is reported under 考勤与审批, while 请假申请 is reported under 请假.
   */
  name: string
  /**
   * The order here is the order on the screen. It also decides what the family home page shows, as
   * that takes only the first few entries over all groups.
   */
  children: Menu[]
}

/** One page for both kinds of assessment, for those who score and for those who are scored. */
const tasks = '/pages/assessmentNew/taskList/index?'

/** Offered to the staff as modules, and once more among what they do for students. */
const studentModules: Menu[] = [
  {
    id: 4420,
    name: '学生请假',
    icon: 'leave',
    children: [
      {
        id: 4421,
        name: '学生请假提交',
        icon: 'leave',
        route: '/pages/studentLeave/addLeave',
        component: 'studentAddLeave',
      },
      {
        id: 4422,
        name: '学生请假列表',
        icon: 'leaveRecord',
        route: '/pages/studentLeave/index',
        component: 'studentLeaveIndex',
      },
      { id: 4423, name: '班级请假统计', icon: 'statistics', route: '/pages/studentLeave/statics' },
      { id: 4424, name: '学生请假汇总', icon: 'analysis', route: '/pages/studentLeave/indexClass' },
    ],
  },
  {
    id: 4430,
    name: '班级出勤',
    icon: 'attendance',
    children: [
      {
        id: 4431,
        name: '班级出勤管理',
        icon: 'attendance',
        route: '/pages/student/attendance/index',
        component: 'studentAttendanceIndex',
      },
      {
        id: 4432,
        name: '班级出勤统计',
        icon: 'statistics',
        route: '/pages/student/attendance/stuWorkStatus',
        component: 'stuWorkStatus',
      },
    ],
  },
  {
    id: 4440,
    name: '门卫管理',
    icon: 'gateOut',
    children: [
      {
        id: 4441,
        name: '出校管理',
        icon: 'gateOut',
        route: '/pages/security/index',
        component: 'securityIndex',
      },
      {
        id: 4442,
        name: '进校管理',
        icon: 'gateIn',
        route: '/pages/enteringSchool/index',
        component: 'enteringSchoolIndex',
      },
    ],
  },
]

/** Every menu of the school. A feature adds the entries of its screens; an id never changes its meaning. */
const staffGroups: Group[] = [
  {
    name: '考勤与审批',
    children: [
      {
        id: 4101,
        name: '请假',
        icon: 'leave',
        children: [
          { id: 4111, name: '请假申请', icon: 'leave', route: '/pages/leave/apply', component: 'leaveApply' },
          { id: 4112, name: '请假列表', icon: 'record', route: '/pages/leave/list', component: 'leaveList' },
          {
            id: 4113,
            name: '请假统计',
            icon: 'analysis',
            route: '/pages/leave/leaveStatics',
            component: 'leaveStatics',
          },
          {
            id: 4114,
            name: '部门请假统计',
            icon: 'statistics',
            route: '/pages/leave/deptStatics',
            component: 'leaveDeptStatics',
          },
          { id: 4115, name: '部门请假列表', icon: 'departments', route: '/pages/report/leaveList' },
        ],
      },
      {
        id: 4106,
        name: '外出',
        icon: 'goOut',
        children: [
          { id: 4121, name: '外出申请', icon: 'goOut', route: '/pages/goOut/apply', component: 'goOutApply' },
          { id: 4122, name: '外出列表', icon: 'record', route: '/pages/goOut/list', component: 'goOutList' },
          {
            id: 4123,
            name: '外出统计',
            icon: 'analysis',
            route: '/pages/goOut/statistics',
            component: 'goOutStatics',
          },
          {
            id: 4124,
            name: '部门外出统计',
            icon: 'statistics',
            route: '/pages/goOut/deptStatics',
            component: 'goOutDeptStatics',
          },
          {
            id: 4125,
            name: '部门外出列表',
            icon: 'departments',
            route: '/pages/report/goOutList',
            component: 'deptGoOutList',
          },
        ],
      },
      { id: 4107, name: '考勤打卡', icon: 'clock', route: '/pages/worklog/outsign' },
      {
        id: 4108,
        name: '签到签退',
        icon: 'signIn',
        children: [
          {
            id: 4131,
            name: '签到签退打卡',
            icon: 'signIn',
            route: '/pages/signOut/add',
            component: 'signOutAdd',
          },
          {
            id: 4132,
            name: '签到签退列表',
            icon: 'record',
            route: '/pages/signOut/index',
            component: 'signOutIndex',
          },
          {
            id: 4133,
            name: '签到签退统计',
            icon: 'statistics',
            route: '/pages/signOut/statics',
            component: 'signOutStatics',
          },
        ],
      },
      { id: 4102, name: '审批', icon: 'approval', route: '/pages/workflow/list' },
      { id: 4103, name: '我发起的', icon: 'publish', route: '/pages/workflow/list?active=2' },
    ],
  },
  {
    name: '教学',
    children: [
      { id: 4201, name: '我的课表', icon: 'timetable', route: '/pages/course/courseShow' },
      { id: 4202, name: '班级课表', icon: 'calendar', route: '/pages/course/classCourse' },
      { id: 4203, name: '校园食谱', icon: 'recipe', route: '/pages/student/schoolRecipe/schoolRecipe' },
    ],
  },
  {
    name: '个人',
    children: [
      { id: 4301, name: '个人信息', icon: 'profile', route: '/pages/index/info' },
      { id: 4302, name: '意见反馈', icon: 'mailbox', route: '/pages/index/feedModal' },
      { id: 4303, name: '更改手机号', icon: 'phonebook', route: '/pages/index/changeModal' },
      { id: 4104, name: '待处理', icon: 'inspection', route: '/pages/post/numberList' },
      { id: 4105, name: '已处理', icon: 'confirm', route: '/pages/post/deailList' },
    ],
  },
  {
    name: '我的档案',
    children: [
      {
        id: 4601,
        name: '我的信息',
        icon: 'profile',
        children: [
          { id: 4611, name: '我的信息', icon: 'profile', route: '/pages/info/info', component: 'myInfo' },
          {
            id: 4612,
            name: '我的证件',
            icon: 'certificate',
            route: '/pages/user/paper',
            component: 'userPaper',
          },
        ],
      },
      { id: 4602, name: '我的证件', icon: 'certificate', route: '/pages/user/paper' },
      {
        id: 4603,
        name: '我的合同',
        icon: 'contract',
        children: [
          {
            id: 4613,
            name: '我的合同',
            icon: 'contract',
            route: '/pages/user/contractList',
            component: 'userContractList',
          },
          {
            id: 4614,
            name: '续签合同',
            icon: 'renew',
            route: '/pages/entry/signatureList',
            component: 'entrySignatureList',
          },
          { id: 4615, name: '当前合同', icon: 'paper', route: '/pages/user/contract' },
        ],
      },
      { id: 4604, name: '我的工资', icon: 'salary', route: '/pages/wages/index' },
      { id: 4605, name: '成长档案', icon: 'growth', route: '/pages/archives/teaching' },
    ],
  },
  {
    name: '档案记录',
    children: [
      { id: 4701, name: '工作经历', icon: 'experience', route: '/pages/career/experience' },
      { id: 4702, name: '学历信息', icon: 'education', route: '/pages/archives/education' },
      { id: 4703, name: '职称信息', icon: 'title', route: '/pages/professional/professional' },
      { id: 4704, name: '发明专利', icon: 'patent', route: '/pages/patent/patent' },
      { id: 4705, name: '学术著作', icon: 'book', route: '/pages/work/work' },
      { id: 4706, name: '学术论文', icon: 'paper', route: '/pages/paper/paper' },
      { id: 4707, name: '课题管理', icon: 'research', route: '/pages/task/task' },
      {
        id: 4708,
        name: '个人情况',
        icon: 'family',
        children: [
          {
            id: 4711,
            name: '家庭情况',
            icon: 'family',
            route: '/pages/familial/familial',
            component: 'familialFamilial',
          },
          {
            id: 4712,
            name: '培训情况',
            icon: 'training',
            route: '/pages/train/train',
            component: 'trainTrain',
          },
          {
            id: 4713,
            name: '荣誉管理',
            icon: 'honour',
            route: '/pages/honor/honor',
            component: 'honorHonor',
          },
        ],
      },
    ],
  },
  {
    name: '班级',
    children: [
      {
        id: 5110,
        name: '班级日记',
        icon: 'diary',
        children: [
          {
            id: 5111,
            name: '班级日记',
            icon: 'diary',
            route: '/pages/class/evaluate',
            component: 'classEvaluate',
          },
        ],
      },
      {
        id: 5120,
        name: '学生日记',
        icon: 'tasks',
        children: [
          {
            id: 5121,
            name: '添加学生日记',
            icon: 'tasks',
            route: '/pages/class/studentDiary/add',
            component: 'studentDiaryAdd',
          },
          {
            id: 5122,
            name: '学生日记列表',
            icon: 'record',
            route: '/pages/class/studentDiary/index',
            component: 'studentDiaryIndex',
          },
        ],
      },
      { id: 5130, name: '班级动态', icon: 'dynamics', route: '/pages/archives/classDynamicTec' },
      { id: 5131, name: '班级相册', icon: 'album', route: '/pages/archives/classAlbum' },
      {
        id: 5132,
        name: '发布动态',
        icon: 'publish',
        children: [
          {
            id: 5133,
            name: '添加班级相册',
            icon: 'album',
            route: '/pages/archives/addClassAlbum',
            component: 'addClassAlbum',
          },
        ],
      },
    ],
  },
  { name: '学生', children: studentModules },
  {
    name: '学生保险',
    children: [
      { id: 5711, name: '投保信息', icon: 'insurance', route: '/pages/insure/info' },
      { id: 5712, name: '理赔列表', icon: 'claim', route: '/pages/insure/clamiIndex' },
    ],
  },
  {
    name: '成绩',
    children: [
      {
        id: 5201,
        name: '考试成绩',
        icon: 'scores',
        children: [
          {
            id: 5211,
            name: '成绩录入',
            icon: 'scoreEntry',
            route: '/pages/entry/entry',
            component: 'EntryEntry',
          },
          { id: 5212, name: '成绩查询', icon: 'scores', route: '/pages/entry/find' },
          {
            id: 5213,
            name: '学生年级排名',
            icon: 'ranking',
            route: '/pages/entry/grade',
            component: 'EntryGrade',
          },
          {
            id: 5214,
            name: '科目成绩分析',
            icon: 'analysis',
            route: '/pages/entry/class',
            component: 'EntryClass',
          },
          {
            id: 5215,
            name: '班级成绩',
            icon: 'transcript',
            route: '/pages/entry/classGrade',
            component: 'EntryClassGrade',
          },
          {
            id: 5216,
            name: '平时小考',
            icon: 'quiz',
            route: '/pages/entry/examinationList',
            component: 'examinationList',
          },
        ],
      },
      {
        id: 5202,
        name: '成绩统计',
        icon: 'statistics',
        children: [
          {
            id: 5221,
            name: '年级成绩统计',
            icon: 'statistics',
            route: '/pages/manage/gradeResult',
            component: 'gradeResult',
          },
          {
            id: 5222,
            name: '班级成绩统计',
            icon: 'class',
            route: '/pages/manage/classResult',
            component: 'classResult',
          },
          {
            id: 5223,
            name: '成绩环比分析',
            icon: 'analysis',
            route: '/pages/manage/detectionResult',
            component: 'detectionResult',
          },
        ],
      },
    ],
  },
  {
    name: '人事',
    children: [
      { id: 4901, name: '部门人员', icon: 'departments', route: '/pages/dept/deptList' },
      { id: 4902, name: '岗位调动', icon: 'postChange', route: '/pages/post/postList' },
      { id: 4903, name: '招聘', icon: 'recruit', route: '/pages/recruit/apply' },
      { id: 4904, name: '奖惩记录', icon: 'rewards', route: '/pages/entry/rewards' },
      {
        id: 4930,
        name: '转正',
        icon: 'confirm',
        children: [
          {
            id: 4931,
            name: '转正申请',
            icon: 'confirm',
            route: '/pages/entry/regular',
            component: 'entryRegular',
          },
        ],
      },
      {
        id: 4940,
        name: '离职',
        icon: 'resign',
        children: [
          { id: 4941, name: '离职申请', icon: 'resign', route: '/pages/entry/quit', component: 'entryQuit' },
        ],
      },
      {
        id: 4920,
        name: '续签',
        icon: 'renew',
        children: [
          {
            id: 4921,
            name: '续签申请',
            icon: 'renew',
            route: '/pages/entry/signature',
            component: 'entrySignature',
          },
          { id: 4922, name: '续签合同', icon: 'contract', route: '/pages/entry/signatureList' },
        ],
      },
    ],
  },
  {
    name: '考核',
    children: [
      {
        id: 5001,
        name: '教务考核',
        icon: 'assessment',
        route: '/pages/assessmentNew/menu/index?themeType=1',
        children: [
          {
            id: 5011,
            name: '考核评分',
            icon: 'evaluate',
            route: `${tasks}themeType=1&roleType=manager&actionType=add`,
          },
          {
            id: 5012,
            name: '考核详情',
            icon: 'scores',
            route: `${tasks}themeType=1&roleType=manager&actionType=info`,
          },
          {
            id: 5013,
            name: '考核记录',
            icon: 'record',
            route: '/pages/assessmentNew/kpSubmit/submitRecord?themeType=1',
          },
          {
            id: 5014,
            name: '考核审批',
            icon: 'audit',
            route: '/pages/assessmentNew/audit/index?themeType=1',
          },
          {
            id: 5015,
            name: '考核任务',
            icon: 'tasks',
            route: `${tasks}themeType=1&roleType=teacher&actionType=add`,
          },
          {
            id: 5016,
            name: '我的考核',
            icon: 'profile',
            route: `${tasks}themeType=1&roleType=teacher&actionType=info`,
          },
          { id: 5017, name: '加分申请', icon: 'bonus', route: '/pages/assessmentNew/apply/task' },
          { id: 5018, name: '加分记录', icon: 'material', route: '/pages/assessmentNew/apply/record' },
          {
            id: 5031,
            name: '我的统计',
            icon: 'statistics',
            route: '/pages/assessmentNew/statistics/teacherSide?themeType=1',
          },
          {
            id: 5032,
            name: '我的年度统计',
            icon: 'analysis',
            route: '/pages/assessmentNew/statistics/teacherSideYear?themeType=1',
          },
          {
            id: 5033,
            name: '考核统计',
            icon: 'ranking',
            route: '/pages/assessmentNew/statistics/managerSide?themeType=1',
          },
          {
            id: 5034,
            name: '年度考核统计',
            icon: 'calendar',
            route: '/pages/assessmentNew/statistics/managerSideYear?themeType=1',
          },
          {
            id: 5035,
            name: '校区统计',
            icon: 'departments',
            route: '/pages/assessmentNew/statistics/leaderSide',
          },
          {
            id: 5036,
            name: '校区年度统计',
            icon: 'growth',
            route: '/pages/assessmentNew/statistics/leaderSideYear',
          },
        ],
      },
      {
        id: 5002,
        name: '政教考核',
        icon: 'inspection',
        route: '/pages/assessmentNew/menu/index?themeType=2',
        children: [
          {
            id: 5021,
            name: '班级评分',
            icon: 'evaluate',
            route: `${tasks}themeType=2&roleType=manager&actionType=add`,
          },
          {
            id: 5022,
            name: '考核详情',
            icon: 'scores',
            route: `${tasks}themeType=2&roleType=manager&actionType=info`,
          },
          {
            id: 5023,
            name: '考核记录',
            icon: 'record',
            route: '/pages/assessmentClass/kpSubmit/submitRecord',
          },
          { id: 5024, name: '考核审批', icon: 'audit', route: '/pages/assessmentClass/audit/index' },
          {
            id: 5025,
            name: '考核任务',
            icon: 'tasks',
            route: `${tasks}themeType=2&roleType=teacher&actionType=add`,
          },
          {
            id: 5026,
            name: '我的班级',
            icon: 'class',
            route: '/pages/assessmentClass/score/detailTeacherSide',
          },
          { id: 5027, name: '加分申请', icon: 'bonus', route: '/pages/assessmentClass/apply/task' },
          { id: 5028, name: '加分记录', icon: 'material', route: '/pages/assessmentClass/apply/record' },
          {
            id: 5041,
            name: '班级统计',
            icon: 'statistics',
            route: '/pages/assessmentClass/statistics/teacherSide?themeType=2',
          },
          {
            id: 5042,
            name: '班级年度统计',
            icon: 'analysis',
            route: '/pages/assessmentClass/statistics/teacherSideYear?themeType=2',
          },
          {
            id: 5043,
            name: '考核统计',
            icon: 'ranking',
            route: '/pages/assessmentClass/statistics/managerSide?themeType=2',
          },
          {
            id: 5044,
            name: '年度考核统计',
            icon: 'calendar',
            route: '/pages/assessmentClass/statistics/managerSideYear?themeType=2',
          },
          {
            id: 5045,
            name: '校区统计',
            icon: 'departments',
            route: '/pages/assessmentClass/statistics/leaderSide',
          },
          {
            id: 5046,
            name: '校区年度统计',
            icon: 'growth',
            route: '/pages/assessmentClass/statistics/leaderSideYear',
          },
        ],
      },
      {
        id: 5050,
        name: '资料考核',
        icon: 'material',
        children: [
          {
            id: 5051,
            name: '考核资料提交',
            icon: 'material',
            route: '/pages/assessment/index',
            component: 'assessmentIndex',
          },
          {
            id: 5052,
            name: '考核资料查看',
            icon: 'scores',
            route: '/pages/assessment/checkList',
            component: 'assessmentCheckList',
          },
          {
            id: 5053,
            name: '教学考核统计',
            icon: 'ranking',
            route: '/pages/teacherExamine/teachering',
            component: 'teacherExamineTeachering',
          },
          {
            id: 5054,
            name: '教研组考核统计',
            icon: 'groups',
            route: '/pages/groupExamie/teachering',
            component: 'groupExamieTeachering',
          },
        ],
      },
      {
        id: 5060,
        name: '听评课',
        icon: 'listen',
        children: [
          {
            id: 5061,
            name: '我的评课',
            icon: 'evaluate',
            route: '/pages/listen/remarkList',
            component: 'listenRemarkList',
          },
          {
            id: 5062,
            name: '听课列表',
            icon: 'listen',
            route: '/pages/listen/listen',
            component: 'listenListen',
          },
          {
            id: 5063,
            name: '课程发布',
            icon: 'openLesson',
            route: '/pages/listen/addListen',
            component: 'listenAddListen',
          },
          { id: 5064, name: '发布的课程', icon: 'record', route: '/pages/listen/mycourse' },
          {
            id: 5065,
            name: '评课考核',
            icon: 'statistics',
            route: '/pages/listen/courseExamine',
            component: 'listenCourseExamine',
          },
        ],
      },
      {
        id: 5510,
        name: '日常检查',
        icon: 'inspection',
        children: [
          {
            id: 5511,
            name: '日常检查',
            icon: 'inspection',
            route: '/pages/examine/class',
            component: 'examineClass',
          },
          {
            id: 5512,
            name: '班级日常检查',
            icon: 'class',
            route: '/pages/examine/addClass',
            component: 'examineAddClass',
          },
          {
            id: 5513,
            name: '教职工日常检查',
            icon: 'evaluate',
            route: '/pages/examine/teacher',
            component: 'examineTeacher',
          },
          {
            id: 5514,
            name: '我的日常考核',
            icon: 'profile',
            route: '/pages/examine/dayliyCheck',
            component: 'examineDayliyCheck',
          },
          { id: 5515, name: '教职工日常列表', icon: 'record', route: '/pages/examine/teacherList' },
          { id: 5516, name: '我的教职工检查', icon: 'confirm', route: '/pages/examine/teacherDetail' },
          {
            id: 5518,
            name: '宿舍日常管理',
            icon: 'dormitory',
            route: '/pages/examine/quarters',
            component: 'examineQuarters',
          },
          { id: 5517, name: '宿舍日常列表', icon: 'dormitory', route: '/pages/examine/quartersList' },
        ],
      },
    ],
  },
  {
    name: '工作量',
    children: [
      {
        id: 5310,
        name: '本人工作量',
        icon: 'workload',
        children: [
          {
            id: 5311,
            name: '工作量上报',
            icon: 'workload',
            route: '/pages/report/report',
            component: 'ownPeopleReport',
          },
          {
            id: 5312,
            name: '本人工作量列表',
            icon: 'record',
            route: '/pages/report/reportList',
            component: 'ownPeopleReportList',
          },
          {
            id: 5313,
            name: '本人月度统计',
            icon: 'statistics',
            route: '/pages/report/month',
            component: 'ownPeopleReportMonth',
          },
        ],
      },
      {
        id: 5320,
        name: '部门工作量',
        icon: 'departments',
        children: [
          {
            id: 5321,
            name: '部门工作量上报',
            icon: 'departments',
            route: '/pages/report/reportDept',
            component: 'deptReport',
          },
          {
            id: 5322,
            name: '部门工作量列表',
            icon: 'record',
            route: '/pages/report/deptList',
            component: 'deptReportList',
          },
          {
            id: 5323,
            name: '部门月度统计',
            icon: 'statistics',
            route: '/pages/report/deptMonth',
            component: 'deptReportMonth',
          },
        ],
      },
      { id: 5331, name: '工作量信息', icon: 'paper', route: '/pages/report/peopleList' },
      { id: 5332, name: '工作量信息详情', icon: 'publish', route: '/pages/report/peopleListDetails' },
      { id: 5333, name: '工作量审批', icon: 'approval', route: '/pages/report/reportApprove?id=26001' },
    ],
  },
  {
    name: '校园服务',
    children: [
      {
        id: 5430,
        name: '公车使用',
        icon: 'car',
        children: [
          {
            id: 5431,
            name: '用车申请',
            icon: 'car',
            route: '/pages/vehicle/apply',
            component: 'vehicleApply',
          },
        ],
      },
      {
        id: 5440,
        name: '私车公用',
        icon: 'privateCar',
        children: [
          {
            id: 5441,
            name: '私车公用申请',
            icon: 'privateCar',
            route: '/pages/privateShare/apply',
            component: 'privateShareApply',
          },
        ],
      },
      { id: 5451, name: '补贴申请', icon: 'subsidy', route: '/pages/subsidy/index' },
      { id: 5452, name: '报告厅申请', icon: 'hall', route: '/pages/letureHall/index' },
      { id: 5453, name: '校外人员申请', icon: 'offVisitor', route: '/pages/offVisitors/add' },
      {
        id: 5410,
        name: '访客登记',
        icon: 'visitor',
        children: [
          {
            id: 5411,
            name: '访客记录',
            icon: 'visitor',
            route: '/pages/visitor/addVistor',
            component: 'visitorAddVistor',
          },
        ],
      },
      {
        id: 5420,
        name: '访客列表',
        icon: 'record',
        children: [
          {
            id: 5421,
            name: '访客列表',
            icon: 'record',
            route: '/pages/visitor/index',
            component: 'visitorIndex',
          },
        ],
      },
    ],
  },
]

/** What staff do for students, on a tab of its own. */
const studentWork: Menu[] = [
  { id: 4404, name: '班级学生', icon: 'students', route: '/pages/class/class' },
  { id: 4405, name: '信息调整', icon: 'adjust', route: '/pages/class/adjustList' },
  ...studentModules.map((menu): Menu => ({ ...menu, type: 'N' })),
  {
    id: 4450,
    name: '作业',
    icon: 'homework',
    type: 'N',
    children: [
      { id: 4451, name: '作业列表', icon: 'homework', route: '/pages/homeWork/homeWork' },
      { id: 4452, name: '亲子作业', icon: 'family', route: '/pages/homeWork/addHomeWork' },
    ],
  },
  { id: 4406, name: '学生奖惩', icon: 'rewards', route: '/pages/student/rewards/add' },
  { id: 4401, name: '班级课表', icon: 'timetable', route: '/pages/course/classCourse' },
  {
    id: 4402,
    name: '班级事务',
    icon: 'class',
    type: 'N',
    children: [
      { id: 4411, name: '班级课表', icon: 'timetable', route: '/pages/course/classCourse' },
      { id: 4412, name: '校园食谱', icon: 'recipe', route: '/pages/student/schoolRecipe/schoolRecipe' },
    ],
  },
  { id: 4403, name: '校园食谱', icon: 'recipe', route: '/pages/student/schoolRecipe/schoolRecipe' },
]

/** What students and parents use. */
const familyGroups: Group[] = [
  {
    name: '在校生活',
    children: [
      { id: 4501, name: '校园食谱', icon: 'recipe', route: '/pages/student/schoolRecipe/schoolRecipe' },
      { id: 4502, name: '班级课表', icon: 'timetable', route: '/pages/course/classCourse' },
      { id: 4503, name: '通讯录', icon: 'contacts', route: '/pages/studentContact/index' },
      { id: 4506, name: '成长档案', icon: 'growth', route: '/pages/archives/develop' },
      { id: 4510, name: '作业', icon: 'homework', route: '/pages/stuHomeWork/homeWork' },
      { id: 4508, name: '学生请假', icon: 'leave', route: '/pages/student/stuLeave/addLeave' },
      { id: 4509, name: '请假列表', icon: 'leaveRecord', route: '/pages/student/stuLeave/index' },
      { id: 4507, name: '班级动态', icon: 'dynamics', route: '/pages/archives/classDynamic' },
    ],
  },
  {
    name: '成绩',
    children: [
      { id: 4531, name: '我的成绩', icon: 'scores', route: '/pages/entry/myGrade' },
      { id: 4532, name: '成绩查询', icon: 'analysis', route: '/pages/entry/stuFind' },
      { id: 4533, name: '学生成绩单', icon: 'transcript', route: '/pages/archives/studentGrade' },
    ],
  },
  {
    name: '更多服务',
    children: [
      { id: 4513, name: '校长信箱', icon: 'mailbox', route: '/pages/index/mailboxList' },
      { id: 4514, name: '保险理赔', icon: 'claim', route: '/pages/stuInsure/info' },
      { id: 4504, name: '意见反馈', icon: 'mailbox', route: '/pages/index/feedModal' },
      {
        id: 4505,
        name: '家校服务',
        icon: 'notice',
        type: 'N',
        children: [
          { id: 4511, name: '校园食谱', icon: 'recipe', route: '/pages/student/schoolRecipe/schoolRecipe' },
          { id: 4512, name: '通讯录', icon: 'contacts', route: '/pages/studentContact/index' },
        ],
      },
    ],
  },
  {
    name: '相册',
    children: [
      { id: 4521, name: '学生相册', icon: 'album', route: '/pages/archives/pupilPhoto' },
      { id: 4522, name: '班级相册', icon: 'class', route: '/pages/archives/selectClassPhoto' },
    ],
  },
]

/**
 * These stand apart from the menus: they are not in `all`, so neither the check at load nor the
 * test for a screen applies to them, and a wrong icon or route is not caught here. They are shown
 * in this order, not by number, which puts 群组 before 我的. Their routes have no leading slash,
 * unlike those of the menus. `as const` keeps the icon names as exact types instead of plain
 * strings.
 */
const tabs = [
  { id: 4840, name: '学校服务', icon: 'home', route: 'pages/index/index' },
  { id: 4841, name: '学生管理', icon: 'students', route: 'pages/index/indexTeaStu' },
  { id: 4842, name: '通讯录', icon: 'contacts', route: 'pages/telBook/deptList' },
  { id: 4844, name: '群组', icon: 'groups', route: 'pages/index/groupModal' },
  { id: 4843, name: '我的', icon: 'me', route: 'pages/index/myself' },
] as const

/**
 * Puts each entry directly before all that lies below it, to any depth: 4420 is followed by 4421,
 * 4422, 4423 and 4424. The entries are passed on as they are, not copied, and keep their own
 * `children`.
 */
const flat = (menus: Menu[]): Menu[] => menus.flatMap((menu) => [menu, ...flat(menu.children ?? [])])
/**
 * Staff menus come first, then the work for students, then the family menus, and a lookup by
 * number takes the first match. The student modules are in here twice, once from the staff groups
 * and once as copies with type "N". Both share the same `children`, so it makes no difference to
 * `below` which of the two it meets. The list is made once, when the module loads, and holds
 * entries without a screen as well.
 */
const all = flat([
  ...staffGroups.flatMap(({ children }) => children),
  ...studentWork,
  ...familyGroups.flatMap(({ children }) => children),
])

/** A slip would show much later: as a missing picture, or as what lies below another entry. */
export function checkMenus(menus: Menu[]) {
  // Expects a list that is already flat: it looks at the entries given and does not go down into
  // their children. Each entry is compared with the whole list, so a clash is found wherever the
  // two stand.
  for (const { id, name, icon } of menus) {
    // Comes first because `menuIcon` is later called with this very key, and only when a page with
    // the entry is asked for.
    if (!hasMenuIcon(icon)) throw new Error(`menu ${id} ${name}: icons.ts has no menu icon "${icon}"`)
    // A number that occurs twice is allowed as long as the name is the same, for 4420 学生请假 stands
    // both in the staff groups and among the work for students. If 请假 were given 4420 as well, the
    // names would differ and the load would stop. Routes and icons are not compared.
    const other = menus.find((menu) => menu.id === id && menu.name !== name)
    // Both names are given so that either entry can be found in the lists. The first slip ends the
    // check; a second one shows only after the first is mended.
    if (other) throw new Error(`two menus have id ${id}: ${name} and ${other.name}`)
  }
}
// Runs while the module loads, after `all` is complete and before anybody can call `makeMenus`. A
// slip thus keeps everything that imports this module from starting, and does not wait for a
// request.
checkMenus(all)

/** An entry is offered once its page, or one below it, has a screen. */
const isBuilt = ({ route, children }: Menu): boolean =>
  children ? children.some(isBuilt) : existsSync(`src${route!.split('?')[0]}.vue`)

/**
 * Needs only the file store of the school, since the menus themselves are constants of the module.
 * Nothing is remembered between calls: lists, addresses and the test for a screen are worked out
 * anew each time, so a page added under `src` is offered without a restart.
 */
export function makeMenus({ files }: School) {
  // Registers the picture and returns what goes into the address after `/files/`. It runs for each
  // entry on each call, and many entries share an icon, so the store has to accept the same path
  // again and again. The drawing is handed over as a function, not as finished text.
  const picture = (path: string, draw: () => string) => files.add(path, 'image/svg+xml', draw)

  /** An entry as the app reads it; its picture's address is complete. */
  const entry = (origin: string) => (menu: Menu) => ({
    id: menu.id,
    name: menu.name,
    bg_icon: `${origin}/files/${picture(`menus/${menu.icon}.svg`, () => menuIcon(menu.icon))}`,
    bg_icon2: null,
    route: menu.route ?? null,
    type: menu.type ?? 'M',
    url: null,
    code: `menu-${menu.id}`,
    form_type_id: null,
    conpomtent_name: menu.component ?? null,
  })
  // The filter has to come first, so that no picture is registered for an entry that is not
  // offered. A page is looked up under the working directory without its query:
  // `/pages/workflow/list?active=2` needs `src/pages/workflow/list.vue`. For an entry with
  // children only those are asked, never its own route, so 5001 is offered as soon as one of its
  // pages exists. The result is a single level; children are left out and must be fetched with
  // `below`.
  const entries = (menus: Menu[], origin: string) => menus.filter(isBuilt).map(entry(origin))
  // Empty groups can be told only after the entries are filtered, which is why the test for length
  // comes last. A group whose pages all lack a screen vanishes with its heading, and the app gets
  // no title with nothing under it.
  const groups = (list: Group[], origin: string) =>
    list
      .map(({ name, children }) => ({ name, children: entries(children, origin) }))
      .filter(({ children }) => children.length)
  // Drops the headings and joins the entries in the order of the groups, for pages that show one
  // plain row. Modules stay closed here; what lies below them is not added.
  const inGroups = (list: Group[]) => list.flatMap(({ children }) => children)
  /** Entries with all below them, each with the name of what it stands in. */
  const within = (module_name: string, menus: Menu[]): (Menu & { module_name: string })[] =>
    menus
      .filter(isBuilt)
      .flatMap((menu) => [{ ...menu, module_name }, ...within(menu.name, menu.children ?? [])])

  // Apart from `staffHome` and `familyHome`, the lists are named like the constants they read.
  // Inside these functions the bare name still means the constant above, because a property of an
  // object is not a name in scope. Each function takes the origin with the call, so the same menus
  // can be served under different addresses.
  return {
    // Gives the same entries as `staffGroups` in the same order, only without headings and with no
    // limit on their number.
    staffHome: (origin: string) => entries(inGroups(staffGroups), origin),
    // A student module appears here with type "M", the value filled in when an entry names none,
    // although the copy of it in `studentWork` says "N".
    staffGroups: (origin: string) => groups(staffGroups, origin),
    // This list has no headings. Its modules are marked "N" in the constant, so they open the page
    // with their sub-menus; the mark is set on a copy, which leaves the module in the staff groups
    // unchanged.
    studentWork: (origin: string) => entries(studentWork, origin),
    // Cuts after the filter, so the seven places go to entries that really have a screen. With
    // every page in place these are the first seven of 在校生活, up to 请假列表, and 班级动态 is left out. If
    // one of the seven had no screen, 班级动态 would move up. Cutting first would leave gaps instead.
    familyHome: (origin: string) => entries(inGroups(familyGroups), origin).slice(0, 7),
    // Has no limit, so entries that the home page cuts off can still be reached here.
    familyGroups: (origin: string) => groups(familyGroups, origin),
    // Answers for the page of a module, with its name as the title and one level of entries. A
    // module inside a module would take a further call with its own number.
    below(id: unknown, origin: string) {
      // Searches the full list and not just what is offered, so a module is found even while none
      // of its pages has a screen. The number arrives with an unknown type, so it goes through
      // `same` and not a plain comparison.
      const parent = all.find((menu) => same(menu.id, id))
      // An unknown number is no error: the name is empty and so is the list. A plain page such as
      // 4107 gives its name with an empty list, since it has no children.
      return { name: parent?.name ?? '', menus: entries(parent?.children ?? [], origin) }
    },
    /** What staff find by its name; an entry that is offered in two places once. */
    search(name: unknown, origin: string) {
      // Covers the staff side only; family menus are not searched. `within` adds each entry
      // together with all below it and drops a module without any screen along with its whole
      // branch. 学生请假 comes up twice here, first under 学生 and then under 学生管理, and so do its pages,
      // both times under 学生请假.
      const offered = [
        ...staffGroups.flatMap((group) => within(group.name, group.children)),
        ...within('学生管理', studentWork),
      ]
      // A map keeps the last value set for a key, so the list is turned round to let the first
      // occurrence win: 4420 is set from the work for students and then overwritten by the staff
      // entry, so it reports 学生 as its module. Its place in the map, however, is that of the first
      // setting. Turning the list in place harms nothing, as it was made for this call.
      const found = new Map(offered.reverse().map((menu) => [menu.id, menu]))
      // Turned back, the entries run in their usual order again, except that one offered twice
      // stands where its later occurrence was. The name is matched as a plain part of the text,
      // and an empty one matches every entry. Only equal numbers were merged, not equal names:
      // 班级课表 can come up three times, as 4202, 4401 and 4411.
      return [...found.values()]
        .reverse()
        .filter((menu) => menu.name.includes(String(name)))
        .map((menu) => ({ ...entry(origin)(menu), module: { module_name: menu.module_name } }))
    },
    // All five tabs are returned on each call, whether or not their pages exist, because nothing
    // filters them as `entries` does for the menus.
    tabs: (origin: string) =>
      tabs.map(({ id, name, icon, route }) => {
        // The two states need different paths, or one drawing would stand for both: 学校服务 has
        // `menus/tab-home.svg` and `menus/tab-home-on.svg`. The prefix `tab-` keeps them apart
        // from the menu pictures, since a key such as `students` is used for both a tab and a
        // menu.
        const address = (selected: boolean) =>
          `${origin}/files/${picture(`menus/tab-${icon}${selected ? '-on' : ''}.svg`, () => tabIcon(icon, selected))}`
        // The first picture is for a tab at rest, the second for the selected one. Menu entries
        // carry the same two fields but leave the second null, as they have no selected state.
        return { id, name, route, bg_icon: address(false), bg_icon2: address(true) }
      }),
  }
}
