import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { $api, type ApiKey } from '@/common/request'
import type { Claim, ClaimDocument, ClaimType } from '@/common/request/endpoints/insureApi'
import type { Id } from '@/common/types'
import { useAnswer } from '@/common/use/useAnswer'
import { type Rules, useRequired } from '@/common/use/useRequired'
import { allSettled, useUploads } from '@/common/use/useUploads'
import { isSame, withId } from '@/common/utils/same'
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

/** A saved claim was accepted with the pictures that it has, so it can be sent with them. */
function withPictures(document: ClaimDocument, saved?: Claim) {
  const pictures = useUploads({ kind: 'image', max: 15, anySize: true })
  const files = saved?.file_list
  // Without any pictures they come as a list, whose places are no documents.
  if (files && !Array.isArray(files)) pictures.set(files[document.file_id]?.img)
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
      insurance_id.value = saved?.insurance_id
      take()
      if (id) void insurances.renew()
      else insurances.clear()
    },
    { immediate: true },
  )
  watch(
    () => insurances.data,
    (list) => list && first && !insurance.value && (insurance_id.value = list[0]?.insurance_id),
  )
  watch(insurer, (id) => (id == null ? types.clear() : types.renew()), { immediate: true })
  watch(
    () => types.data,
    (list) => {
      if (list && !type.value) take(withId(list, saved?.type_id), saved)
    },
  )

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

  const fileList = () =>
    documents.value.flatMap(({ file_id, is_required, pictures }) =>
      pictures
        .paths()
        .map((img) => (by === 'family' || lenient ? { file_id, img } : { file_id, img, is_required })),
    )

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
      const { success, message } = await $api(to, {
        ...others,
        ...form,
        insurance_id_name: insurance.value?.insurance_name,
        type_id_name: type.value?.name,
        file_list: fileList(),
      })
      if (success) await then()
      toast(message, { icon: success ? 'success' : undefined })
    })
  }

  return reactive({ form, insurances, types, documents, lenient, field, submit })
}
export type ClaimForm = ReturnType<typeof useClaim>
