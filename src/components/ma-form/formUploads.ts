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

type Picture = string | { path_url?: string; path?: string } | null
const pathOf = (picture: Picture) =>
  typeof picture === 'string' ? picture : (picture?.path_url ?? picture?.path ?? '')

/** The paths in the value of an upload field: a list of pictures or a text, which joins several by ",". */
export function storedPictures(value: unknown, { max_num }: FormField): string[] {
  const pictures = typeof value === 'string' && Number(max_num) > 1 ? value.split(',') : [value ?? []].flat()
  return (pictures as Picture[]).map(pathOf).filter(Boolean)
}

/** Turns the value of an upload field into entries that can be edited. */
export function takeUploads(record: Record<string, unknown>, field: FormField) {
  const { name_code, max_num } = field
  const uploads = uploadsOf(record)
  const value = record[name_code]
  const known = uploads.get(name_code)
  // Drawn again with what the user picked: everything stays, also what is still uploading.
  if (known && toRaw(value) === toRaw(known.entries)) return
  const fresh = useUploads({ kind: 'image', max: Number(max_num) || 1 })
  fresh.set(storedPictures(value, field))
  uploads.set(name_code, fresh)
  record[name_code] = fresh.entries
}
