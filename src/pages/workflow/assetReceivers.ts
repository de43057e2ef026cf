import type { Id } from '@/common/types'
import { type AssetHandover, storage } from '@/platform/storage'

/** Who takes over the assets of somebody who leaves, as it was chosen for a step that is still to be decided. */
export const receiversFor = (step: Id) => storage.get('assets_handovers')?.[step]
/** Without receivers the step is done with. */
export const keepReceivers = (step: Id, receivers?: AssetHandover[]) =>
  storage.set('assets_handovers', { ...storage.get('assets_handovers'), [step]: receivers })
