import { expect, test, vi } from 'vitest'
import { pressBack } from '@/platform/pages'
import { isVisible, openApp, path, sees, seesNot, tap, visibleText, waitFor } from '../support/app'
import { teacher } from '../support/people'

/** The camera, which no test has: it runs once `start` resolves. */
const camera = vi.hoisted(() => ({
  isScanning: false,
  read: () => {},
  async start(_place: object, _options: object, read: () => void) {
    Object.assign(camera, { isScanning: true, read })
  },
  async stop() {
    camera.isScanning = false
  },
}))
vi.mock('html5-qrcode', () => ({
  Html5Qrcode: function () {
    return camera
  },
  Html5QrcodeSupportedFormats: {},
}))

test('the camera runs until it has read a code or is no longer wanted, and the form stays as it was', async () => {
  await openApp('/pages/examine/addClass', { as: teacher })
  await sees('第一学期')
  const before = visibleText().trim()
  const isOpen = () => [...document.querySelectorAll('[aria-label=扫一扫]')].some(isVisible)
  for (const end of [() => camera.read(), pressBack]) {
    await tap('扫一扫')
    await waitFor(() => expect(camera.isScanning).toBe(true))
    await seesNot('正在打开相机...')
    await end()
    await waitFor(() => expect(camera.isScanning).toBe(false))
    await waitFor(() => expect(visibleText().trim()).toBe(before))
    expect(path()).toBe('/pages/examine/addClass')
  }

  vi.spyOn(camera, 'start').mockRejectedValue('NotAllowedError')
  await tap('扫一扫')
  await sees('无法使用相机，请检查相机权限')
  await waitFor(() => expect(isOpen()).toBe(false))

  vi.stubGlobal('isSecureContext', false)
  await tap('扫一扫')
  await sees('浏览器只允许https网址使用相机')
  vi.unstubAllGlobals()
})
