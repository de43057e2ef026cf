import {
  computed,
  effectScope,
  inject,
  type InjectionKey,
  provide,
  reactive,
  ref,
  shallowRef,
  toRaw,
  watch,
} from 'vue'
import { $api } from '@/common/request'
import { useUserStore } from '@/common/store/modules/user'
import type { FormField, FormOption, Id } from '@/common/types'
import { allSettled } from '@/common/use/useUploads'
import { isSame } from '@/common/utils/same'
import { isNull } from '@/common/utils/text'
import { toast } from '@/platform/dialogs'
import { joinLoads, type Load, useOwnPage } from '@/platform/pages'
import { takeUploads, uploadsOf } from './formUploads'

export type FormRecord = Record<string, unknown>

const isAbsent = (value: unknown) => value === undefined || value === null
const emptyValue = ({ select_code }: FormField) => (select_code === 'checkbox' ? [] : undefined)

/** Assets are looked through, whether or not there is something to fill in. */
const hasAssets = ({ name_code }: FormField) => /^assets_/.test(name_code)
/** Whether the field has options to choose from. A locked row shows the name that it has. */
const hasChoices = ({ select_code = '', is_mobile_disabled }: FormField) =>
  /^(radio|checkbox)$/.test(select_code) ||
  (/^(select|multiple|tree-select)$/.test(select_code) && !Number(is_mobile_disabled))

/** True when the options, at any depth, hold all that is chosen; check boxes keep names, the others ids. */
function hold(options: FormOption[], chosen: unknown): boolean {
  const holds = (list: FormOption[], value: Id): boolean =>
    list.some(
      ({ id, name, children }) =>
        isSame(id, value) || isSame(name, value) || (!!children && holds(children, value)),
    )
  return [chosen as Id | Id[]].flat().every((value) => holds(options, value))
}

