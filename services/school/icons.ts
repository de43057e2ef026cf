/** The pictures of the menu entries, drawn on a grid of 24: white lines on a coloured tile. */

const hues = {
  blue: ['#5e9cff', '#377dff'],
  green: ['#3cc79a', '#10b27a'],
  orange: ['#f9b640', '#f59505'],
  purple: ['#a37df9', '#8457f0'],
  red: ['#f5716d', '#ea4545'],
  cyan: ['#31c6e0', '#0aa9cb'],
  pink: ['#f36fae', '#e84a94'],
  grey: ['#a5b2c5', '#8492a9'],
}

/**
 * Starts at the leftmost point and goes round in two half arcs, since an SVG arc that ends where
 * it starts draws nothing. circle(12, 12, 9) gives "M3 12", an arc 18 to the right, an arc 18 back
 * and z.
 */
const circle = (x: number, y: number, r: number) =>
  `M${x - r} ${y}a${r} ${r} 0 1 0 ${2 * r} 0a${r} ${r} 0 1 0 ${-2 * r} 0z`
/**
 * Runs clockwise from just right of the upper left corner, so the straight parts are the sides
 * less twice r: box(3, 5, 18, 16, 2.5) starts at 5.5 5 and has straight parts of 13 and 11. r may
 * be at most half the shorter side, else these lengths turn negative; at exactly half, as in
 * box(9, 3, 6, 11, 3), the ends become half circles.
 */
const box = (x: number, y: number, width: number, height: number, r: number) =>
  `M${x + r} ${y}h${width - 2 * r}a${r} ${r} 0 0 1 ${r} ${r}v${height - 2 * r}a${r} ${r} 0 0 1 ${-r} ${r}` +
  `h${2 * r - width}a${r} ${r} 0 0 1 ${-r} ${-r}v${2 * r - height}a${r} ${r} 0 0 1 ${r} ${-r}z`
/**
 * A line of .01 is too short to see, but the round caps set in svg turn it into a dot as wide as
 * the stroke. Each place starts with its own absolute M, so the pieces join without a separator.
 */
const dots = (...places: [number, number][]) => places.map(([x, y]) => `M${x} ${y}h.01`).join('')

/**
 * x and y are the left end, not the middle. The tick is 6.6 wide, so one that starts at 8.7 runs
 * to 15.3 and is centred on 12.
 */
const tick = (x: number, y: number) => `M${x} ${y}l2.3 2.3 4.3-4.4`
/**
 * x and y are the lower tip. The notch lies 5.5 above it, at 11.7 for heart(12, 17.2), and z draws
 * the right flank back down.
 */
const heart = (x: number, y: number) => `M${x} ${y}l-3-3a1.95 1.95 0 0 1 3-2.5 1.95 1.95 0 0 1 3 2.5z`
/**
 * x and y are the upper point. The shape reaches 4 to each side and 7.6 down, so star(17.5, 13.3)
 * ends at 20.9, still inside the grid.
 */
const star = (x: number, y: number) =>
  `M${x} ${y}l1.2 2.6 2.8.3-2.1 1.9.6 2.8-2.5-1.4-2.5 1.4.6-2.8-2.1-1.9 2.8-.3z`

/**
 * After z the pen is back at the start, 14 3, so v5h5 draws the folded corner from there: down to
 * 14 8, then right to 19 8, where the right side ends.
 */
const page = 'M14 3H7a2 2 0 0 0-2 2v14a2 2 0 0 0 2 2h10a2 2 0 0 0 2-2V8zv5h5'
const calendar = box(3, 5, 18, 16, 2.5) + 'M8 3v4M16 3v4M3 10.5h18'
/**
 * The arc of the shoulders comes last and stays open at the bottom. The tab adds a z, which closes
 * this arc alone, because z returns to the latest M.
 */
const person = circle(12, 7.2, 4) + 'M4.5 21a7.5 7.5 0 0 1 15 0'
/**
 * Stands right of the middle to leave room for farPerson. It too ends in an open arc, which the
 * tab closes with z.
 */
