/** How `state-tag` shows the review of an adjustment: both reviews to come look alike. */
export const lookOf = (state: number) => (state < 3 ? 'running' : state)
