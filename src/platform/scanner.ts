import {
  CapacitorBarcodeScanner,
  CapacitorBarcodeScannerAndroidScanningLibrary,
  CapacitorBarcodeScannerTypeHint,
} from '@capacitor/barcode-scanner'

/** Shows the installed app's own scanner, until it has read a QR code or the user closes it; false without a camera. */
export const scanWithPhone = () =>
  CapacitorBarcodeScanner.scanBarcode({
    hint: CapacitorBarcodeScannerTypeHint.QR_CODE,
    android: { scanningLibrary: CapacitorBarcodeScannerAndroidScanningLibrary.ZXING },
  }).then(
    () => true,
    ({ code }) => code !== 'OS-PLUG-BARC-0007',
  )