const nearPerson = circle(14.5, 8, 4) + 'M7.5 20.5a7 7 0 0 1 14 0'
/**
 * Just the left edge of a head and a shoulder, as if nearPerson hid the rest. It is a path of its
 * own because a selected tab fills nearPerson but not this.
 */
const farPerson = 'M8.6 4.3a4 4 0 0 0-1.3 7.2M2.5 19a7.2 7.2 0 0 1 3.3-5'
/**
 * The outline breaks off at 9 5 and 15 5, and the clip, a box from 9 to 15, fills the gap. Whoever
 * moves one must move the other.
 */
const clipboard =
  'M9 5H7a2 2 0 0 0-2 2v12a2 2 0 0 0 2 2h10a2 2 0 0 0 2-2V7a2 2 0 0 0-2-2h-2' + box(9, 3, 6, 4, 1)
/**
 * The round part has its middle at 12 11.8, the height at which the dots of the groups are set.
 */
const bubble =
  'M12 4c5 0 9 3.4 9 7.8s-4 7.8-9 7.8c-1.2 0-2.4-.2-3.4-.6L4.5 20.5l1-3.7A7.4 7.4 0 0 1 3 11.8C3 7.4 7 4 12 4z'
/**
 * The door is left out: the entry and the tab for home add it from the base at 20.5, and the tab
 * needs it apart to give it another colour.
 */
const house = 'M4 10.2L12 3.5l8 6.7V19a1.5 1.5 0 0 1-1.5 1.5h-13A1.5 1.5 0 0 1 4 19z'
/**
 * The numbers are packed as path syntax allows: a second decimal point starts a new number, so
 * "1.2.6" reads as 1.2 and .6. A lost point or blank shifts the arguments that follow it.
 */
const phone =
  'M8.2 3.5l1.6 3.9a1.5 1.5 0 0 1-.4 1.7l-1.5 1.3a12 12 0 0 0 5.7 5.7l1.3-1.5a1.5 1.5 0 0 1 1.7-.4l3.9 1.6' +
  'a1 1 0 0 1 .6 1.1 4.6 4.6 0 0 1-4.6 4A13.9 13.9 0 0 1 3 7.4 4.6 4.6 0 0 1 7 2.9a1 1 0 0 1 1.2.6z'
/**
 * The head is an arc of radius 7 around 12 10.3, which is where goOut puts its small circle.
 */
const pin = 'M12 21.5c-4.6-4.4-7-7.8-7-11.2a7 7 0 0 1 14 0c0 3.4-2.4 6.8-7 11.2z'
const shield = 'M12 3l7.5 2.7V11c0 4.8-3 8.2-7.5 10-4.5-1.8-7.5-5.2-7.5-10V5.7z'
/**
 * Open on the right between 10 4 and 10 20, so that the arrow of gateOut can pass through. gateIn
 * has a mirrored outline of its own.
 */
const door = 'M10 4H6a2 2 0 0 0-2 2v12a2 2 0 0 0 2 2h4'

/** Shapes whose lower right corner is free for one of the marks. */
const pageWith = 'M10.5 21H7a2 2 0 0 1-2-2V5a2 2 0 0 1 2-2h7l5 5v3M14 3v5h5'
/**
 * The outline of calendar, begun at 10.5 21 and left off at 21 10.7, with the line under the rings
 * cut at 11.5. A closing z would draw a line right across the free corner.
 */
const calendarWith =
  'M10.5 21h-5A2.5 2.5 0 0 1 3 18.5v-11A2.5 2.5 0 0 1 5.5 5h13A2.5 2.5 0 0 1 21 7.5v3.2M8 3v4M16 3v4M3 10.5h8.5'
/**
 * Moved 1.5 to the left of person, and the shoulders break off at 11.6 13.6, before they reach the
 * mark.
 */
const personWith = circle(10.5, 7.2, 4) + 'M3 21a7.5 7.5 0 0 1 8.6-7.4'
/**
 * Goes anticlockwise from 20.9 11 over the top and the left to 11 20.9, about three quarters of a
 * circle. The short hand points to the lower left, away from the mark.
 */
