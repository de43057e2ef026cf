import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { merged, newestOf, overNewest } from '@/common/merged'
import { $api, type ApiKey } from '@/common/request'
import type { Claim, ClaimDocument, ClaimType } from '@/common/request/endpoints/insureApi'
import type { Id } from '@/common/types'
import { useAnswer } from '@/common/use/useAnswer'
import { type Rules, useRequired } from '@/common/use/useRequired'
import { allSettled, type Uploads, useUploads } from '@/common/use/useUploads'
import { isGiven, isSame, withId } from '@/common/utils/same'
import { about } from '@/common/utils/text'
import { ask, toast, withMask } from '@/platform/dialogs'

const calls = {
  staff: { insurances: 'insureApi.student_other_insurance', types: 'insureApi.claimType' },
  family: { insurances: 'insureApi.studentFond_other_insurance', types: 'insureApi.studentFond_list' },
} as const

interface Entries {
  insurance_id?: Id
  type_id?: Id
  danger_at?: string
  content?: string
  remark?: string
  [document: `file-${string}`]: undefined
}
interface Options {
  by?: keyof typeof calls
  /** begins with the student's first insurance */
  first?: boolean
  /** documents may be left out */
  lenient?: boolean
  /** for the fields that only this form has */
  rules?: Rules<Entries>
  /** a claim that is looked at, or corrected */
  saved?: Claim
}
interface Filing {
  to: ApiKey
  /** what else is sent */
  form: object
  question?: string
  /** whom staff claims for */
  student?: string
  then(): unknown
}

/** What the page held before the phone closed it. It shows again once the service offers its choices. */
interface Held {
  idCard?: string
  insurance_id?: Id
  type_id?: Id
  papers: Record<string, { isNeeded: boolean; files: ReturnType<Uploads['kept']> }>
}

type Choice = Pick<Entries, 'insurance_id' | 'type_id'>
const isSameChoice = (one: Choice, other: Choice) =>
  isSame(one.insurance_id, other.insurance_id) && isSame(one.type_id, other.type_id)

/** What goes out of a claim that is saved, with the pictures by document. */
interface Said extends Choice {
  remark?: string
  files: Record<Id, string[]>
}
const saidIn = ({ insurance_id, type_id, remark, file_list }: Claim): Said => {
  // Without any pictures they come as a list, whose places are no documents.
  const documents = file_list && !Array.isArray(file_list) ? Object.entries(file_list) : []
  return {
    insurance_id,
    type_id,
    remark: remark ?? undefined,
    files: Object.fromEntries(documents.map(([id, document]) => [id, document?.img ?? []])),
  }
}
/** A choice goes out as a whole. */
const mergedClaim = (before: Said, newest: Said, here: Said): Said => ({
  ...newest,
  ...(!isSameChoice(here, before) && here),
  remark: merged(before.remark, newest.remark, here.remark),
  files: merged(before.files, newest.files, here.files),
})
/** A saved claim was accepted with the pictures that it has, so it can be sent with them. */
function withPictures(document: ClaimDocument, saved?: Claim) {
  const pictures = useUploads({ kind: 'image', max: 15, anySize: true })
  if (saved) pictures.set(saidIn(saved).files[document.file_id])
  const isNeeded = !saved && isSame(document.is_required, 1)
  return { ...document, key: `file-${document.file_id}` as const, pictures, isNeeded }
}

/**
 * What every form for a claim asks: which insurance of the student pays, for what, and the documents that prove it.
 * `ClaimRows` shows it.
 */
