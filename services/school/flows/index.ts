// One line for each file of flows, in any order.
export { default as exams } from './exams.ts'
export { default as goOut } from './goOut.ts'
export { default as leave } from './leave.ts'
export { default as overtime } from './overtime.ts'
export { default as posts } from './posts.ts'
export { default as reissue } from './reissue.ts'
export { default as resignation } from './resignation.ts'
export { default as staffRecords } from './staffRecords.ts'
