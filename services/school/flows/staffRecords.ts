/*
 * Puts seven kinds of staff records through approval by the head of the department and the
 * principal. A table says which fields of each kind approvers read, and one loop turns every entry
 * of it into a flow of its own. A record goes from status 1 or 4 to 2 when sent, then to 3 or 4,
 * so a rejected one can be sent again. The example records are filled in last, when all the flows
 * are registered.
 */
import { Refusal, same } from '../../http.ts'
import type { School } from '../index.ts'
import { fillRecords } from '../recordExamples.ts'
import { type Kept, type RecordKind, recordKinds } from '../records.ts'
import type { Flow } from '../workflow.ts'
import { headThenPrincipal } from './steps.ts'

/**
 * Labels are keys, so each can occur once in a form, and the rows are shown in the order in which
 * they are written.
 */
interface Form {
  /** label and field, as the form of the record has them */
  rows: Record<string, string>
  /** the field with the path of a picture */
  picture?: string
}
/**
 * Spread into several forms below; the place of the spread decides where the two rows appear.
 */
const year = { 学年: 'year_name', 学期: 'year_term_name' }

/** What approvers read of the records that need an approval. */
const forms: Partial<Record<RecordKind, Form>> = {
  teacherJob: {
    rows: {
      公司名称: 'company',
      任职部门: 'department',
      任职岗位: 'post',
      地址: 'address',
      起始时间: 'in_time',
      结束时间: 'out_time',
      备注: 'remarks',
    },
  },
  teacherInvent: {
    rows: {
      专利名称: 'invent_name',
      专利权人: 'invent_user',
      ...year,
      专利类别: 'invent_type',
      批准时间: 'get_time',
      专利年限: 'invent_year',
      备注: 'remarks',
    },
    picture: 'invent_path',
  },
  teacherWork: {
    rows: {
      著作名称: 'work_name',
      作者位次: 'author_place',
      出版社名称: 'press',
      ...year,
      图书核字CIP号: 'work_cip',
      '著作字数（万字）': 'work_number',
      获得奖项: 'get_award',
      '出版年月、版次': 'press_code',
      '书号（ISBN）': 'work_isbn',
      获奖时间: 'award_time',
      备注: 'remarks',
    },
    picture: 'work_path',
  },
  teacherThesis: {
    rows: {
      论文题目: 'thesis_name',
      作者姓名: 'author',
      发表期刊: 'journal',
      ...year,
      刊号: 'journal_num',
      所在页码: 'publish',
      期刊级别: 'journal_class',
      作者位次: 'author_place',
      '论文字数（千字）': 'thesis_number',
      获得奖项: 'get_award',
      获奖时间: 'award_time',
      备注: 'remarks',
    },
    picture: 'task_path',
  },
  teacherTask: {
    rows: {
      课题名称: 'task_name',
      课题编号: 'task_code',
      ...year,
      来源: 'source',
      完成人顺序: 'user_sort',
      '金额/经费': 'get_amount',
      主持人: 'compere',
      课题组成员: 'task_group',
      批准机关: 'ratify_office',
      批准文号: 'ratify_num',
      是否结题: 'is_end',
      获奖等级: 'award_class',
      获奖时间: 'award_time',
      批准时间: 'ratify_time',
      立项时间: 'get_time',
      备注: 'remarks',
    },
  },
  teacherTitle: {
    rows: {
      职称名称: 'title',
      ...year,
      职称等级: 'title_class_name',
      获取时间: 'get_time',
      备注: 'remarks',
    },
  },
  teacherAdu: {
    rows: {
      学历: 'edu_name',
      专业: 'special',
      入学时间: 'in_time',
      毕业时间: 'out_time',
      毕业学校: 'graduate',
      所学科目: 'subject',
      所获荣誉: 'honor',
      是否师范类型: 'is_teacher',
      备注: 'remarks',
    },
  },
}
/**
 * Only these two fields are turned into yes or no; any other value passes through unchanged,
 * whatever its type.
 */
const asText = (field: string, value: unknown) =>
  ['is_end', 'is_teacher'].includes(field) ? (same(value, 1) ? '是' : '否') : value

export default function staffRecords(school: School) {
  const { workflow, records } = school
  for (const [key, { rows, picture }] of Object.entries(forms)) {
    // `Object.entries` widens the keys to string, hence the cast. A kind added to `forms` also
    // needs a number in `recordKinds`, under which its flow is registered.
    const kind = key as RecordKind
    /** An approval shows the record as it was sent, whatever becomes of it afterwards. */
    const flow: Flow<{ record: Kept; sent: Kept['fields'] }> = {
      steps: headThenPrincipal(school),
      check({ staff }, { real_id }) {
        // Without staff there is no record, and the optional chaining below refuses both cases
        // alike. Status 2 is waiting and 3 is agreed, so neither can be sent.
        const record = staff && records.find(staff, kind, real_id)
        if (!record?.hasForm || ![1, 4].includes(record.status)) throw new Refusal('该记录不能发起审批')
      },
      filed({ in_id, applicant, form }) {
        const record = records.find(applicant.staff!, kind, form.real_id)
        // Changes the record in place and hands the same object on, so that `ended` can write the
        // outcome on it. The status 2 set here also blocks a second application for the record.
        Object.assign(record, { in_id, status: 2 })
        return { record, sent: records.named(record) }
      },
      // The picture row depends on the kind, not on an upload: a patent without a picture still
      // gets the row, with an empty `leave_img`, while a job has no such row.
      shown: ({ subject: { sent } }) => ({
        rows: {
          ...Object.fromEntries(
            Object.entries(rows).map(([label, field]) => [label, asText(field, sent[field])]),
          ),
          ...(picture && { 相关证件: null }),
        },
        leave_img: picture && sent[picture] ? [sent[picture]] : [],
      }),
      // `void` drops the value of the assignment, so the arrow returns nothing.
      ended: ({ subject: { record } }, outcome) => void (record.status = outcome === 'agreed' ? 3 : 4),
    }
    workflow.register(recordKinds[kind]!, flow)
  }
  fillRecords(school)
}
