/** How the states of a step look: -1 waiting, 0 current, 1 agreed, 2 rejected, 5 handed in by the applicant. */
export const stepStates: Record<
  number,
  { tag: 'waiting' | 'running' | 'agreed' | 'rejected'; icon: string }
> = {
  [-1]: { tag: 'waiting', icon: 'clock-o' },
  0: { tag: 'running', icon: 'clock-o' },
  1: { tag: 'agreed', icon: 'passed' },
  2: { tag: 'rejected', icon: 'warning-o' },
  5: { tag: 'agreed', icon: 'passed' },
}