const clockWith = 'M20.9 11A9 9 0 1 0 11 20.9M12 7v5l-2.8 2'

/**
 * Drawn around 17.5 17.5, roughly from 13 to 22 both ways. They have no ground of their own, so on
 * a whole shape such as calendar the lines would run through each other.
 */
const marks = {
  check: 'M14 17.8l2.4 2.4 4.6-4.9',
  plus: 'M17.5 14v7M14 17.5h7',
  clock: circle(17.3, 17.3, 4) + 'M17.3 15.4v2l1.2.9',
  pen: 'M13.8 21.2l.6-2.9 5-5a1.6 1.6 0 0 1 2.3 2.3l-5 5z',
  out: 'M14 17.5h7M18.3 14.8l2.7 2.7-2.7 2.7',
  back: 'M16.2 13.5l-2.4 2.4 2.4 2.4M14 15.9h4.4a2.6 2.6 0 0 1 0 5.2h-2.6',
  up: 'M17.5 21v-7M14.7 16.8l2.8-2.8 2.8 2.8',
  swap: 'M14 15.5h7l-2-2M21 19.5h-7l2 2',
  search: circle(16.7, 16.7, 3.2) + 'M19.1 19.1l2.2 2.2',
  heart: heart(17.5, 21.2),
  star: star(17.5, 13.3),
  pin: 'M17.5 21.8c-2-1.9-3.3-3.5-3.3-5.1a3.3 3.3 0 0 1 6.6 0c0 1.6-1.3 3.2-3.3 5.1zM17.5 16.7h.01',
  yuan: 'M14.7 13.8l2.8 3.3 2.8-3.3M17.5 17.1v4.4M15 18.6h5',
}

/**
 * The strings of an entry are joined into one path, so each must begin with an absolute M or it
 * would carry on the shape before it. The compiler checks the hue but not whether a name exists,
 * as the record takes any string for a key.
 */
