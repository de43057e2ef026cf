export { $api, $upload } from './api'
export { isStillValid } from './renewal'
export { RequestFailure } from './request'
export type { ApiKey } from './registry'
