import { type ApplicationNumber, ONBOARDING, RENEWAL } from '@/applications'
import { $api } from '@/common/request'
import type { FamilyMember, FiledForm } from '@/common/request/endpoints/workApi'
import { useUserStore } from '@/common/store/modules/user'
import type { ApiResponse, Id } from '@/common/types'
import { outcomeOf } from '@/common/use/outcome'
import { holds, isSame } from '@/common/utils/same'
import { blankFamily } from '@/components/family-members/blankFamily'
import { relaunch } from '@/platform/pages'
import { forgetRegistration } from './useKeptRegistration'

/** What differs between joining a school and staying with it. */
export interface RegistrationKind {
  title: string
  /** what it is filed as */
  flow_type: ApplicationNumber
  /** of the layout in which its approvers read it */
  page_id: number
  /** asks for the layout of the form */
  layout?: object
  family: FamilyMember[]
  /** whether the members of the family have titles */
  labelled?: boolean
  /** what is entered outlasts the sign-in: see `useKeptRegistration` */
  keptLonger?: boolean
  record(): Promise<ApiResponse<Partial<FiledForm> | null>>
  mayFile(record: Partial<FiledForm>): boolean
  /** what is said when nothing may be filed, at the head of what was filed last */
  closed: string
  /** the page that follows takes the form's place */
  then(started: { in_id?: Id }, replacePage: (url: string, query: object) => Promise<void>): Promise<void>
}

/** The service joins the photos of somebody who registers by ",". */
export const withPhotos = (filed: Partial<FiledForm>) => ({
  ...filed,
  photo: typeof filed.photo === 'string' ? filed.photo.split(',') : filed.photo,
})

export const registration: RegistrationKind = {
  title: '入职信息',
  flow_type: ONBOARDING,
  page_id: 206,
  family: blankFamily(1, 1),
  labelled: true,
  keptLonger: true,
  async record() {
    const user = useUserStore()
    // The sign-in has asked for it, too, but may still wait for the answer or never have got one.
    const applicant = await user.setApplyInfo({ school_id: user.userInfo.school_id })
    if (!applicant.success || !applicant.data) return { ...applicant, data: null }
    const { id } = applicant.data
    const answer = await $api('user.getApplyInfo', { id })
    return { ...answer, data: { ...answer.data, id } }
  },
  mayFile: () => holds([2, 3], useUserStore().applyInfo.is_ok),
  closed: '入职登记已提交，不能再修改',
  async then() {
    forgetRegistration()
    const user = useUserStore()
    const { school_id, name, phone } = user.applyInfo
    await outcomeOf(() => user.setApplyInfo({ school_id, name, phone }))
    await relaunch('/pages/info/applySelect')
  },
}

export const renewal: RegistrationKind = {
  title: '我的信息',
  flow_type: RENEWAL,
  page_id: 213,
  layout: { flow_type: RENEWAL },
  family: blankFamily(1, 2),
  record: () => $api('user.getApplyInfo', { flow_type: RENEWAL }),
  mayFile: ({ allow_to_submit }) => !isSame(allow_to_submit as Id | undefined, 0),
  closed: '续签申请正在审批中，暂不能修改',
  then: ({ in_id }, replacePage) => replacePage('/pages/workflow/index', { in_id }),
}
