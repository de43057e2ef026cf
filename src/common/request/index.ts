export { $api, $upload } from './api'
export { isStillValid } from './renewal'
export { messageOf, RequestFailure } from './request'
export type { ApiKey } from './registry'
