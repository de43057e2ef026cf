import type { Id } from '@/common/types'
import { get } from '../endpoint'

/** A kind of certificate that a post asks for, with the pictures handed in so far. */
export interface CertificateKind {
  type_name: string
  /** 1: at least one picture has to be handed in */
  is_required?: Id
  /** the most pictures; one without it */
  number?: Id | null
  path_img: string[] | null
}

export const post = {
  fileList: get<CertificateKind[]>('/sso-teacher#/teacher/teacherInfo/file_list_by_post'),
}