const menuIcons: Record<string, [hue: keyof typeof hues, ...lines: string[]]> = {
  // daily work
  leave: ['blue', calendar, tick(8.7, 15.6)],
  leaveCancel: ['cyan', calendarWith, marks.back],
  leaveRecord: ['purple', calendarWith, marks.clock],
  goOut: ['green', pin, circle(12, 10.3, 2.5)],
  clock: ['orange', circle(12, 12, 9), 'M12 6.8V12l3.6 2.2'],
  reissue: ['blue', clockWith, marks.pen],
  overtime: ['purple', clockWith, marks.plus],
  signIn: ['green', calendarWith, marks.check],
  attendance: ['green', personWith, marks.check],
  workload: ['purple', box(3.5, 12.5, 4, 8, 0.8), box(10, 8, 4, 12.5, 0.8), box(16.5, 3.5, 4, 17, 0.8)],
  approval: [
    'blue',
    'M9.7 14c0-2.3-1.7-3.2-1.7-6a4 4 0 0 1 8 0c0 2.8-1.7 3.7-1.7 6M4.5 14h15v3.5h-15zM5.5 21h13',
  ],
  calendar: ['cyan', calendar, dots([8, 14], [12, 14], [16, 14], [8, 17.5], [12, 17.5])],
  timetable: ['purple', box(3, 4, 18, 16, 2.5), 'M3 9.3h18M9 9.3V20M15 9.3V20M3 14.6h18'],
  statistics: ['cyan', 'M4 4v14a2 2 0 0 0 2 2h14.5M8 15l3.6-4.4 3.2 2.6L20 7.5'],
  analysis: ['orange', 'M10.5 4.2A8.5 8.5 0 1 0 19.8 13.5H10.5zM14.2 3v6.8H21A6.8 6.8 0 0 0 14.2 3z'],
  more: [
    'grey',
    box(4, 4, 6.5, 6.5, 1.3),
    circle(16.8, 7.2, 3.3),
    box(4, 13.5, 6.5, 6.5, 1.3),
    box(13.5, 13.5, 6.5, 6.5, 1.3),
  ],

  // people and messages
  home: ['blue', house, 'M9.5 20.5v-6h5v6'],
  me: ['blue', person],
  students: [
    'orange',
    'M5 11.5a7 7 0 0 1 14 0V19a2 2 0 0 1-2 2H7a2 2 0 0 1-2-2z',
    'M9.5 5V4.4a1.5 1.5 0 0 1 1.5-1.5h2a1.5 1.5 0 0 1 1.5 1.5V5',
    'M8.5 21v-5a1.5 1.5 0 0 1 1.5-1.5h4a1.5 1.5 0 0 1 1.5 1.5v5M9.5 10.5h5',
  ],
  class: ['cyan', nearPerson, farPerson],
  contacts: ['green', phone],
  phonebook: [
    'blue',
    box(4.5, 3, 14, 18, 2.5),
    circle(11.5, 9.5, 2.3),
    'M7.8 16.5a3.7 3.7 0 0 1 7.4 0M21 7v2M21 11v2M21 15v2',
  ],
  departments: [
    'purple',
    box(8.8, 3, 6.4, 5, 1.2),
    box(3, 16, 6.4, 5, 1.2),
    box(14.6, 16, 6.4, 5, 1.2),
    'M12 8v4M6.2 16v-2.5A1.5 1.5 0 0 1 7.7 12h8.6a1.5 1.5 0 0 1 1.5 1.5V16',
  ],
  groups: ['cyan', bubble, dots([8, 11.8], [12, 11.8], [16, 11.8])],
  message: [
    'orange',
    'M5.5 17.5c1-1.2 1.3-2.5 1.3-6.5a5.2 5.2 0 0 1 10.4 0c0 4 .3 5.3 1.3 6.5z',
    'M10 20.7a2.3 2.3 0 0 0 4 0M12 3.5v2.3',
  ],
  notice: ['red', 'M3.5 9.8v4.4h4l8.5 4.3v-13L7.5 9.8zM7.8 14.4L9 19.5h2.6l-.8-3.5M19 9a4.5 4.5 0 0 1 0 6'],
  news: [
    'blue',
    'M3.5 4.5H17V17.5a2 2 0 0 0 2 2H5.5a2 2 0 0 1-2-2zM17 9h3.5v8.8a1.7 1.7 0 0 1-1.7 1.7',
    'M7 8.5h6.5M7 12h6.5M7 15.5h4',
  ],
  mailbox: ['pink', box(3, 5, 18, 14, 2.5), 'M3.6 7.5l8.4 5.8 8.4-5.8'],
  publish: ['green', 'M21 3L3 10.2l7.2 3.6L13.8 21zM21 3L10.2 13.8'],

  // staff records
  profile: [
    'blue',
    box(3, 5, 18, 14, 2.5),
    circle(8.5, 10.3, 2),
    'M5.7 15.8a2.9 2.9 0 0 1 5.6 0M14.5 10h3.5M14.5 14h3.5',
  ],
  family: ['pink', house, heart(12, 17.2)],
  experience: [
    'orange',
    box(3, 7.5, 18, 12.5, 2.5),
    'M8.5 7.5V6a2 2 0 0 1 2-2h3a2 2 0 0 1 2 2v1.5M3 13h18M12 12v2',
  ],
  training: [
    'green',
    'M3 4h18M4.5 4v10.5h15V4M12 14.5v3M8.5 21l3.5-3.5 3.5 3.5M8.5 11l2.5-2.5 2 1.8L15.8 7.5',
  ],
  education: [
    'blue',
    'M12 4.5L2.5 9.2l9.5 4.7 9.5-4.7zM6.5 11.5v4.8c1.4 1.6 3.3 2.4 5.5 2.4s4.1-.8 5.5-2.4v-4.8',
    'M21.5 9.2v5.3',
  ],
  title: ['purple', circle(12, 9, 6), 'M8.3 13.8L7 21.3l5-2.6 5 2.6-1.3-7.5M9.8 9l1.6 1.6 2.9-3'],
  honour: [
    'orange',
    'M7 3.5h10V9a5 5 0 0 1-10 0zM7 5.5H3.8v1.3a3.6 3.6 0 0 0 3.4 3.6',
    'M17 5.5h3.2v1.3a3.6 3.6 0 0 1-3.4 3.6M12 14v3M8 20.5a4 3.5 0 0 1 8 0z',
  ],
  certificate: [
    'cyan',
    'M11 18H5.5A2.5 2.5 0 0 1 3 15.5v-9A2.5 2.5 0 0 1 5.5 4h13A2.5 2.5 0 0 1 21 6.5v3M7 8.5h8',
    'M7 12.5h4',
    circle(17, 14, 3),
    'M15.2 16.6v4.7L17 20.1l1.8 1.2v-4.7',
  ],
  patent: ['orange', 'M9 16.1a6.7 6.7 0 1 1 6 0v1.7H9zM10 21h4M12 12.5v3.5M10 10.8l2 1.7 2-1.7'],
  paper: ['blue', page, 'M8.5 12.5h7M8.5 16.5h5'],
  book: ['green', 'M12 6.5C10 5 7 4.5 3 4.5v13c4 0 7 .5 9 2 2-1.5 5-2 9-2v-13c-4 0-7 .5-9 2zM12 6.5v13'],
  research: [
    'purple',
    'M9 3h6M10 3v6l-5.3 8.8A2.1 2.1 0 0 0 6.5 21h11a2.1 2.1 0 0 0 1.8-3.2L14 9V3M7.5 14.5h9',
  ],
  contract: ['blue', page, 'M8 16.5c1.2-3 2.4-3 2.2-.8s1.4 1.8 2.3.4 1.5-.4 3 .2M8.5 8H11'],
  salary: ['orange', circle(12, 12, 9), 'M8.7 7.5L12 11.5l3.3-4M12 11.5v5.5M9 11.7h6M9 14.4h6'],
  growth: [
    'green',
    'M12 21v-8.5M12 12.5c0-4.3 2.7-7 8.5-7 0 4.7-2.8 7-8.5 7z',
    'M12 16.5c0-3.6-2.5-6-8-6 0 4 2.6 6 8 6',
  ],

  // staff applications
  recruit: ['blue', personWith, marks.search],
  entry: ['green', personWith, marks.plus],
  confirm: ['cyan', personWith, marks.star],
  postChange: ['purple', personWith, marks.swap],
  resign: ['red', personWith, marks.out],
  renew: ['green', pageWith, marks.back],
  rewards: ['red', 'M12 3.2l2.7 5.6 6.1.8-4.5 4.2 1.1 6.1L12 17l-5.4 2.9 1.1-6.1-4.5-4.2 6.1-.8z'],
  asset: ['cyan', 'M12 3l8 4.4v9.2L12 21l-8-4.4V7.4zM4.2 7.5L12 11.8l7.8-4.3M12 11.8V21'],
  car: [
    'blue',
    'M5 11l1.5-4.5A2 2 0 0 1 8.4 5h7.2a2 2 0 0 1 1.9 1.5L19 11',
    'M5 11h14a2 2 0 0 1 2 2v4.5H3V13a2 2 0 0 1 2-2zM5.5 17.5v2M18.5 17.5v2',
    dots([7, 14.3], [17, 14.3]),
  ],
  privateCar: [
    'orange',
    'M4.8 17H3v-4.3l2.8-1.2L8.5 7h6l3.7 4.5 2.8 1V17h-1.8M9.2 17h5.6M5.8 11.5h12.4M11.7 7v4.5',
    circle(7, 17, 2.2),
    circle(17, 17, 2.2),
  ],
  subsidy: [
    'red',
    box(3, 6.5, 18, 13.5, 2.5),
    'M5.5 6.5l10-3.2a1 1 0 0 1 1.3.7l.7 2.5M21 11h-4a2.2 2.2 0 0 0 0 4.4h4',
  ],
  hall: ['purple', box(9, 3, 6, 11, 3), 'M5.5 11.5a6.5 6.5 0 0 0 13 0M12 18v3M8.5 21h7'],
  visitor: [
    'cyan',
    box(4.5, 6.5, 15, 14.5, 2.5),
    'M10 6.5V3h4v3.5M8 17.5a4 4 0 0 1 8 0',
    circle(12, 11.5, 2),
  ],
  offVisitor: ['green', personWith, marks.pin],

  // assessment and checks
  assessment: ['red', circle(12, 15, 6), circle(12, 15, 2), 'M8.5 10L6 3h12l-2.5 7M10.5 3l1.5 4 1.5-4'],
  evaluate: ['orange', bubble, star(12, 8)],
  inspection: ['green', clipboard, tick(8.7, 14)],
  tasks: ['blue', clipboard, 'M8.5 11.5h7M8.5 15.5h5'],
  audit: ['purple', pageWith, marks.search],
  bonus: [
    'pink',
    box(3.5, 8, 17, 4.5, 1),
    'M5.5 12.5V20a1 1 0 0 0 1 1h11a1 1 0 0 0 1-1v-7.5M12 8v13',
    'M12 8C8.5 8 7 6.8 7 5.2S10.7 2 12 8c1.3-6 5-4.4 5-2.8S15.5 8 12 8',
  ],
  dormitory: ['purple', 'M3 5v15M3 17h18M21 20v-6a2.5 2.5 0 0 0-2.5-2.5H11V17', circle(7, 12.5, 1.8)],
  material: [
    'orange',
    'M10.5 20H5.5A2.5 2.5 0 0 1 3 17.5v-11A2 2 0 0 1 5 4.5h4.5l2.5 3h6.5A2.5 2.5 0 0 1 21 10v1',
    marks.up,
  ],
  listen: ['cyan', 'M4 15v-2.5a8 8 0 0 1 16 0V15', box(3, 14, 4.5, 6.5, 1.8), box(16.5, 14, 4.5, 6.5, 1.8)],
  openLesson: ['green', box(3, 4, 18, 12.5, 2), 'M8 21l2-4.5M16 21l-2-4.5M7.5 8.5h6M7.5 12h9'],

  // students
  homework: [
    'pink',
    'M5 16.5l1-4L15.5 3a1.8 1.8 0 0 1 2.5 0l.5.5a1.8 1.8 0 0 1 0 2.5L9 15.5zM13.5 5l3 3',
    'M4.5 20.5h15',
  ],
  scores: ['red', page, 'M8.6 17.5l3.4-7 3.4 7M9.8 15.2h4.4'],
  scoreEntry: ['blue', pageWith, marks.pen],
  exam: ['purple', pageWith, 'M8.5 9.5h2M8.5 13.5h2', marks.clock],
  quiz: ['cyan', circle(12, 12, 9), 'M9.3 9.5a2.7 2.7 0 1 1 4.2 2.3c-1 .6-1.5 1.1-1.5 2.2', dots([12, 16.8])],
  ranking: [
    'orange',
    'M9 20.5V10h6v10.5M9 14.5H4a.8.8 0 0 0-.8.8v5.2h17.6v-7.7a.8.8 0 0 0-.8-.8h-5',
    circle(12, 5.2, 1.9),
  ],
  transcript: ['green', pageWith, 'M8.5 11.5h3', marks.star],
  record: [
    'blue',
    'M3 6.5a2 2 0 0 1 2-2h4.5l2.5 3h7a2 2 0 0 1 2 2v8a2.5 2.5 0 0 1-2.5 2.5h-13A2.5 2.5 0 0 1 3 17.5z',
    'M8 13.5h8',
  ],
  adjust: [
    'cyan',
    'M3.5 7.5h9M17.5 7.5h3M3.5 16.5h3M11.5 16.5h9',
    circle(15, 7.5, 2.5),
    circle(9, 16.5, 2.5),
  ],
  diary: ['pink', box(5.5, 3, 14, 18, 2.5), 'M3.5 7.5h4M3.5 12h4M3.5 16.5h4M11 8.5h5M11 12.5h5'],
  album: ['green', box(3, 4, 18, 16, 2.5), circle(8.5, 9.3, 1.7), 'M3.5 17.5l4.8-4.5 3.7 3.5 3.5-4 5.3 5'],
  dynamics: ['orange', bubble, heart(12, 15.3)],
  gateOut: ['orange', door, 'M9.5 12h11M16.5 8l4 4-4 4'],
  gateIn: ['green', 'M14 4h4a2 2 0 0 1 2 2v12a2 2 0 0 1-2 2h-4M3.5 12h11M10.5 8l4 4-4 4'],
  recipe: [
    'orange',
    'M3 11.5h18c0 3.7-2 6.8-5 8.5H8c-3-1.7-5-4.8-5-8.5zM9 8.3c-1.3-1.6 1.3-2.5 0-4.3',
    'M13.5 8.3c-1.3-1.6 1.3-2.5 0-4.3',
  ],
  insurance: ['blue', shield, tick(8.7, 11.9)],
  claim: ['red', pageWith, 'M8.5 11.5h3', marks.yuan],
  letter: [
    'green',
    'M10.5 19h-5A2.5 2.5 0 0 1 3 16.5v-9A2.5 2.5 0 0 1 5.5 5h13A2.5 2.5 0 0 1 21 7.5v3',
    'M3.6 7.5l8.4 5.5 8.4-5.5',
    marks.heart,
  ],
}

