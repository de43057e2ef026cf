export { $api, $upload } from './api'
export { RequestFailure } from './request'
export type { ApiKey } from './registry'
