/*
 * Three descriptions of one shape, each telling how its records are fetched and how a record
 * becomes a title, labelled rows and perhaps pictures. `ask` gets the records; `title`, `rows` and
 * `pictures` then read one record at a time, without shared state. Two services answer with a
 * plain list, which `whole` wraps as a single page, while `checks` hands the page on to its
 * service.
 */
import { $api } from '@/common/request'
import type { AssessedItem, CheckRecord, WorkloadRecord } from '@/common/request/endpoints/growthRecords'
import type { ApiResponse, PagedList } from '@/common/types'
import { phrase } from '@/common/utils/text'
import type { LabelRow } from '@/components/label-rows/label-rows.vue'
import { type Query, recordFrom } from '@/platform/pages'

interface DetailRow extends LabelRow {
  /** a stored picture in place of a text */
  picture?: string
}
/** The records behind one figure of the growth archive: where they come from and what each says. */
export interface GrowthDetail<T> {
  /** what the address has to say; otherwise nothing is asked for */
  needs: string[]
  ask(query: Query, page: { page: number; pageSize: number }): Promise<ApiResponse<PagedList<T>>>
  /** stands above all records */
  heading?: string
  title(record: T, query: Query): string
  rows(record: T): DetailRow[]
  pictures?(record: T): string[] | null | undefined
  /** says so when there are none */
  saysEmpty?: boolean
}

/** All records in one answer. */
const whole = <T>({ data, ...answer }: ApiResponse<T[]>) => ({
  ...answer,
  data: { items: data ?? [], pageInfo: { total: data?.length ?? 0, currentPage: 1, totalPage: 1 } },
})

export const assessedItems: GrowthDetail<AssessedItem> = {
  needs: ['secondly_id'],
  // Takes no `page`, since the answer is complete; null data becomes an empty list with a total of
  // 0.
  ask: async ({ charge_id, secondly_id, score_id }) =>
    whole(await $api('archivesApi.getTeacherAssessData', { charge_id, secondly_id, score_id })),
  heading: '考评成绩详情',
  title: ({ type }) => type,
  rows: ({ mark, score }) => [
    { label: '得分', value: phrase`${mark}分` },
    { label: '满分参考分值', value: score },
  ],
  pictures: ({ path_file }) => path_file,
}

const checkedThings: Record<string, string> = { 401: '班级', 402: '宿舍', 403: '教职' }

export const checks: GrowthDetail<CheckRecord> = {
  needs: ['year_id'],
  // An empty `class_id` goes out as undefined, not as an empty text.
  ask: ({ year_id, year_term_id, type_id, class_id }, page) =>
    $api('archivesApi.getTeacherEverydayData', {
      year_id,
      year_term_id,
      type_id,
      class_id: class_id || undefined,
      ...page,
    }),
  // A `type_id` of 402 gives "检查宿舍"; a missing or unknown one leaves "检查" alone before the class.
  title: ({ class_name }, { type_id }) => `检查${checkedThings[type_id!] ?? ''}${phrase`：${class_name}`}`,
  rows: ({ check_type, teacher_user_name, mark, explain }) => [
    { label: '检查情况', value: check_type },
    { label: '检查人', value: teacher_user_name },
    { label: '评分', value: phrase`${mark}分` },
    { label: '检查说明', value: explain },
  ],
  pictures: ({ img }) => img?.map(({ img_puth }) => img_puth),
}

const decisions: Record<number, Pick<LabelRow, 'value' | 'state'>> = {
  1: { value: '待审批', state: 'running' },
  2: { value: '已审批', state: 'agreed' },
  3: { value: '审批拒绝', state: 'rejected' },
}
/**
 * The whole text has to be one picture path: "a/sign.PNG" passes, "see sign.png" fails because of
 * its space.
 */
const isPicture = (text: string) => /^\S+\.(png|jpe?g|gif|webp|bmp|svg)$/i.test(text)

export const workload: GrowthDetail<WorkloadRecord> = {
  needs: ['year_term', 'charge_id'],
  ask: async ({ year_term, charge_id }) =>
    whole(
      await $api('archivesApi.getTeacherWorkData', { year_term: recordFrom(year_term) ?? [], charge_id }),
    ),
  title: ({ auth_user }) => `审批人：${auth_user ?? '空'}`,
  // `auth_msg` carries either a signature picture or a written opinion. A picture goes to the
  // signature row and the opinion reads "无"; a text does the reverse. An `auth_state` outside
  // `decisions` spreads nothing, so that row keeps only its label.
  rows({ content, auth_state, man_hour, created_at, auth_msg, remark }) {
    const isSigned = !!auth_msg && isPicture(auth_msg)
    return [
      { label: '上报内容', value: content },
      { label: '审批结果', ...decisions[auth_state] },
      { label: '上报工时', value: phrase`${man_hour}小时` },
      { label: '审核时间', value: created_at },
      { label: '电子签名', value: '无', picture: isSigned ? auth_msg : undefined },
      { label: '审核意见', value: isSigned ? '无' : auth_msg || '无' },
      { label: '备注', value: remark ?? '无' },
    ]
  },
  saysEmpty: true,
}