/** The tabs of the staff bar. Once selected, a tab's body is filled and what lies on it turns white. */
const tabs: Record<string, { body: string; beside?: string; inside?: string }> = {
  home: { body: house, inside: 'M9.5 20.5v-6h5v6' },
  students: { body: nearPerson + 'z', beside: farPerson },
  contacts: { body: phone },
  groups: { body: bubble, inside: dots([8, 11.8], [12, 11.8], [16, 11.8]) },
  me: { body: person + 'z' },
}

/**
 * Sets what the paths inherit: no fill, round ends, a stroke of 1.7. It names no stroke colour, so
 * content that sets none stays invisible. viewBox and size agree, which makes one unit one pixel
 * at natural size.
 */
const svg = (size: number, content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${size} ${size}" width="${size}" height="${size}" ` +
  `fill="none" stroke-width="1.7" stroke-linecap="round" stroke-linejoin="round">${content}</svg>`

/**
 * Ask this before menuIcon, which has no check of its own: for an unknown name its destructuring
 * throws a TypeError.
 */
export const hasMenuIcon = (name: string) => name in menuIcons

/**
 * Lays the white lines over a tile of 44 whose colour runs from the upper left to the lower right
 * corner. The grid of 24 is moved by 10 both ways, as (44 - 24) / 2 = 10 centres it. The gradient
 * is found by its id, which is the same in every result, so each picture has to be a document of
 * its own.
 */
export function menuIcon(name: string): string {
  // The first item is the hue and the rest are paths: exam gives purple and three strings.
  const [hue, ...lines] = menuIcons[name]!
  const [from, to] = hues[hue]
  return svg(
    44,
    '<linearGradient id="tile" x2="1" y2="1">' +
      `<stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient>` +
      '<rect width="44" height="44" rx="13" fill="url(#tile)"/>' +
      `<path transform="translate(10 10)" stroke="#fff" d="${lines.join('')}"/>`,
  )
}

/**
 * Unlike menuIcon it has no tile and reports an unknown name itself. A selected home gets a blue
 * body with a white door; otherwise the body is unfilled and all lines are dark.
 */
export function tabIcon(name: string, selected: boolean): string {
  const tab = tabs[name]
  if (!tab) throw new Error(`there is no tab icon "${name}"`)
  // Only the body is required. The defaults keep the word undefined out of the markup when a tab
  // has nothing beside or inside.
  const { body, beside = '', inside = '' } = tab
  // The blue equals the second colour of the blue hue above; change both together to keep tabs and
  // tiles alike.
  const colour = selected ? '#377dff' : '#1f2937'
  // SVG paints in document order, so the inside has to come after the body, or the fill would
  // cover it. What stands beside takes the colour of the group but stays unfilled.
  return svg(
    24,
    `<g stroke="${colour}"><path d="${body}" fill="${selected ? colour : 'none'}"/><path d="${beside}"/></g>` +
      `<path d="${inside}" stroke="${selected ? '#fff' : colour}"/>`,
  )
}
