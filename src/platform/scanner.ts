import { registerPlugin } from '@capacitor/core'

/** What the package @capacitor/barcode-scanner adds to the installed app, without the browser's scanner that it brings. */
const phone = registerPlugin<{ scanBarcode(options: object): Promise<unknown> }>('CapacitorBarcodeScanner')

const options = {
  // only QR codes
  hint: 0,
  scanInstructions: ' ',
  scanButton: false,
  scanText: ' ',
  // the one at the back
  cameraDirection: 1,
  // however the phone is held
  scanOrientation: 3,
  android: { scanningLibrary: 'zxing' },
}
const REFUSED = 'OS-PLUG-BARC-0007'

/** Shows the phone's scanner until it has read a code or the user closes it; false when it may not use the camera. */
export const scanWithPhone = () =>
  phone.scanBarcode(options).then(
    () => true,
    ({ code }) => code !== REFUSED,
  )
