import { reactive, shallowRef } from 'vue'
import { isAlike, merged, mergedWhole, overNewest } from '@/common/merged'
import type { FormField } from '@/common/types'
import { tellOn } from '@/platform/dialogs'
import { isLocalFile } from '@/platform/files'
import { topPage } from '@/platform/pages'
import { storedPictures, uploadsOf } from './formUploads'
import type { FormRecord } from './useServerForm'

/** JSON forgets what is undefined, but a choice that was taken back stays so. A signature means nothing later. */
const plain = (values: FormRecord): FormRecord =>
  JSON.parse(
    JSON.stringify(values, (_, value: unknown) => (isLocalFile(value) ? undefined : (value ?? null))),
  )

interface Base {
  /** what changes are compared with */
  before: FormRecord
  /** what was stored until `before` went out, as long as nobody knows what of it was filed */
  earlier?: FormRecord
}
/** A service may file one group alone: what is stored as it was earlier is still a change. */
function filedOf({ before, earlier }: Base, stored: FormRecord): FormRecord {
  if (!earlier) return before
  return Object.fromEntries(
    Object.entries(before).map(([code, value]) => [
      code,
      isAlike(stored[code], earlier[code]) ? earlier[code] : value,
    ]),
  )
}

/**
 * What is entered into a record that forms lay these fields over, apart from what it says by itself. `keep` of `usePage`
 * puts it back before they do:
 *
 *     keep('file', { entered: enteredInto(record, fields) })
 *
 * Where the form stays open after a saving, `earlier` is what was stored until then, and `readAgain` takes what is now.
 */
export function enteredInto(given: FormRecord, fields: FormField[], earlier?: FormRecord) {
  const record = reactive(given)
  const uploads = fields.filter(({ select_code }) => select_code === 'upload')
  /** The values with each upload field as a list of paths, however it is written. */
  const inLists = (values: FormRecord): FormRecord => ({
    ...values,
    ...Object.fromEntries(
      uploads.map((field) => [field.name_code, storedPictures(values[field.name_code], field)]),
    ),
  })
  /** Of the pictures that two have added no more than the field takes; those of one alone stay, however many. */
  const fitting = (whole: FormRecord, ...sides: FormRecord[]): Record<string, string[]> =>
    Object.fromEntries(
      uploads.map(({ name_code: code, max_num }) => {
        const lists = [whole, ...sides].map((one) => (one[code] ?? []) as string[])
        const room = Math.max(Number(max_num) || 1, ...lists.slice(1).map(({ length }) => length))
        return [code, lists[0]!.slice(-room)]
      }),
    )
  const first = plain(inLists(record))
  const base = shallowRef<Base>({ before: first, earlier: earlier && plain(inLists(earlier)) })
  let overStored: ReturnType<typeof overNewest<FormRecord>> | undefined

  const readAgain = (stored: FormRecord) =>
    void (base.value = { before: filedOf(base.value, inLists(stored)) })

  return {
    readAgain,
    kept() {
      const here = plain(inLists(record))
      const awaited = uploads.filter(({ name_code }) => uploadsOf(record).get(name_code)?.busy)
      // What has not arrived takes the place of nothing.
      for (const { name_code: code } of awaited) if (!(here[code] as string[]).length) delete here[code]
      return { ...base.value, here, isIncomplete: awaited.length > 0 }
    },
    putBack({ here, isIncomplete, ...former }: Base & { here: FormRecord; isIncomplete?: boolean }) {
      const whole = { ...first, ...merged(filedOf(former, first), first, here) }
      Object.assign(record, whole, fitting(whole, first, here))
      if (isIncomplete) tellOn(topPage()!, '有图片未上传完成，请重新选择')
    },
    /** The values of the form as they are filed over the newest record: with what somebody else has corrected since. */
    over(newest: FormRecord, values: FormRecord): FormRecord {
      readAgain(newest)
      overStored ??= overNewest(base.value.before, mergedWhole)
      const [theirs, own] = [newest, values].map(inLists)
      const whole = overStored(theirs!, own!)
      const paths = Object.entries(fitting(whole, theirs!, own!)).map(([code, list]) => [
        code,
        list.join(','),
      ])
      return { ...whole, ...Object.fromEntries(paths) }
    },
  }
}
