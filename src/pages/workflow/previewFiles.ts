import { openPage } from '@/platform/pages'
import { storage } from '@/platform/storage'

/** Opens the preview page on stored files: a document by its path, pictures as a list of paths or joined by ",". */
export function previewFiles(files: string | string[]) {
  storage.set('pdf', typeof files === 'string' && files.includes(',') ? files.split(',') : files)
  return openPage('/pages/workflow/ifreamModal')
}
