interface ApplicationKind {
  /** as approvers read it: "叶轻舟的请假申请" */
  name: string
  /** on the approval page the row "附件" shows its pictures */
  hasPictures?: true
  /** its filing is answered by `code` 200, that of the others by `success` */
  answersByCode?: true
}

/**
 * Every kind of application by its number, the `flow_type` under which it is filed. A new one goes to the end: the
 * numbers that are missing here belong to the services. The local school reads this table, too.
 */
const kinds = {
  1: { name: '入职登记' },
  2: { name: '岗位变动' },
  3: { name: '离职' },
  4: { name: '工作量' },
  5: { name: '工作经历' },
  6: { name: '发明专利' },
  7: { name: '学术著作' },
  8: { name: '学术论文' },
  9: { name: '课题' },
  10: { name: '职称' },
  11: { name: '学历' },
  15: { name: '请假', answersByCode: true },
  16: { name: '外出', answersByCode: true },
  17: { name: '销假', answersByCode: true },
  18: { name: '转正' },
  19: { name: '续签合同' },
  21: { name: '用车' },
  22: { name: '私车公用' },
  23: { name: '招聘', answersByCode: true },
  24: { name: '补卡' },
  25: { name: '加班' },
  26: { name: '校外人员入校', answersByCode: true },
  27: { name: '教师考核', hasPictures: true },
  28: { name: '班级考核', hasPictures: true },
  29: { name: '补贴' },
  30: { name: '学生请假', hasPictures: true },
  31: { name: '学生奖惩', hasPictures: true, answersByCode: true },
  32: { name: '报告厅' },
} satisfies Record<number, ApplicationKind>
export const applicationKinds: Record<number, ApplicationKind | undefined> = kinds
/** What a form may file under: a number that is not in the table is no number for it. */
export type ApplicationNumber = keyof typeof kinds

/** Kinds that some screens treat in their own way. */
export const ONBOARDING = 1
export const RESIGNATION = 3
export const RENEWAL = 19
export const TEACHER_SCORES = 27
export const CLASS_SCORES = 28
