import { addressAt, mapPoint, pointOf } from '@/common/mapService'
import { turnLocationOn } from '@/common/turnLocationOn'
import { ask, untilFree } from '@/platform/dialogs'
import { isInsecure, native } from '@/platform/native'
import { currentPosition } from '@/platform/position'
import { systemName } from '@/platform/system'

/** Where a punch is made: the nearest street number, as the map service writes it. */
export interface PunchPosition {
  latitude: string
  longitude: string
  place: string
  /** where on the map the phone itself is */
  phone: { latitude: string; longitude: string }
}
interface Located {
  /** the phone could not tell where it is; the user has been asked to turn location on */
  failed?: boolean
  /** missing as well where the map service knows no street */
  position?: PunchPosition
}

/** Finds out where the user is: `const { position } = await locate(() => onTop.value)`. Nobody is asked who no longer waits. */
export async function locate(isAwaited = () => true): Promise<Located> {
  const fix = await currentPosition()
  if (!fix) {
    void offerSettings(isAwaited)
    return { failed: true }
  }
  const point = await mapPoint(fix)
  const nearest = point && (await addressAt(point))
  if (!nearest) return {}
  return { position: { ...pointOf(nearest.location), place: nearest.address, phone: pointOf(point) } }
}

/** One answer counts for all who have looked for the place by then. */
let answers = 0
async function offerSettings(isAwaited: () => boolean) {
  const before = answers
  if (!(await untilFree(() => answers === before && isAwaited()))) return
  const wanted = await ask(
    systemName() === 'Android' ? '定位失败' : '无法获取你的位置信息',
    advice(),
    native() ? { confirmText: '设置' } : { cancel: false },
  )
  answers++
  // No page can open the settings of its browser.
  if (wanted && native()) setTimeout(turnLocationOn, 1500)
}

function advice() {
  if (isInsecure()) return '浏览器只向https网址提供位置信息，当前网址无法定位'
  if (!native()) return '请打开定位服务，并在浏览器中允许本页使用位置信息'
  return systemName() === 'Android'
    ? '无法获取位置，请打开位置服务并在“设置-权限管理-获取定位-Quillora”中打开定位权限，以正常定位'
    : '请在iPhone的“设置-隐私-定位服务”选项中打开定位服务，并允许Quillora使用定位服务'
}
