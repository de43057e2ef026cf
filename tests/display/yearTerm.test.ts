/*
 * Tests the choice of a school year and one of its terms through useYearTerm, which loads the
 * years first and asks for terms whenever a year is chosen. The app is opened beforehand, as the
 * requests go to its school.
 */
import { expect, test } from 'vitest'
import { useYearTerm } from '@/common/use/useYearTerm'
import { openApp, school } from '../support/app'
import { head } from '../support/people'

const termList = '/system/year/get_year_term'
async function open(options?: Parameters<typeof useYearTerm>[0]) {
  await openApp('/pages/leave/apply', { as: head })
  const choice = useYearTerm(options)
  await choice.load()
  return choice
}

test('the first year and its first term are preset; another year asks for a term of its own', async () => {
  const choice = await open({ preset: true })
  const [first, second] = choice.years.value
  expect(choice.yearName.value).toBe(first!.name)
  expect(choice.termId.value).toBe(choice.terms.value[0]!.id)

  // The preset covers the first load only; after a change of year the term is empty until one is
  // chosen.
  await choice.chooseYear(second!)
  expect([choice.termId.value, choice.termName.value]).toEqual([undefined, ''])
  const term = choice.terms.value[1]!
  choice.chooseTerm(term)
  // The form shows again.
  await choice.load()
  expect([choice.yearId.value, choice.termId.value]).toEqual([second!.id, term.id])
})

test('a list takes the first term of every year', async () => {
  // With firstTerm a new year brings its first term along, so no empty term appears in between.
  const choice = await open({ preset: true, firstTerm: true })
  await choice.chooseYear(choice.years.value[1]!)
  expect(choice.termId.value).toBe(choice.terms.value[0]!.id)
})

test('terms of an earlier choice are dropped, terms that cannot be loaded are none', async () => {
  const choice = await open()
  const [first, second, third] = choice.years.value
  expect(choice.yearId.value).toBeUndefined()
  const late = school.hold(termList)
  const earlier = choice.chooseYear(first!)
  await late.arrived
  await choice.chooseYear(second!)
  const terms = choice.terms.value
  late.release()
  // Waits until the overtaken choice has dealt with its late answer; comparing sooner would prove
  // nothing.
  await earlier
  expect(choice.terms.value).toEqual(terms)

  school.next(termList, { refuse: '稍后再试' })
  // A refusal does not reject the call, and the terms of the second year must not stay under the
  // third.
  await choice.chooseYear(third!)
  expect(choice.terms.value).toEqual([])
})
