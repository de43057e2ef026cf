import { reactive } from 'vue'
import type { FileList } from '@/common/request/endpoints/homeWorkApi'
import { allSettled, useUploads } from '@/common/use/useUploads'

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
  mark,
}: {
  /** of a draft: files of any size, and pictures one at a time */
  draft?: boolean
  /** pictures and videos of any size */
  anySize?: boolean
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
    set: (stored: Partial<WorkFiles>) => kinds.forEach((kind) => all[kind].set(storedPaths(stored[kind]))),
    paths: () => ({ pic: pic.paths(), video: video.paths(), doc: doc.paths() }),
    isEmpty: () => kinds.every((kind) => !all[kind].entries.length),
    settled: () => allSettled(Object.values(all)),
  })
}
export type WorkUploads = ReturnType<typeof useWorkFiles>
