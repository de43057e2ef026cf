/** The kinds of entries in a child's feed, and the page that one of them opens. */
export const dynamicKinds = [
  { id: 1, name: '班级动态', page: '/pages/archives/classDynamic' },
  { id: 2, name: '学生请假', page: '/pages/student/stuLeave/addLeave' },
  { id: 3, name: '作业管理', page: '/pages/stuHomeWork/workInfo' },
  { id: 4, name: '校园食谱', page: '/pages/student/schoolRecipe/schoolRecipe' },
]
