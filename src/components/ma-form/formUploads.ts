import { toRaw } from 'vue'
import { type Uploads, useUploads } from '@/common/use/useUploads'
import type { FormField } from '@/common/types'

/** Several forms may show one record: its upload fields belong to the record, not to the form that drew them. */
const byRecord = new WeakMap<object, Map<string, Uploads>>()

export function uploadsOf(record: object) {
  const raw = toRaw(record)
  const found = byRecord.get(raw) ?? new Map<string, Uploads>()
  byRecord.set(raw, found)
  return found
}

type Picture = string | { path_url?: string; path?: string }
const pathOf = (picture: Picture) =>
  typeof picture === 'string' ? picture : (picture.path_url ?? picture.path ?? '')

/** Turns the value of an upload field, a text of paths or a list of pictures, into entries that can be edited. */
export function takeUploads(record: Record<string, unknown>, { name_code, max_num }: FormField) {
  const uploads = uploadsOf(record)
  const value = record[name_code]
  const known = uploads.get(name_code)
  // Drawn again with what the user picked: everything stays, also what is still uploading.
  if (known && toRaw(value) === toRaw(known.entries)) return
  const fresh = useUploads({ kind: 'image', max: max_num || 1 })
  fresh.set(Array.isArray(value) ? (value as Picture[]).map(pathOf) : typeof value === 'string' ? value : '')
  uploads.set(name_code, fresh)
  record[name_code] = fresh.entries
}
