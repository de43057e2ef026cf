import { shallowRef, watch } from 'vue'
import { $api } from '@/common/request'
import type { CertificateKind } from '@/common/request/endpoints/post'
import { useUserStore } from '@/common/store/modules/user'
import type { Id } from '@/common/types'
import { useAnswer } from '@/common/use/useAnswer'
import { useRequired } from '@/common/use/useRequired'
import { allSettled, type Uploads, useUploads } from '@/common/use/useUploads'
import { isSame } from '@/common/utils/same'
import { toast } from '@/platform/dialogs'

/** The kinds of certificate that a type of post asks for; the service refuses where it asks for none. */
export async function askForKinds(question: object) {
  const answer = await $api('post.fileList', question)
  const asksForNone = !answer.success && answer.message === '未找到配置信息'
  return asksForNone ? { ...answer, success: true, data: [] } : answer
}

interface KeptCertificates {
  type?: Id
  pictures: Record<string, ReturnType<Uploads['kept']>>
}

/** The certificates that a type of post asks for; another type asks for others, the same one keeps the pictures. */
export function useCertificates(postType: () => Id | undefined) {
  const kinds = useAnswer(askForKinds, () => ({
    post_type: postType(),
    school_id: useUserStore().userInfo.school_id,
  }))
  let asked: Promise<boolean> | undefined
  const load = () => (asked = kinds.load())
  kinds.retry = load
  watch(
    () => String(postType() ?? ''),
    (type) => {
      // What another type asks for is not missing before it could be uploaded.
      clear()
      if (type) return load()
      kinds.clear()
      asked = undefined
    },
  )

  const certificates = shallowRef<{ kind: CertificateKind; pictures: Uploads }[]>([])
  /** what the page held before the phone closed it, until the kinds are there */
  const former = shallowRef<KeptCertificates>()
  watch(
    () => kinds.data,
    (found) => {
      for (const { pictures } of certificates.value) pictures.set([])
      certificates.value = (found ?? []).map((kind) => {
        const pictures = useUploads({ kind: 'image', max: Number(kind.number) || 1 })
        pictures.set(kind.path_img)
        const own = isSame(former.value?.type, postType()) && former.value?.pictures[kind.type_name]
        if (own) pictures.putBack(own)
        return { kind, pictures }
      })
      former.value = undefined
    },
  )

  // Two kinds may have the same name.
  const { errors, check, clear } = useRequired<Record<number, unknown>>({}, () =>
    Object.fromEntries(
      certificates.value.map(({ kind: { type_name, is_required }, pictures }, index) => [
        index,
        () => isSame(is_required, 1) && !pictures.entries.length && `请上传${type_name}`,
      ]),
    ),
  )

  /** What is handed in; nothing while something is missing, which the user has been told. */
  async function handedIn() {
    if (asked && !(await asked)) return void toast(kinds.message || '加载失败，请重试')
    if (!(await allSettled(certificates.value.map(({ pictures }) => pictures)))) return
    if (!check()) return
    return certificates.value.map(({ kind, pictures }) => ({ ...kind, path_img: pictures.paths() }))
  }

  const kept = (): KeptCertificates =>
    former.value ?? {
      type: postType(),
      pictures: Object.fromEntries(
        certificates.value.map(({ kind, pictures }) => [kind.type_name, pictures.kept()]),
      ),
    }
  return {
    kinds,
    certificates,
    /** what a missing one shows at its row */
    errors,
    handedIn,
    /** see `keep` of `usePage` */
    entered: { kept, putBack: (held: KeptCertificates) => void (former.value = held) },
  }
}
