/** Of score tiles, by position; those after the ninth have none. A chart of the same levels takes them too. */
export const tileColours = [
  '#5470c6',
  '#91cc75',
  '#fac858',
  '#ee6666',
  '#73c0de',
  '#3ba272',
  '#fc8452',
  '#9a60b4',
  '#ea7ccc',
]
