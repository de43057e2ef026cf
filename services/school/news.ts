import dayjs from 'dayjs'
import { same } from '../http.ts'
import type { School } from './index.ts'

const types = [
  { id: 21, name: '校园动态', colour: '#1f66e5', colour_frame: '#1f66e5' },
  { id: 22, name: '通知', colour: '#b4560a', colour_frame: '#b4560a' },
  { id: 23, name: '健康', colour: '#15803d', colour_frame: '#15803d' },
]
const titles = [
  '我校学生在全市科技创新大赛中荣获一等奖',
  '关于寒假放假安排的通知',
  '冬季流感预防与校园卫生工作提示',
  '“书香校园”读书月启动，图书角上新两千册',
  '关于调整放学时间与校车班次的通知',
  '保护视力，从每天两小时户外活动开始',
  '艺术节合唱比赛圆满落幕',
  '家长开放日报名通道已开启',
  '营养午餐怎么搭配？食堂老师来支招',
]
const colours = ['#9dbcff', '#ffd49a', '#9fe0b5']

/** Three kinds of news over several pages, the newest first; some without a picture. */
export function makeNews({ files }: School) {
  const all = Array.from({ length: 27 }, (_, i) => {
    const type = types[i % 3]!
    const path = `news/${i % 3}.svg`
    if (i < 3) files.add(path, 'image/svg+xml', () => cover(colours[i]!))
    const round = Math.floor(i / titles.length)
    return {
      id: 6201 + i,
      title: titles[i % titles.length]! + (round ? `（第${round + 1}期）` : ''),
      path_img: i % 5 === 4 ? null : path,
      is_top: i === 0 ? 1 : 0,
      type: { id: type.id, name: type.name, colour: type.colour, colour_frame: type.colour_frame },
      created_at: dayjs()
        .subtract(i * 19 + 8, 'hour')
        .format('YYYY-MM-DD HH:mm'),
      content: `<p>${titles[i % titles.length]}。</p><p>详情请咨询校长办公室。</p>`,
    }
  })
  const messages = ['您有一条请假申请待审批', '您的课表已更新', '本周五下午召开全体教师会'].map(
    (title, i) => ({
      id: 6301 + i,
      title,
      content: title,
      created_at: dayjs()
        .subtract(i * 5 + 1, 'hour')
        .format('YYYY-MM-DD HH:mm'),
      is_read: 0,
    }),
  )
  return {
    types,
    messages,
    ofType: (type: unknown) => (type ? all.filter((one) => same(one.type.id, type)) : all),
  }
}

const cover = (colour: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 180 130"><rect width="180" height="130" fill="${colour}" opacity=".35"/>` +
  `<path d="M0 130L58 62l36 40 26-26 60 54z" fill="${colour}"/><circle cx="136" cy="36" r="16" fill="#fff"/></svg>`
