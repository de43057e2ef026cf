export { Html5Qrcode, Html5QrcodeSupportedFormats } from 'html5-qrcode'
