import { isGiven } from './same'

export const toBase64 = (bytes: Uint8Array) =>
  btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join(''))

export const fromBase64 = (text: string) => Uint8Array.from(atob(text), (char) => char.charCodeAt(0))

/** Base64 of the UTF-8 text, the form in which the preview service takes addresses. */
export const encode = (text: string) => toBase64(new TextEncoder().encode(text))

/** Reverses `encode`; a text that is no Base64 (a damaged link) gives an empty one. */
export function decode(encoded: string): string {
  try {
    return new TextDecoder('utf-8', { ignoreBOM: true }).decode(fromBase64(encoded))
  } catch {
    return ''
  }
}

/**
 * For a field with the name of somebody who is looked up by it: keyboards like to leave a blank behind a name.
 *
 *     <van-field v-model="form.name" v-bind="ofName" label="姓名" />
 */
export const ofName = { formatter: (text: string) => text.trim(), formatTrigger: 'onBlur' } as const

/** What an empty row asks for; one that is called "选择班级" asks for the "班级". */
export const pleaseChoose = (label: string) => `请选择${label.replace(/^选择/, '')}`

/** True for no value, an empty text, an empty list and a record without fields; 0 and false are values. */
export function isNull(value: unknown): boolean {
  if (value === undefined || value === null || value === '') return true
  if (Array.isArray(value)) return value.length === 0
  return Object.prototype.toString.call(value) === '[object Object]' && Object.keys(value).length === 0
}

/** What there is of some values, such as a name and a phone number: "江听雨-13800000001". */
export const joined = (...values: unknown[]) => values.filter(Boolean).join('-')

/**
 * A few words around values of a record: nothing at all when one of them is missing, so that no unit, sign or bracket
 * stays behind. What may be missing by itself is a phrase of its own:
 *
 *     phrase`${leave.time_num}小时`
 *     `${name}${phrase`（${class_name}）`}`
 */
export const phrase = (words: TemplateStringsArray, ...values: unknown[]) =>
  values.every(isGiven) ? String.raw({ raw: words }, ...values) : ''

/** Who somebody is, as far as a record tells: "林小米（一年级1班）". */
export const whom = (name: unknown, more?: unknown) =>
  name && more ? `${name}（${more}）` : String(name || more || '')

/**
 * A question with those whom it decides about on a line below it: whoever goes through a list sees whom the tap has
 * reached.
 *
 *     await ask('出校提示', about('您确定要该学生出校门吗?', leave.student_name, leave.class_name))
 */
export const about = (question: string, name: unknown, more?: unknown) =>
  [question, whom(name, more)].filter(Boolean).join('\n')

/** A figure with its unit, or alone where the record names none: "2.5小时". */
export const amount = (figure: unknown, unit: unknown) => (isGiven(figure) ? `${figure}${unit ?? ''}` : '')

/** "12-01 至 12-31"; an end that is not known stays open. */
export const period = (from: unknown, to: unknown, between = '-') =>
  isGiven(from) || isGiven(to) ? `${from ?? ''}${between}${to ?? ''}` : ''
