import { storage, type Stored } from '@/platform/storage'

const WEEK = 7 * 24 * 60 * 60 * 1000

export const keepRegistrations = (all: Stored['registrations']) =>
  storage.set('registrations', all.length ? all : undefined)

/** What newcomers have filled in on this phone says who they are: after a week it goes. Gives what is left. */
export function forgetOldRegistrations() {
  const all = storage.get('registrations') ?? []
  const recent = all.filter(({ savedAt }) => Date.now() - savedAt < WEEK)
  if (recent.length < all.length) keepRegistrations(recent)
  return recent
}
