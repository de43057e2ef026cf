/*
 * Gathers the shared helpers into one object. Most entries are passed through unchanged; the rest
 * adapt calls to the platform modules for toasts, push and pages.
 */
import { onNetWork } from '@/common/network'
import { toast } from '@/platform/dialogs'
import { openPage, placeOf, topPage } from '@/platform/pages'
import { allowNotices, pushClientId } from '@/platform/push'
import { storage } from '@/platform/storage'
import { checkVersion } from '../version'
import {
  dateFormat,
  dateFormatHour,
  dateWeekFormat,
  formatMsToDate,
  lastMonthDate,
  timestamp,
  timestampMonth,
} from './dates'
import { analyzeIDCard } from './idCard'
import { decode, encode, isNull } from './text'

/** The functions that every screen shares. */
export const $tools = {
  /** A short toast; the third argument has no meaning any more. */
  msg: (text: string, duration?: number, _flag?: boolean, icon?: string) =>
    toast(text, { duration, icon: icon === 'success' ? 'success' : undefined }),
  timestamp,
  timestampMonth,
  dateFormat,
  dateFormatHour,
  dateWeekFormat,
  formatMsToDate,
  lastMonthDate,
  isNull,
  encode,
  decode,
  analyzeIDCard,
  checkVersion,
  onNetWork,
  setPermissions: allowNotices,
  // The module is imported when this is called, not together with the tools.
  checkOpenGPSServiceByAndroid: async () => (await import('../turnLocationOn')).turnLocationOn(),
  async initPush() {
    storage.set('cid', await pushClientId())
  },
  // With `replace` a page must already be open, since `topPage()` is taken as given. `replacePage`
  // is called here without its object, so it must not rely on `this`.
  routerTo: (path: string, query: Record<string, unknown> = {}, replace = false) =>
    (replace ? placeOf(topPage()!).replacePage : openPage)(path, query),
}
