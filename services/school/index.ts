import * as flows from './flows/index.ts'
import * as rooms from './rooms.ts'

type Rooms = { readonly [Name in keyof typeof rooms]: ReturnType<(typeof rooms)[Name]> }

/**
 * The school in memory. Each room keeps one kind of record with the small functions that go with it. It gets the
 * school and reaches the other rooms there; two that need each other do so inside their functions.
 */
export interface School extends Rooms {
  /** `school_id` of everybody in it. */
  readonly id: number
  readonly name: string
}

export function makeSchool() {
  const school = { id: 86, name: '羽桥实验学校' } as School
  for (const [name, make] of Object.entries(rooms)) {
    let room: unknown
    // A room is made when it is first needed, so their order does not matter.
    Object.defineProperty(school, name, { get: () => (room ??= make(school)), enumerable: true })
  }
  for (const open of Object.values(flows)) open(school)
  return school
}
