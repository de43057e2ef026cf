/*
 * Builds 27 made-up news items in memory and offers them as a list by type and as a single item
 * with its text. The items are made once, when makeNews is called, with times counted back from
 * that moment, and their pictures are registered with the school's files at the same time. Lists
 * leave out the body; read adds it for one item through textOf, using the caller's origin for the
 * picture's address.
 */
import dayjs from 'dayjs'
import { Refusal, same } from '../http.ts'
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
  // Types repeat every three items and titles every nine, so item 9 is the first title again with
  // “（第2期）” added, and item 18 has “（第3期）”.
  const all = Array.from({ length: 27 }, (_, i) => {
    const type = types[i % 3]!
    const path = `news/${i % 3}.svg`
    // Each type has one cover, so the first three items register it and later ones reuse the path:
    // items 1, 4 and 7 share news/1.svg.
    if (i < 3) files.add(path, 'image/svg+xml', () => cover(colours[i]!))
    const round = Math.floor(i / titles.length)
    // Steps of 19 hours keep the array newest first: 8 hours ago, then 27, then 46.
    const at = dayjs().subtract(i * 19 + 8, 'hour')
    return {
      id: 6201 + i,
      title: titles[i % titles.length]! + (round ? `（第${round + 1}期）` : ''),
      path_img: i % 5 === 4 ? null : path,
      is_top: i === 0 ? 1 : 0,
      type: { id: type.id, name: type.name, colour: type.colour, colour_frame: type.colour_frame },
      created_at: at.format('YYYY-MM-DD HH:mm'),
      updated_at: at.add(25, 'minute').format('YYYY-MM-DD HH:mm'),
    }
  })
  files.add('news/wide.svg', 'image/svg+xml', () => panorama)
  return {
    types,
    // Without a type the caller gets the kept array itself, so sorting or changing it in place
    // would alter the news for everybody.
    ofType: (type: unknown) => (type ? all.filter((one) => same(one.type.id, type)) : all),
    /** With its text, whose pictures have complete addresses. */
    read(id: unknown, origin: string) {
      const found = all.find((one) => same(one.id, id))
      if (!found) throw new Refusal('该资讯不存在或已删除')
      return { ...found, content: textOf(found, `${origin}/files/news/wide.svg`) }
    },
  }
}

/** Some come from an editor that lets scripts through. */
function textOf({ id, title }: { id: number; title: string }, picture: string) {
  const script = `document.title='script'`
  // Odd ids carry the wide picture: 6201 has it, 6202 does not.
  const image = id % 2 ? `<IMG width="1600" height="600" src="${picture}" onload="${script}">` : ''
  const body = `<p>${title}。</p>${image}<p>${paragraphs.join('</p><p>')}</p>`
  return `${body}<script>${script}</script><p>详情请咨询校长办公室，电话 <b>0571-0000000</b>。</p>`
}
const paragraphs = [
  '为让每一位同学都能参与其中，学校提前两周发出倡议，各年级组结合课程安排制定了活动方案，并邀请家长代表一起商量细节。',
  '活动期间，同学们分工合作，从资料收集、方案设计到现场展示都由自己完成。老师们只在需要时给出建议，把更多的时间留给孩子们思考和尝试。',
  '接下来，学校将汇总大家的意见，继续完善后续安排，并在“校园动态”中及时公布。欢迎同学和家长提出宝贵建议。',
]
const panorama =
  '<svg xmlns="http://www.w3.org/2000/svg" width="1600" height="600" viewBox="0 0 1600 600"><path fill="#cfe0ff" d="M0 0h1600v600H0z"/>' +
  '<path fill="#7fa8f5" d="M0 600V420l280-190 260 170 300-260 330 250 180-120 250 170v160z"/><circle cx="1300" cy="130" r="64" fill="#fff"/></svg>'

const cover = (colour: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 180 130"><rect width="180" height="130" fill="${colour}" opacity=".35"/>` +
  `<path d="M0 130L58 62l36 40 26-26 60 54z" fill="${colour}"/><circle cx="136" cy="36" r="16" fill="#fff"/></svg>`
