import { ask, toast } from '@/platform/dialogs'
import { requestPermission } from '@/platform/permission'
import { isLocationOn } from '@/platform/position'
import { storage } from '@/platform/storage'
import { openAppSettings, openLocationSettings, systemName } from '@/platform/system'

/** Leads to the setting that keeps the app from knowing where it is: its permission, or the phone's own switch. */
export async function turnLocationOn() {
  // Who refused the app's question has changed their mind: from now on the phone's settings decide.
  storage.set('located', true)
  const isAllowed =
    systemName() === 'Android' && (await requestPermission('ACCESS_FINE_LOCATION')) === 'granted'
  if (isAllowed) {
    if ((await isLocationOn()) || !(await ask('提示', '请打开定位服务功能')) || (await isLocationOn())) return
  }
  const isOpen = await (isAllowed ? openLocationSettings() : openAppSettings())
  if (!isOpen) toast('请在手机设置中打开定位')
}
