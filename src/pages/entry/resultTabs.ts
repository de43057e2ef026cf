/** What a family or a teacher reads of one student's exams. */
export const resultTabs = [
  { id: 1, name: '成绩单' },
  { id: 2, name: '成绩分析' },
] as const
