/*
 * Fills a fixed list of 24 staff rewards by cycling through a few texts and colleagues, then
 * overwrites some entries in place with unusual content. Readers get that same list, whole or
 * filtered by name.
 */
import type { StaffReward } from '../../src/common/request/endpoints/entryApi.ts'
import { paper } from './flows/examples.ts'
import type { School } from './index.ts'

interface KeptReward extends StaffReward {
  id: number
}

const examples: [type_name: string, name: string, content: string][] = [
  ['奖励', '教学质量先进个人', '所教班级期末成绩进步明显，课堂受学生欢迎。'],
  ['奖励', '优秀值周教师', '值周期间认真负责，及时处理了两起课间受伤事件。'],
  ['批评', '监考迟到', '期中考试监考迟到十分钟，在年级部会议上作了说明。'],
  ['奖励', '公开课一等奖', '在校级公开课评比中获得一等奖，奖金五百元。'],
  ['警告', '未按时提交教案', '本月两次未按时提交教案，经提醒后补交。'],
]

/** Rewards and punishments of the staff, the newest first. */
export function makeRewards({ files, staff }: School) {
  const colleagues = staff.all.filter(({ subject }) => subject)
  // Texts repeat every five entries, so index 7 takes the third one; the step of 5 spreads them
  // over the colleagues.
  const all = Array.from({ length: 24 }, (_, i): KeptReward => {
    const [type_name, name, content] = examples[i % examples.length]!
    const { name: who, phone } = colleagues[(i * 5) % colleagues.length]!
    return { id: 16001 + i, type_name, name, content, teacher_data: { name: who, phone }, img_data: [] }
  })

  const page = (n: number) =>
    files.add(`rewards/page-${n}.svg`, 'image/svg+xml', () => paper('表彰决定', `第${n}页`))
  const { name, phone } = staff.byPhone('13800000005')!
  // Assigning onto the entry keeps its id, 16002.
  Object.assign(all[1]!, {
    type_name: '奖励',
    name: '100% "优秀" & <b>进步</b>',
    content: '全班作业上交率达到100%，\n单元测验平均分提高了 8 分。',
    teacher_data: { name, phone },
    img_data: [1, 2, 3].map((n) => ({ img: page(n) })),
  })
  // A whole office was praised, and an old record knows nothing of pictures.
  Object.assign(all[3]!, { name: '先进集体', content: '总务处全体人员暑期护校表现突出。' })
  // Without `teacher_data` this entry matches no name and shows up only in an unfiltered list.
  delete all[3]!.teacher_data
  delete all[4]!.img_data

  return {
    all,
    // An empty name returns everything; otherwise part of a name is enough.
    about: (who: string) => all.filter(({ teacher_data }) => !who || teacher_data?.name.includes(who)),
  }
}
