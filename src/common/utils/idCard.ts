import dayjs from 'dayjs'
import { isCalendarDay } from './dates'

interface IdHolder {
  /** 1 a man, 2 a woman */
  sex: 1 | 2
  /** YYYY-MM-DD */
  birth: string
  /** Whole years reached by today, below 0 for a day still to come */
  age: number
}

const WEIGHTS = [7, 9, 10, 5, 8, 4, 2, 1, 6, 3, 7, 9, 10, 5, 8, 4, 2]
const CHECK_CHARACTERS = '10X98765432'

function checkCharacter(number: string): string {
  const sum = WEIGHTS.reduce((total, weight, index) => total + weight * Number(number[index]), 0)
  return CHECK_CHARACTERS[sum % 11]
}

function ageOn(today: string, birth: string): number {
  const years = Number(today.slice(0, 4)) - Number(birth.slice(0, 4))
  return today.slice(5) < birth.slice(5) ? years - 1 : years
}

/** Reads a resident identity number of 18 characters, or of 15 digits as issued before 1999. */
function readIdNumber(text: string): IdHolder | undefined {
  const number = text.toUpperCase()
  const isOldForm = /^\d{15}$/.test(number)
  if (!isOldForm && !(/^\d{17}[\dX]$/.test(number) && number[17] === checkCharacter(number))) return undefined

  const digits = isOldForm ? `19${number.slice(6, 12)}` : number.slice(6, 14)
  const birth = `${digits.slice(0, 4)}-${digits.slice(4, 6)}-${digits.slice(6)}`
  if (!isCalendarDay(birth)) return undefined

  const isMan = Number(number[isOldForm ? 14 : 16]) % 2 === 1
  return { sex: isMan ? 1 : 2, birth, age: ageOn(dayjs().format('YYYY-MM-DD'), birth) }
}

export const isIdNumber = (text: string) => readIdNumber(text) !== undefined

/** What a form fills in by itself once the number is complete. */
export function analyzeIDCard(number: string) {
  const holder = number.length === 18 ? readIdNumber(number) : undefined
  if (!holder || holder.age < 0) return undefined
  return { sex: { id: holder.sex }, age: holder.age, birth: holder.birth }
}
