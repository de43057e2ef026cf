// Every setting, read once. An empty address means the place that serves the app: there the local school answers.
const env: Record<string, string | undefined> = Object.fromEntries(
  // Whoever copies an address may bring blanks along.
  Object.entries(import.meta.env).map(([name, value]) => [name, String(value).trim()]),
)
const here = globalThis.location?.origin ?? ''
const service = (value: string | undefined, name: string) =>
  (value || `${here}/services/${name}`).replace(/\/+$/, '')

/** From package.json. */
declare const VERSION: { name: string; code: number }

export const settings = {
  services: {
    dev: service(env.VITE_DEV_URL, 'dev'),
    'sso-student': service(env.VITE_SSO_STUDENT_URL, 'sso-student'),
    'sso-teacher': service(env.VITE_SSO_TEACHER_URL, 'sso-teacher'),
    'sso-asset': service(env.VITE_SSO_ASSET_URL, 'sso-asset'),
    'sso-insure': service(env.VITE_SSO_INSURE_URL, 'sso-insure'),
    'ws-api': env.VITE_WS_URL || '',
  },
  /** Stored files are shown at this address followed by their path; it ends with a slash. */
  ossImgUrl: (env.VITE_OSS_URL || `${here}/files`).replace(/\/*$/, '/'),
  /** Where others open the app in a browser, for links that are sent to them; it ends with a slash. */
  webUrl: env.VITE_WEB_URL || (here && new URL('.', location.href).href),
  previewUrl: env.VITE_PREVIEW_URL ?? `${here}/preview`,
  /** The page on which teachers draw on the pictures of a homework. */
  correctionUrl: env.VITE_CORRECTION_URL || `${here}/preview/correction`,
  /** The outside map service with its keys, and the pictures of its map: an address with {x}, {y} and {z}. */
  map: {
    url: service(env.VITE_MAP_URL, 'map'),
    convertKey: env.VITE_MAP_CONVERT_KEY || '',
    geocodeKey: env.VITE_MAP_GEOCODE_KEY || '',
    tiles: env.VITE_MAP_TILES || '',
  },
  /** The account with which an app store reviews the app; the sign-in page fills it in for `text=2`. */
  review: { phone: env.VITE_REVIEW_PHONE || '', code: env.VITE_REVIEW_CODE || '' },
  /** Where saved avatars are shown: the object store, over TLS. */
  avatarUrl: env.VITE_AVATAR_URL || env.VITE_OSS_URL || `${here}/files`,
  avatarPublicKey: env.VITE_AVATAR_PUBLIC_KEY || '',
  avatarPrivateKey: env.VITE_AVATAR_PRIVATE_KEY || '',
  /** Who makes the app, as its about page says. */
  maker: {
    name: env.VITE_MAKER_NAME || 'Brenvik',
    email: env.VITE_MAKER_EMAIL || 'business@brenvik.example',
    hotline: env.VITE_MAKER_HOTLINE || '400-000-0000',
    website: env.VITE_MAKER_WEBSITE || 'https://www.brenvik.example/',
    rights: env.VITE_MAKER_RIGHTS || 'Brenvik科技 版权所有',
  },
  /** The app's entry in the government's register of internet services, and where it can be looked up. */
  filing: {
    number: env.VITE_FILING_NUMBER || '',
    site: env.VITE_FILING_SITE || 'https://beian.miit.gov.cn/',
  },
  weChat: {
    /** the companion mini program, which shows what a student menu's `url` names */
    miniProgram: env.VITE_MINI_PROGRAM || '',
    download: env.VITE_WECHAT_DOWNLOAD || 'https://weixin.qq.com/',
    /** where WeChat tells who opened a page */
    signIn: env.VITE_WECHAT_SIGN_IN_URL || service('', 'wechat/connect/oauth2/authorize'),
  },
  /** Guardians who buy insurance begin at the insurance service, which wants to know their school. */
  purchase: {
    url: env.VITE_PURCHASE_URL || `${service(env.VITE_SSO_INSURE_URL, 'sso-insure')}/in/pay/op_id`,
    school: env.VITE_PURCHASE_SCHOOL || '284',
  },
  version: VERSION,
}

/** Upload limits; pages show them as they stand and count a megabyte as 1048576 bytes. */
export const IMG_SIZE = '10M'
export const FILE_SIZE = '10M'
export const VIDEO_SIZE = '10M'
