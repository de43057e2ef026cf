/** The services' codes of an approval as the colours of its tag. */
export const approvalStates: Record<number, 'running' | 'agreed' | 'rejected'> = {
  2: 'running',
  3: 'agreed',
  4: 'rejected',
}
