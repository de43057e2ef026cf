import type { AlbumMonth, PostMedium } from '@/common/request/endpoints/classPosts'

/** The first ending that names a kind of file counts: 2024.05.01.mp4 is a video. */
const ending = /\.(?:(mp4|mov|m4v|webm)|jpe?g|png|gif|webp|bmp|heic|svg)\b/i

/** An entry of a child's own album; only its path tells what it is. */
export const albumMedium = ({ id, url }: AlbumMonth['class_img'][number]): PostMedium => ({
  id,
  img: url,
  type: ending.exec(url)?.[1] ? 2 : 1,
})
