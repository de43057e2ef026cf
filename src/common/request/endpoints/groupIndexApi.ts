import { del, get, post, put } from '../endpoint'

export const groupIndexApi = {
  /** the user's groups, and how many of their messages are unread */
  index: get<{ msg_num: number }>('/sso-teacher#/teacher/teacherGroup/me_index'),
  me_index: get('/sso-teacher#/teacher/teacherGroupMsg/me_index'),
  group_state: get('/sso-teacher#/teacher/teacherGroupInfo/group_state'),
  save: post('/sso-teacher#/teacher/teacherGroupInform/save'),
  affirm: put('/sso-teacher#/teacher/teacherGroupInform/affirm'),
  update: put('/sso-teacher#/teacher/teacherGroupMsg/update'),
  msgIndex: get('/sso-teacher#/teacher/teacherGroupMsg/index'),
  groupFond: get('/sso-teacher#/teacher/teacherGroup/group_fond'),
  peopelInfo: get('/sso-teacher#/teacher/teacherGroupInfo/index'),
  peopelDel: del('/sso-teacher#/teacher/teacherGroupInfo/delete'),
  teacherList: get('/sso-teacher#/teacher/teacherInfo/get_list'),
  saveMember: post('/sso-teacher#/teacher/teacherGroupInfo/save'),
  updateName: put('/sso-teacher#/teacher/teacherGroup/update'),
  updateState: put('/sso-teacher#/teacher/teacherGroupInfo/update'),
}
