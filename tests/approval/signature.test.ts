/*
 * Checks which signature a decision carries and what is kept for the next one, from the record
 * kept so far and a new drawing, if there is one. Only a first drawing that is to be used again
 * must be saved.
 */
import { expect, test } from 'vitest'
import { signatureRule } from '@/pages/workflow/signature'

const again = 1
const notAgain = 2
const kept = (sign_type: number, sign_img = 'kept.png') => ({ sign_img, sign_type })

test.each([
  [
    'drawn for the first time, to be used again',
    kept(again, ''),
    'new.png',
    { sign: 'new.png', save: kept(again, 'new.png'), mustSave: true },
  ],
  [
    'drawn in place of the kept one',
    kept(again),
    'new.png',
    { sign: 'new.png', save: kept(again, 'new.png'), mustSave: false },
  ],
  [
    'drawn, not to be used again',
    kept(notAgain),
    'new.png',
    { sign: 'new.png', save: kept(notAgain, 'new.png'), mustSave: false },
  ],
  [
    'drawn, nothing chosen',
    undefined,
    'new.png',
    { sign: 'new.png', save: { sign_img: 'new.png', sign_type: undefined }, mustSave: false },
  ],
  ['the kept one', kept(again), undefined, { sign: 'kept.png', save: undefined }],
  [
    'the kept one for the last time',
    kept(notAgain, 'kept.jpg'),
    undefined,
    { sign: 'kept.jpg', save: kept(notAgain, 'kept.jpg') },
  ],
  ['nothing drawn and nothing kept', undefined, undefined, {}],
])('%s', (_, saved, drawn, plan) => {
  // `toEqual` treats a key with the value undefined like a missing one, so these plans do not tell
  // the two apart.
  expect(signatureRule(saved, drawn)).toEqual(plan)
})