/** The state of one form: its fields, the record they write into, and the options to choose from. */
export function useServerForm() {
  const columns = ref<FormField[]>([])
  const record = shallowRef<FormRecord>(reactive({}))
  const options = reactive<Record<string, FormOption[]>>({})
  const user = useUserStore()
  const { onTop } = useOwnPage()
  const turns: Record<string, number> = {}
  /** the newest call for the options of each field */
  const loading: Record<string, Promise<boolean>> = {}
  /** what stood in a field, with its name, before it was emptied with the one that it depends on */
  const emptied = new Map<string, [value: unknown, name: unknown]>()
  const underWay = ref(0)
  /** the fields whose options could not be loaded */
  const missing = reactive(new Map<string, Load>())
  /** Whether the form rests on the options of a field: not while that is empty and may stay so. */
  const isNeeded = (field: FormField) =>
    hasAssets(field) ||
    (hasChoices(field) && (!!Number(field.is_required) || !isNull(record.value[field.name_code])))
  const needed = computed(() => [...missing.values()].filter(({ holdsForm }) => holdsForm))
  const unloaded: Load = reactive({
    failed: computed(() => missing.size > 0),
    holdsForm: computed(() => !!needed.value.length),
    loading: computed(() => underWay.value > 0),
    message: computed(() => [...needed.value, ...missing.values()][0]?.message ?? ''),
    // The form itself says so, above its fields or in the place of one.
    notices: 1,
    retry: () => Promise.all([...missing.values()].map(({ retry }) => retry())),
  })
  joinLoads(unloaded)
  let watchers = effectScope(true)

  /** Loads the options of a field, and tells whether they came; only the answer to the newest call counts. */
  const load = (field: FormField, url: string) => (loading[field.name_code] = ask(field, url))
  async function ask(field: FormField, url: string): Promise<boolean> {
    const { name_code } = field
    const mine = (turns[name_code] = (turns[name_code] ?? 0) + 1)
    underWay.value++
    const answer = await $api<FormOption[]>({ url, auth: true, method: 'GET' }).catch(() => undefined)
    underWay.value--
    if (mine !== turns[name_code]) return false
    if (answer?.success) {
      options[name_code] = Array.isArray(answer.data) ? answer.data : []
      missing.delete(name_code)
      restore(name_code)
    } else if (hasAssets(field) || hasChoices(field)) {
      missing.set(name_code, {
        failed: true,
        get holdsForm() {
          return isNeeded(field)
        },
        message: answer?.message ?? '',
        notices: 0,
        retry: () => load(field, url),
      })
    }
    return !!answer?.success
  }
  /** Nobody waits any more for what was asked for a field. */
  function forget(code: string) {
    turns[code] = (turns[code] ?? 0) + 1
    delete loading[code]
    missing.delete(code)
  }

  async function loadOwn(field: FormField) {
    const school = String(user.userInfo.school_id ?? '')
    const place = field.path_url!.includes('{{school_id}}') ? '{{school_id}}' : '[school_id]'
    const isLoaded = await load(
      field,
      field.path_url!.replace(place, () => school),
    )
    if (isLoaded) field.select_data = options[field.name_code]
  }

  const loadFor = (parent: FormField, field: FormField) =>
    load(
      field,
      field
        .path_url!.replace('[school_id]', () => String(user.userInfo.school_id ?? ''))
        .replace('{{school_id}}', () => String(user.applyInfo.school_id ?? user.userInfo.school_id ?? ''))
        .replace(`{{${parent.name_code}}}`, () => String(record.value[parent.name_code])),
    )

  /** The user changed a field: what hangs on it is emptied at once, and comes back when the new options hold it. */
  function follow(parent: FormField, field: FormField) {
    const { name_code } = field
    const values = record.value
    const value = values[name_code]
    if (!isNull(value)) emptied.set(name_code, [value, values[`${name_code}_name`]])
    options[name_code] = []
    values[name_code] = emptyValue(field)
    values[`${name_code}_name`] = undefined
    forget(name_code)
    if (!isNull(values[parent.name_code])) void loadFor(parent, field)
  }
  function restore(code: string) {
    const [value, name] = emptied.get(code) ?? []
    emptied.delete(code)
    if (isNull(value) || !isNull(record.value[code]) || !hold(options[code]!, value)) return
    Object.assign(record.value, { [code]: value, [`${code}_name`]: name })
  }

  /** Lays out fields over a record of the caller's; several forms may share one record. */
  function start(fields: FormField[], given: FormRecord = {}) {
    Object.keys(turns).forEach(forget)
    emptied.clear()
    watchers.stop()
    watchers = effectScope(true)
    const values = (record.value = reactive(given))
    columns.value = fields
    const dependentsOf = ({ cascader_item }: FormField) =>
      fields.filter(
        ({ name_code, path_url, select_code }) =>
          path_url && select_code !== 'upload' && cascader_item?.includes(name_code),
      )
    /** The question names another field, which has a value only later. */
    const waits = ({ name_code, path_url }: FormField) =>
      fields.some(
        (parent) =>
          parent.cascader_item?.includes(name_code) && path_url!.includes(`{{${parent.name_code}}}`),
      )

    for (const field of fields) {
      const { name_code, select_code, path_url } = field
      if (isAbsent(values[name_code])) {
        values[name_code] = emptyValue(field)
        if (/^(select|multiple|city-linkage|tree-select)$/.test(select_code ?? '')) {
          values[`${name_code}_name`] = undefined
        }
      }
      if (select_code === 'upload') takeUploads(values, field)
      options[name_code] = Array.isArray(field.select_data) ? field.select_data : []
      if (path_url && name_code !== 'contract' && !waits(field)) void loadOwn(field)
    }
    for (const field of fields) {
      const value = values[field.name_code]
      if (isAbsent(value)) continue
      field.callback?.({ id: value as Id })
      if (isNull(value)) continue
      for (const dependent of dependentsOf(field)) void loadFor(field, dependent)
    }
    watchers.run(() => {
      for (const field of fields) {
        const dependents = dependentsOf(field)
        if (!dependents.length) continue
        watch(
          () => String(values[field.name_code] ?? ''),
          () => dependents.forEach((dependent) => follow(field, dependent)),
        )
      }
    })
  }

  /** The stored pictures of this form's upload fields. */
  const pictures = () => {
    const uploads = uploadsOf(record.value)
    const codes = columns.value.map(({ name_code }) => name_code).filter((code) => uploads.has(code))
    return Object.fromEntries(codes.map((code) => [code, uploads.get(code)!.paths()]))
  }

  const uploaded = () => allSettled([...uploadsOf(record.value).values()])
  /** False when options are missing or a picture that was still uploading failed; the user has been told. */
  async function settled() {
    const known = new Set(missing.keys())
    const awaited = columns.value.filter((field) => isNeeded(field) || emptied.has(field.name_code))
    await Promise.all(awaited.map(({ name_code }) => loading[name_code]))
    // Nobody has seen yet that an entry of theirs does not come back.
    const lost = [...emptied.keys()].flatMap((code) => (known.has(code) ? [] : (missing.get(code) ?? [])))
    const lack = needed.value[0] ?? lost[0]
    if (lack) toast(lack.message || '加载失败，请重试')
    return !lack && (await uploaded())
  }

  /** The whole record, also what other forms wrote into it, with every picture as its stored path. */
  async function values() {
    const fields = [...uploadsOf(record.value)]
    for (const [, uploads] of fields) while (uploads.busy) await uploads.settled()
    const uploads = fields.map(([code, { paths }]) => [code, paths().join(',')])
    return { ...toRaw(record.value), ...Object.fromEntries(uploads) } as FormRecord
  }

  /** The options of a field once they are there; nothing when they cannot be loaded, which whoever waits is told. */
  async function loaded(code: string) {
    await loading[code]
    await missing.get(code)?.retry()
    const lack = missing.get(code)
    if (!lack) return options[code] ?? []
    if (onTop.value) toast(lack.message || '加载失败，请重试')
  }

  return reactive({ columns, record, options, missing, unloaded, start, loaded, pictures, settled, values })
}
type ServerForm = ReturnType<typeof useServerForm>

type FormContext = ServerForm & {
  /** opens the agreement behind a field, to be signed */
  read(field: FormField): unknown
}
const key: InjectionKey<FormContext> = Symbol('form')
export const provideForm = (form: FormContext) => provide(key, form)
/** The form around a row. */
export const useForm = () => inject(key)!
