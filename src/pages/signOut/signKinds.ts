/**
 * Numbers the two punches: 1 signs in, 2 signs out.
 */
export const signKinds = [
  { id: 1, name: '签到' },
  { id: 2, name: '签退' },
]
