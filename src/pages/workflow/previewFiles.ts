import { openPage } from '@/platform/pages'
import { storage } from '@/platform/storage'

/** Opens the preview page on stored files: a document by its path, pictures as a list of paths. */
export function previewFiles(files: string | string[]) {
  storage.set('pdf', files)
  return openPage('/pages/workflow/ifreamModal')
}
