import { reactive } from 'vue'
import type { PostMedium } from '@/common/request/endpoints/classPosts'
import type { FileList } from '@/common/request/endpoints/homeWorkApi'
import { allSettled, useUploads } from '@/common/use/useUploads'
import { storedFile } from '@/common/utils/files'
import { encode } from '@/common/utils/text'
import { openPage } from '@/platform/pages'

/** Stored paths, which come as a list or as the JSON text of one; anything else is no file. */
export function storedPaths(files: FileList | undefined): string[] {
  if (typeof files !== 'string') return Array.isArray(files) ? files.filter(Boolean) : []
  try {
    return storedPaths(JSON.parse(files || '[]') as string[])
  } catch {
    return []
  }
}
/** A picture or video that came with a change ends in a mark. */
export const isNew = (path: string) => path.includes('?')
export const plainPath = (path: string) => path.split('?')[0]!
export const fileName = (path: string) => plainPath(path).split('/').pop() ?? ''

export const showDocument = (path: string) =>
  openPage('/pages/homeWork/webView', { url: encode(storedFile(plainPath(path))) })
/** A video as `preview-modal` plays it. */
export const filmAt = (path: string): PostMedium => ({
  id: 0,
  class_data_id: 0,
  type: 2,
  img: plainPath(path),
  cover_img: '',
})

interface WorkFiles {
  pic: FileList
  video: FileList
  doc: FileList
}

/**
 * The pictures, videos and documents of a homework or a submission, uploaded as soon as they are picked.
 *
 *     const files = useWorkFiles()
 *     files.set(stored)
 *     <AttachmentRows :files="files" />
 *     if (await files.settled()) await save({ ...form, ...files.paths() })
 */
export function useWorkFiles({
  draft,
  anySize = draft,
  mark = () => '',
}: {
  /** of a draft: files of any size, and pictures one at a time */
  draft?: boolean
  /** pictures and videos of any size */
  anySize?: boolean
  /** what the path of a new picture or video ends in */
  mark?: () => string
} = {}) {
  const common = { asFile: true, allOrNone: true, max: Infinity }
  const pic = useUploads({ kind: 'image', atOnce: draft ? 1 : 9, anySize, mark, ...common })
  const video = useUploads({ kind: 'video', atOnce: 1, anySize, mark, ...common })
  const doc = useUploads({ kind: 'file', anySize: draft, ...common })
  const all = { pic, video, doc }
  const kinds = Object.keys(all) as (keyof typeof all)[]
  return reactive({
    ...all,
    /** Puts stored files before those that were added meanwhile, which come with a change then. */
    set(stored: Partial<WorkFiles>) {
      for (const kind of kinds) {
        const paths = storedPaths(stored[kind])
        const added = all[kind].entries.splice(0).filter(({ path }) => !paths.includes(path))
        for (const entry of added) if (entry.path && kind !== 'doc') entry.path += mark()
        all[kind].set(paths)
        all[kind].entries.push(...added)
      }
    },
    /** What has arrived outlasts its page, as with `useUploads`. */
    kept: () => ({ pic: pic.kept(), video: video.kept(), doc: doc.kept() }),
    putBack(kept: Record<keyof typeof all, ReturnType<typeof pic.kept>>) {
      for (const kind of kinds) all[kind].putBack(kept[kind])
    },
    paths: () => ({ pic: pic.paths(), video: video.paths(), doc: doc.paths() }),
    isEmpty: () => kinds.every((kind) => !all[kind].entries.length),
    settled: () => allSettled(Object.values(all)),
  })
}
export type WorkUploads = ReturnType<typeof useWorkFiles>
