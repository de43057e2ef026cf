import { ONBOARDING, RENEWAL } from '../../src/applications.ts'
import { type Params, Refusal, same } from '../http.ts'
import { paper } from './flows/examples.ts'
import { postTypes } from './forms.ts'
import type { School } from './index.ts'
import type { Applicant } from './workflow.ts'

interface CertificateKind {
  type_name: string
  /** 1 required, 2 not */
  is_required: 1 | 2
  /** the most pictures; one without it */
  number?: number
  path_img: string[]
}
/** What a post asks for, by its type. */
const certificates: Record<string, Omit<CertificateKind, 'path_img'>[]> = {
  1: [
    { type_name: '教师资格证', is_required: 1, number: 3 },
    { type_name: '普通话等级证书', is_required: 2 },
  ],
  2: [
    { type_name: '学历证书', is_required: 1, number: 2 },
    { type_name: '无犯罪记录证明', is_required: 1, number: 1 },
  ],
}

/** What applicants enter to join the school, and staff to renew their contract: one record each, as last filed. */
export function makeRegistrations({ id: school_id, workflow, forms, profiles, files }: School) {
  const picture = (name: string, text: string) =>
    files.add(`school/${name}.svg`, 'image/svg+xml', () => paper('资格证书', text))
  const onFile = [picture('certificate', '第一页'), picture('certificate-2', '第二页')]
  const filed = () => workflow.instances.filter(({ flow_type }) => [ONBOARDING, RENEWAL].includes(flow_type))
  const lastOf = ({ user_id }: Applicant) =>
    filed()
      .filter(({ applicant }) => applicant.user_id === user_id)
      .at(-1)

  /** What is known before somebody has filed anything. */
  function begun({ user_id: id, name, phone, staff }: Applicant): Params {
    if (!staff) return { id, name, phone }
    const { post } = staff
    const [kind] = certificates[post.type] ?? []
    return {
      ...profiles.of(staff),
      id: 20000 + staff.id,
      post_type: post.type,
      post_type_name: postTypes.find(({ id }) => id === post.type)!.name,
      post_id: post.id,
      family: [{ label: '家庭成员一', relation: '配偶', name: '木小棠', phone: '13900009600', is_sos: 1 }],
      attachment: kind && [{ ...kind, path_img: onFile }],
    }
  }

  function of(applicant: Applicant): Params {
    const last = lastOf(applicant)
    const allow_to_submit = last?.state === 'running' ? 0 : 1
    return { ...(last?.form ?? begun(applicant)), in_id: last?.in_id ?? null, allow_to_submit }
  }

  return {
    of,
    /** One's own record, or one that was filed. */
    find(id: unknown, applicant: Applicant) {
      const own = of(applicant)
      if (!id || same(id, own.id)) return own
      const found = filed().find(({ form }) => same(form.id, id))
      if (!found) throw new Refusal('未找到申请人信息')
      return of(found.applicant)
    },

    /** Whether an applicant may register: 2 yes, 1 no longer, 3 again, after a rejection. */
    state(applicant: Applicant) {
      const last = lastOf(applicant)
      return { is_ok: !last ? 2 : last.state === 'rejected' ? 3 : 1, in_id: last?.in_id ?? null }
    },

    check(form: Params) {
      const fields = forms.layout(206).flatMap(({ data }) => data)
      const missing = fields.find(({ is_required, name_code }) => is_required && !form[name_code])
      if (missing) throw new Refusal(`请填写${missing.alias_name}`)
    },

    /** The certificates for a type of post, with the pictures of one application or those handed in last. */
    certificates(applicant: Applicant, post_type: unknown, in_id?: unknown): CertificateKind[] {
      const application = Number(in_id) ? workflow.byId(in_id) : lastOf(applicant)
      const handedIn: CertificateKind[] = (application?.form ?? begun(applicant)).attachment ?? []
      return (certificates[String(post_type)] ?? []).map((kind) => {
        const known = handedIn.find(({ type_name }) => type_name === kind.type_name)
        return { ...kind, school_id, path_img: known?.path_img ?? [] }
      })
    },
  }
}
