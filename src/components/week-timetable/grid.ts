interface Cell {
  name: string
  /** Sections that the block spans; 0 for a section covered by the block above it */
  length: number
  backgroundColor: string
  /** For a covered section, where its block starts */
  sameIndex?: number
}

export const COLORS = [
  '#f05261',
  '#48a8e4',
  '#ffd061',
  '#52db9a',
  '#70d3e6',
  '#52db9a',
  '#3f51b5',
  '#f3d147',
  '#4adbc3',
  '#673ab7',
  '#f3db49',
  '#76bfcd',
  '#b495e1',
  '#ff9800',
  '#8bc34a',
]

/** Turns the course names of each day into blocks; equal names below each other make one tall block. */
export function buildGrid(days: string[][], palette: string[] = []): Cell[][] {
  const colors = [...palette, ...COLORS]
  let colored = 0

  return days.map((names) => {
    const cells: Cell[] = []
    let start = 0
    names.forEach((name, index) => {
      if (index > 0 && name && name === names[index - 1]) {
        cells[start].length++
        cells.push({ name, length: 0, backgroundColor: 'none', sameIndex: start })
        return
      }
      start = index
      cells.push({ name, length: 1, backgroundColor: name ? colors[colored++ % colors.length] : 'none' })
    })
    return cells
  })
}

/** What both timetables are given by their page. */
export interface TimetableProps {
  /** the day labels */
  week?: string[]
  /** the course names of each day, Monday first; nothing until they have been loaded */
  timetables?: string[][]
  /** they are on their way */
  loading?: boolean
  /** colours that come before the built-in ones */
  palette?: string[]
}
export interface CourseClick {
  /** the section, counted from 1 */
  index: number
  length: number
  week?: string
  /** the day, counted from 0 */
  weekIndex: number
  name: string
}

/** Dark or white text, whichever is easier to read on a colour such as #ffd061. */
export function inkOn(color: string) {
  const [red = 0, green = 0, blue = 0] = (color.match(/[\da-f]{2}/gi) ?? []).map((part) => parseInt(part, 16))
  return red * 0.3 + green * 0.59 + blue * 0.11 > 125 ? '#111827' : '#fff'
}
