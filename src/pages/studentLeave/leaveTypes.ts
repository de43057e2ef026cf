/** The kinds of leave that a student can have; a teacher files only the first two. */
export const leaveTypes = [
  { id: 1, name: '事假' },
  { id: 2, name: '病假' },
  { id: 3, name: '外出假' },
]
