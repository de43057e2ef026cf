import dayjs from 'dayjs'
import { escapeText } from '../files.ts'
import type { School } from '../index.ts'

/** Decisions on an example, for `workflow.example`. */
export const agree = (remarks = '同意', form_data = {}) => ({ state: 1, remarks, form_data })
export const signed = (remarks = '同意') => agree(remarks, { sign: 'school/signature.svg' })
/** A form without a signature keeps the comment among its values. */
export const fill = (remarks: string, form_data = {}) => agree('', { remarks, ...form_data })
export const reject = (remarks: string) => ({ state: 2, remarks })

/** A picture of a paper, as people hand it in. */
export const paper = (title: string, text: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 420 594"><rect width="420" height="594" fill="#fff"/>` +
  `<text x="210" y="90" font-size="28" text-anchor="middle">${title}</text><text x="50" y="150" font-size="16">${escapeText(text)}</text>` +
  [200, 230, 260, 290, 320, 350].map((y) => `<path d="M50 ${y}h320" stroke="#d5d9e0"/>`).join('') +
  `<text x="50" y="520" font-size="14">${dayjs().format('YYYY年M月D日')}</text></svg>`

/** Days on which colleagues of all departments are away, as offsets from today: in the last month and again in this one. */
export function awayDays({ staff }: School, from: number) {
  const today = dayjs().startOf('day')
  const month = today.startOf('month')
  return staff.all
    .filter(({ phone }, index) => phone.startsWith('139') && index % 5 === from)
    .flatMap(({ phone }, index) => {
      const before = month.subtract(1, 'month').add(index * 2, 'day')
      const recently = today.subtract(Math.min(index >> 1, today.date() - 1), 'day')
      return [before, recently].map((date) => ({ phone, day: Math.round(date.diff(today, 'day', true)) }))
    })
}

/** How a form about somebody's own post begins. */
export function ownEntry({ staff, profiles }: School, phone: string) {
  const { id: real_id, department_id_name: department_name, ...entry } = profiles.of(staff.byPhone(phone)!)
  const { name, id_card_number, sex, sex_name, school_id, school_name, post_id_name } = entry
  return {
    real_id,
    name,
    id_card_number,
    sex,
    sex_name,
    phone,
    school_id,
    school_name,
    department_name,
    post_id_name,
  }
}
