import { expect } from 'vitest'
import { pressBack } from '@/platform/pages'
import { school, sees, settled, tap } from './app'

interface StoredForm {
  /** changes something that is stored */
  change(): unknown
  /** puts it back as it was */
  takeBack(): unknown
  /** somebody else changes other things, once this way and once another */
  correct(time: 1 | 2): unknown
  /** what is stored by now: each thing that is changed here, and the rest */
  stored(): { here: unknown[]; elsewhere: unknown }
  /** the button that saves it, with its question */
  save?(): unknown
  /** the calls that read and save it */
  reads: string
  saves: string
}

/**
 * The form of a stored record is open, and is saved while somebody else corrects the same record: that stays. What has
 * arrived from here though the answer got lost is no such correction, and can be taken back.
 */
export async function savedOver({ change, takeBack, correct, stored, save, reads, saves }: StoredForm) {
  const now = () => structuredClone(stored())
  const submit = save ?? (() => tap('确认提交'))
  await settled()
  const before = now()
  await change()
  await correct(1)
  const { elsewhere } = now()
  school.next(reads, { refuse: '系统繁忙' })
  await submit()
  await sees('系统繁忙')
  expect(school.sent(saves)).toEqual([])

  school.next(saves, 'lose')
  await submit()
  await sees('网络不太好')
  await pressBack()
  await settled()
  now().here.forEach((changed, index) => expect(changed).not.toEqual(before.here[index]))
  expect(now().elsewhere).toEqual(elsewhere)

  await correct(2)
  const corrected = now().elsewhere
  await takeBack()
  await settled()
  await submit()
  await settled()
  expect(school.sent(saves)).toHaveLength(2)
  expect(now()).toEqual({ here: before.here, elsewhere: corrected })
}
