/*
 * Derives the kind for correcting an honour from `honours`: each field is copied with its
 * differences laid over it, then the copies are sorted. The field objects of `honours` stay
 * unchanged.
 */
import { choicesOf } from '@/common/use/choicesOf'
import { honours } from './honours'
import type { RecordField, RecordKind } from './recordKind'

/**
 * An explicit `undefined` takes a property away when spread: `time` loses its earliest day,
 * `img_url` its limit of 9.
 */
const differences: Record<string, Partial<RecordField>> = {
  type: { input: 'radio', options: undefined, radios: ['证书', '奖励', '其他'] },
  bear_type: { options: choicesOf('bear_type'), required: undefined, marked: true },
  awards_type: { options: choicesOf('awards_type'), required: undefined, marked: true },
  time: { from: undefined },
  img_url: { max: undefined, firstOfMany: true },
}
const order = ['name', 'year_id', 'year_term_id', 'bear_type', 'awards_type', 'type']
/**
 * Keys outside `order` all get 6; the sort is stable, so they follow in the sequence of `honours`.
 */
const placeOf = ({ key }: RecordField) => (order.includes(key) ? order.indexOf(key) : order.length)

/** An honour that is corrected, on the older page for it: its types come from the dictionaries. */
export const honourCorrection: RecordKind = {
  ...honours,
  cards: undefined,
  changed: '修改成功',
  fields: honours.fields
    .map((field) => ({ ...field, ...differences[field.key] }))
    .sort((a, b) => placeOf(a) - placeOf(b)),
}
