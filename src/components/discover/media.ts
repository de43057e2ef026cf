import type { Id } from '@/common/types'

/** A photo or video of a class post. */
export interface Medium {
  /** 1 picture, 2 video */
  type: Id
  img: string
  /** the picture that stands for a video */
  cover_img?: string | null
  id?: Id
  /** the post */
  class_data_id?: Id
  /** 1 in the child's own album, 2 not */
  is_exists?: Id
}
