export { toDataURL } from 'qrcode'
