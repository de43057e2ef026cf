import type { State } from '@/components/state-tag/state-tag.vue'

/** How `state-tag` shows the review of an adjustment: both reviews to come look alike. */
export const lookOf = (state: number): State => (state < 3 ? 'running' : state)
