/*
 * Turns departments and staff into the nodes of a directory tree, gives the details of one person
 * and applies changes to several at once. Nothing is stored here: each answer is computed from the
 * shared staff, class and department records, so a change made through it shows in the next
 * answer.
 */
import type { DirectoryNode, StaffInfo } from '../../src/common/request/endpoints/archivesApi.ts'
import { list, type Params, Refusal } from '../http.ts'
import type { Department } from './departments.ts'
import type { School } from './index.ts'
import type { Staff } from './staff.ts'

const stateNames = { 1: '在职', 2: '离职中', 3: '试用期' }

/** The staff by department, as the phone book and the list of members show them. */
export function makeDirectory({ classes, departments, staff }: School) {
  const classesOf = (person: Staff) => classes.all.filter(({ teacher }) => teacher === person)
  const postsOf = (person: Staff) => [person.post.name, ...(classesOf(person).length ? ['班主任'] : [])]

  const leaf = (person: Staff): DirectoryNode => ({
    id: person.id,
    name: person.name,
    type: 'use',
    phone: person.phone,
    post_name: postsOf(person),
    children: [],
  })
  function branch(department: Department): DirectoryNode {
    const { id, name } = department
    const below = departments.branch(department)
    // The branch includes the department itself, so this counts people at every depth, and a
    // parent's sum contains those of its children.
    const dept_sum = staff.all.filter((person) => below.includes(person.department)).length
    // `level` and `branch` call each other, one step down each time, until a department has no
    // children.
    return { id, name, type: 'dept', dept_sum, children: level(department) }
  }
  /** What lies right below a department, with everything below that. */
  const level = (department: Department): DirectoryNode[] => [
    ...department.children.map(branch),
    ...staff.inDepartment(department).map(leaf),
  ]

  function find(id: unknown) {
    const person = staff.byId(id)
    if (!person) throw new Refusal('未找到该教职工')
    return person
  }

  return {
    /** 0 and no department at all are the top. */
    level: (id: unknown) => level(departments.find(id) ?? departments.root),
    head: () => ({ name: departments.root.name, count: staff.all.length }),

    info(id: unknown): StaffInfo {
      const person = find(id)
      return {
        id: person.id,
        name: person.name,
        sex: person.sex === 1 ? '男' : '女',
        phone: person.phone,
        avatar: person.avatar,
        post_name: postsOf(person).join('、'),
        code: person.code,
        class_name: classesOf(person)
          .map(({ name }) => name)
          .join('、'),
        subject_name: person.subject,
        state: person.state,
        state_name: stateNames[person.state],
        department_id: person.department.id,
        department_name: person.department.name,
      }
    },

    /** What is not sent stays as it is. */
    change({ ids, state, department_id, ...resignation }: Params) {
      // `map(find)` resolves the whole list before the loop starts, so one unknown id refuses the
      // request before anybody is changed.
      for (const person of list(ids).map(find)) {
        // Moving takes a post as well; passing the present one changes the department alone.
        if (department_id) staff.move(person, department_id, person.post.id)
        if (state) person.state = Number(state) as Staff['state']
        // Whatever is not taken out by name in the signature lands in the resignation, so a new
        // parameter with another purpose must be named there.
        Object.assign(person.resignation, resignation)
      }
    },
  }
}
