/*
 * Builds the tree of departments from a nested plan and answers lookups in it. The tree and the
 * flat list hold the same objects, so a change to one shows in both.
 */
import { same } from '../http.ts'

export interface Department {
  id: number
  name: string
  parent_id: number
  children: Department[]
}

type Plan = [name: string, children?: Plan[]]

const plan: Plan = [
  '羽桥实验学校',
  [
    ['校长办公室'],
    ['教务处', [['语文组'], ['数学组'], ['英语组'], ['科学组'], ['艺体组']]],
    ['德育处', [['小学年级部', [['低年级组'], ['高年级组']]], ['初中年级部']]],
    ['总务处', [['食堂'], ['保卫科'], ['校车队']]],
    ['人事处'],
  ],
]

export function makeDepartments() {
  const all: Department[] = []
  const build = ([name, children = []]: Plan, parent_id: number): Department => {
    // Ids follow the order of creation, a parent before its children: the root is 11, its first
    // child 12. That is why the push comes before the children are built.
    const department: Department = { id: 11 + all.length, name, parent_id, children: [] }
    all.push(department)
    department.children = children.map((child) => build(child, department.id))
    return department
  }
  const root = build(plan, 0)

  const find = (id: unknown) => all.find((department) => same(department.id, id))
  const branch = (top: Department): Department[] => [top, ...top.children.flatMap(branch)]

  return {
    root,
    all,
    find,
    /** A department with everything below it. */
    branch,
    named: (name: string) => all.find((department) => department.name === name) ?? root,
    // The root's parent is 0, an id no department has, so the walk upwards ends with undefined.
    parentOf: (department: Department) => find(department.parent_id),
  }
}
