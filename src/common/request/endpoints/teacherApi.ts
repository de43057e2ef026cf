import { get, post } from '../endpoint'

export const teacherApi = {
  list: get('/api/teacherInfo/getTeacherList'),
  deptTree: get('/system/dept/tree'),
  postList: get('/system/post/list'),
  myList: get('/work/process/my_list'),
  exampleSave: post('/work/process/example'),
  okList: get('/work/process/my_ok_list'),
  getSendList: get('/work/process/my_send_list'),
  getCopyList: get('/work/log/copy_list'),
}
