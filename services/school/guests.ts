/*
 * Keeps the register in one array, to which save adds an entry once it is complete. The examples
 * go through the same save when the register is made, so they meet the same conditions as a sent
 * form.
 */
import dayjs from 'dayjs'
import { type Params, Refusal } from '../http.ts'
import type { School } from './index.ts'
import { inventedName } from './names.ts'

interface Guest {
  id: number
  name: string
  appointment: string
  appointment_phone: string
  date: string
  user_num: number
  phone: string
  car_number: string
  matter: string
  remarks: string
}

const matters = ['商谈图书采购', '检修投影设备', '参加家长座谈会', '校园安全检查', '递交合作协议']

/** The register of visitors from outside, the newest first. */
export function makeGuests({ staff }: School) {
  const all: Guest[] = []

  function save({ name, appointment, appointment_phone, date, user_num, phone, ...rest }: Params) {
    // An empty or non-numeric user_num is refused like zero, because NaN > 0 is false.
    if (!name || !dayjs(date).isValid() || !(Number(user_num) > 0)) throw new Refusal('请填写完整的访客信息')
    const { car_number = '', matter = '', remarks = '' } = rest
    const whom = { appointment: appointment ?? '', appointment_phone: appointment_phone ?? '' }
    // The first entry gets 34001. New ones go to the front, so ids fall along the array.
    const id = 34001 + all.length
    all.unshift({ id, name, ...whom, date, user_num: Number(user_num), phone, car_number, matter, remarks })
  }

  // Starts with the oldest visit, 48 days back, so that today's is saved last and stands in front.
  for (let i = 24; i >= 0; i--) {
    const host = staff.all[i % 7]!
    save({
      name: inventedName(900 + i),
      appointment: host.name,
      appointment_phone: host.phone,
      date: dayjs()
        .subtract(i * 2, 'day')
        .format(`YYYY-MM-DD ${i % 2 ? '09:30' : '14:00'}:00`),
      user_num: 1 + (i % 4),
      phone: `137000010${String(i).padStart(2, '0')}`,
      car_number: `云A${10000 + i * 317}`,
      matter: matters[i % matters.length],
      remarks: i % 3 ? '' : '由保卫科引导入校',
    })
  }

  return { all, save }
}
