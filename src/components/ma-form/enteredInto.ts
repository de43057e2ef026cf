import { reactive } from 'vue'
import { merged, mergedWhole } from '@/common/merged'
import type { FormField } from '@/common/types'
import { isLocalFile } from '@/platform/files'
import { storedPictures } from './formUploads'
import type { FormRecord } from './useServerForm'

/** JSON forgets what is undefined, but a choice that was taken back stays so. A signature means nothing later. */
const plain = (values: FormRecord): FormRecord =>
  JSON.parse(
    JSON.stringify(values, (_, value: unknown) => (isLocalFile(value) ? undefined : (value ?? null))),
  )

/**
 * What is entered into a record that forms lay these fields over, apart from what it says by itself. `keep` of `usePage`
 * puts it back before they do:
 *
 *     keep('file', { entered: enteredInto(record, fields) })
 */
export function enteredInto(given: FormRecord, fields: FormField[]) {
  const record = reactive(given)
  const uploads = fields.filter(({ select_code }) => select_code === 'upload')
  /** The values with each upload field as a list of paths, however it is written. */
  const inLists = (values: FormRecord): FormRecord => ({
    ...values,
    ...Object.fromEntries(
      uploads.map((field) => [field.name_code, storedPictures(values[field.name_code], field)]),
    ),
  })
  const before = plain(inLists(record))

  return {
    kept: () => ({ before, here: plain(inLists(record)) }),
    putBack(kept: { before: FormRecord; here: FormRecord }) {
      Object.assign(record, merged(kept.before, before, kept.here))
    },
    /** The values of the form as they are filed over the newest record: with what somebody else has corrected since. */
    over(newest: FormRecord, values: FormRecord): FormRecord {
      const [theirs, own] = [newest, values].map(inLists)
      const whole = mergedWhole(before, theirs!, own!)
      const paths = uploads.map(({ name_code: code, max_num }) => {
        // Only what both have added may be too much.
        const stored = [theirs, own].map((one) => (one![code] as string[]).length)
        const room = Math.max(Number(max_num) || 1, ...stored)
        return [code, (whole[code] as string[]).slice(-room).join(',')]
      })
      return { ...whole, ...Object.fromEntries(paths) }
    },
  }
}