export function useClaim(
  idCard: () => string | undefined,
  { by = 'staff', first = false, lenient = false, rules, saved }: Options = {},
) {
  const held = shallowRef<Held>()
  const insurance_id = ref(saved?.insurance_id)
  const insurances = useAnswer(calls[by].insurances, () => ({ id_card_number: idCard() }))
  const insurance = computed(() =>
    insurances.data?.find((one) => isSame(one.insurance_id, insurance_id.value)),
  )
  const insurer = computed(() => {
    const own = isSame(insurance_id.value, saved?.insurance_id) ? saved : undefined
    return (insurance.value ?? own)?.insurance_company_id
  })

  const types = useAnswer(calls[by].types, () => ({ insurance_company_id: insurer.value }))
  const chosen = shallowRef<{ id?: Id; insurer?: Id }>({})
  /** It counts only while its insurer offers it; another one may number its own alike. */
  const type = computed(() =>
    isSame(chosen.value.insurer, insurer.value) ? withId(types.data, chosen.value.id) : undefined,
  )
  const papers = shallowRef<ReturnType<typeof withPictures>[]>([])
  const documents = computed(() => (type.value ? papers.value : []))

  function take(choice?: ClaimType, from?: Claim) {
    chosen.value = { id: choice?.id, insurer: insurer.value }
    papers.value = (choice?.relevance ?? []).map((paper) => withPictures(paper, from))
  }
  const type_id = computed({
    get: () => type.value?.id,
    set(id) {
      take(withId(types.data, id))
      form.content = undefined
    },
  })

  watch(
    idCard,
    (id) => {
      if (id && id !== held.value?.idCard) held.value = undefined
      insurance_id.value = (held.value ?? saved)?.insurance_id
      take()
      if (id) void insurances.renew()
      else insurances.clear()
    },
    { immediate: true },
  )
  watch(
    () => insurances.data,
    (list) => {
      if (!list || insurance.value) return
      if (first) insurance_id.value = list[0]?.insurance_id
      else if (held.value) insurance_id.value = saved?.insurance_id
    },
  )
  watch(insurer, (id) => (id == null ? types.clear() : types.renew()), { immediate: true })
  watch(
    () => types.data,
    (list) => {
      if (!list || type.value) return
      const again = isSame(held.value?.insurance_id, insurance_id.value) ? held.value : undefined
      held.value = undefined
      if (isGiven(again?.type_id)) takeAgain(withId(list, again.type_id), again)
      else take(withId(list, saved?.type_id), saved)
    },
  )
  function takeAgain(choice: ClaimType | undefined, { papers: former }: Held) {
    take(choice)
    for (const paper of papers.value) {
      const { isNeeded, files = [] } = former[paper.key] ?? {}
      paper.isNeeded = isNeeded ?? paper.isNeeded
      paper.pictures.putBack(files)
    }
  }

  const form: Entries = reactive({
    insurance_id,
    type_id,
    danger_at: undefined,
    content: undefined,
    remark: saved?.remark ?? undefined,
  })
  const { field, check } = useRequired(form, () => ({
    // Without any insurance left, the row of a saved claim is empty, too.
    insurance_id: (id) => (id == null || insurances.data?.length === 0) && '请填写保险类型',
    type_id: '请填写理赔类型',
    ...rules,
    ...Object.fromEntries(
      documents.value
        .filter(({ isNeeded }) => isNeeded && !lenient)
        .map(({ key, name, pictures }) => [key, () => !pictures.entries.length && `${name}为必填`]),
    ),
  }))

  const fileList = (files: Said['files']) =>
    documents.value.flatMap(({ file_id, is_required }) =>
      (files[file_id] ?? []).map((img) =>
        by === 'family' || lenient ? { file_id, img } : { file_id, img, is_required },
      ),
    )

  let overSaved = saved && overNewest(saidIn(saved), mergedClaim)
  /** What is said here, over the claim as it is stored by now. Where somebody else has made another choice, that shows first. */
  async function overStored(here: Said) {
    const newest = await newestOf(() => $api('insureApi.read', { id: saved!.id }))
    if (!newest) return
    const said = overSaved!(saidIn(newest), here)
    const { remark, files } = said
    if (isSameChoice(said, here)) return { remark, files, audit_state_msg: newest.audit_state_msg }
    saved = newest
    overSaved = overNewest(saidIn(newest), mergedClaim)
    form.remark = remark
    insurance_id.value = newest.insurance_id
    take()
    void types.renew()
    toast('理赔信息已变化，请确认后再提交')
  }

  /** Asks, files the claim and leads on; after a refusal everything stays. */
  async function submit({
    to,
    form: others,
    question = '您确定要提交学生理赔信息吗?',
    student,
    then,
  }: Filing) {
    if (insurances.loading || types.loading) return toast('加载中，请稍后再试')
    if (!(await allSettled(documents.value.map(({ pictures }) => pictures)))) return
    if (!check() || !(await ask('提交提示', about(question, student)))) return
    await withMask('正在提交....', async () => {
      const { insurance_id, type_id, remark } = form
      const shown = documents.value.map(({ file_id, pictures }) => [file_id, pictures.paths()])
      const here: Said = { insurance_id, type_id, remark, files: Object.fromEntries(shown) }
      const said = saved ? await overStored(here) : here
      if (!said) return
      const { files, ...texts } = said
      const { success, message } = await $api(to, {
        ...others,
        ...form,
        ...texts,
        insurance_id_name: insurance.value?.insurance_name,
        type_id_name: type.value?.name,
        file_list: fileList(files),
      })
      if (success) await then()
      toast(message, { icon: success ? 'success' : undefined })
    })
  }

  return reactive({
    form,
    insurances,
    types,
    documents,
    lenient,
    field,
    submit,
    kept() {
      const { danger_at, content, remark } = form
      const shown = documents.value.map(({ key, isNeeded, pictures }) => [
        key,
        { isNeeded, files: pictures.kept() },
      ])
      const choice = { idCard: idCard(), insurance_id: insurance_id.value, type_id: type.value?.id }
      const present = { ...choice, papers: Object.fromEntries(shown) }
      return { texts: { danger_at, content, remark }, choice: held.value ?? present }
    },
    putBack({ texts, choice }: { texts: Entries; choice: Held }) {
      Object.assign(form, texts)
      held.value = choice
      if (choice.idCard === idCard()) insurance_id.value = choice.insurance_id
    },
  })
}
export type ClaimForm = ReturnType<typeof useClaim>
