import type { Id, Option, PagedList } from '@/common/types'
import { del, get, post } from '../endpoint'

/** A picture or video of a class post. */
export interface PostMedium {
  id?: Id
  /** the post */
  class_data_id?: Id
  /** 1 picture; the class posts call every other one a video, the student home only 2 */
  type: Id
  img: string
  /** the picture that stands for a video */
  cover_img?: string | null
  /** for families: 1 in the child's own album, 2 not */
  is_exists?: Id
}
export interface ClassPost {
  class_data_id: Id
  /** 2: its day has more posts than the feed shows */
  type?: Id
  teacher_name?: string | null
  teacher_title?: string | null
  created_at: string
  /** its day */
  created_ats?: string
  /** the text */
  name?: string | null
  /** the first media; `conceal_count` more belong to it */
  url?: PostMedium[] | null
  conceal_count?: number
  /** 1: the signed-in teacher may delete it */
  delete_out?: Id
}
/** The posts of one day. */
export interface ClassPostDay {
  created_ats: string
  type?: Id
  class_img?: ClassPost[] | null
}
export interface ClassAlbum extends Option {
  remark?: string | null
  /** the cover */
  img?: string | null
  /** how many pictures are in it */
  num: number
}
/** What a teacher publishes for a class. */
export interface ClassPostForm {
  name: string
  class_id?: Id
  year_id?: Id
  school_id?: Id
  teacher_id?: Id
  class_type_id?: Id
  /** the album; the services choose one when it is missing */
  class_classify_id?: Id
  class_img: { url: string; size: number }[]
  class_video: { url: string; size: number; cover_img: string }[]
  /** the students named in it, joined by commas */
  student_id: string
}

/** One month of a child's own album. */
export interface AlbumMonth {
  created_ats: string
  year_m?: string
  class_img: { id: Id; url: string }[]
}
/** Pictures of the class that a family can take over. */
export interface ClassPictures {
  title: string
  img: { img: string; checked?: boolean }[]
}

export const classPosts = {
  /** the classes of the signed-in teacher with the number of their pictures */
  getTeacherClassImg: get<(Option & { img_num: number })[]>('/api/teacherInfo/teacher_class_img'),
  classClassifyList: get<PagedList<ClassAlbum>>('/sso-student#/student/classClassify/move_index'),
  /** the posts of an album; an empty list when there are none, as in `yearClassImgListInfo` */
  getClassImgList: get<PagedList<ClassPost>>('/api/classManagement/class_img_list'),
  /** the newest posts of each day */
  newGetClassImgList: get<PagedList<ClassPost>>('/api/classManagement/class_img_list_sky'),
  /** all posts of a day */
  yearClassImgListInfo: get<PagedList<ClassPostDay>>('/api/classManagement/class_img_list'),
  /** one post with all its media */
  classImgListInfo: get<
    Pick<ClassPost, 'teacher_name' | 'created_at' | 'name'> & { img?: PostMedium[] | null }
  >('/api/classManagement/class_img_info'),
  getClassImgInfo: get<{ img?: PostMedium[] | null }>('/api/classManagement/class_img_info'),
  classClassifyType: get<Option[]>('/sso-student#/student/classType/get_list'),
  getAddClassSave: post('/sso-student#/student/ClassPublish/save'),
  delete: del('/sso-student#/student/ClassPublish/delete'),

  // the child's own album
  getStudentImgList: get<AlbumMonth[]>('/api/classManagement/student_img_list'),
  /** of one month */
  getStudentImgInfo: get<AlbumMonth['class_img']>('/api/classManagement/student_img_info'),
  getClassImgListData: get<ClassPictures[]>('/api/classManagement/class_img_list_data'),
  /** puts one picture or video of a post into it */
  addInMy: post('/api/classManagement/student_save_img'),
  /** puts pictures into it, under a date */
  getAddStudentSaveImg: post('/api/classManagement/student_save_img'),
  studentDeleteImg: del('/api/classManagement/student_delete_img'),
}
