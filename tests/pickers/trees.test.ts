/*
 * Drives the department and people pickers as a user would, on a page of the running app, and
 * checks what they hand back. `place` mounts a component and records its events in `told`. For the
 * people pickers, `hostOf` joins one of them to `usePeopleTree`, which loads the levels and is
 * told of tabs, cancelling and submitting. `begin` opens such a host and replaces the shared
 * `told` and `picker`. Answers of the school are refused or held back before the step that asks
 * for them, so that a test decides what arrives when.
 */
import { type Component, defineComponent, h, reactive, ref } from 'vue'
import { beforeEach, expect, test } from 'vitest'
import type { PeopleTreeNode } from '@/common/request/endpoints/leaveAndGout'
import type { Id } from '@/common/types'
import { usePeopleTree } from '@/common/use/usePeopleTree'
import DepartmentRow from '@/components/department-row/department-row.vue'
import PeoplePicker from '@/components/people-picker/people-picker.vue'
import TreeSelect from '@/components/tree-select/tree-select.vue'
import AnyPeople from '@/components/tree-select-people/tree-select-people.vue'
import FewPeople from '@/components/tree-select-people-radio/tree-select-people-radio.vue'
import CopiedPeople from '@/components/tree-select-people-two/tree-select-people-two.vue'
import { openPage, pressBack } from '@/platform/pages'
import { options } from '../../services/school/forms.ts'
import { arrive, school, screen, sees, seesNot, settled, tap, type, waitFor } from '../support/app'
import { field, openForms } from '../forms/openForm'
import { place } from './place'

/**
 * `within` is declared further down, which works because these functions run no earlier than the
 * tests.
 */
const tabs = () => within('nav button')
const ticked = () => within('[role=checkbox][aria-checked=true]')
/**
 * Prefers the `aria-label` to the text, as a mark may carry its name there alone.
 */
const within = (selector: string) =>
  [...document.querySelectorAll(selector)].map(
    (one) => one.getAttribute('aria-label') ?? one.textContent?.trim(),
  )
/**
 * Looks among the tabs alone, with the exact text, because a name can stand elsewhere on the
 * screen too.
 */
const go = (tab: string) =>
  tap([...document.querySelectorAll('nav button')].find((one) => one.textContent?.trim() === tab)!)

/** The mark chooses; the rest of a row leads one level down. */
const tick = async (name: string) => tap(await screen.findByLabelText(name))

const offices = {
  id: 2,
  name: '教务处',
  children: [
    { id: 3, name: '语文组' },
    { id: 4, name: '数学组' },
  ],
}
const tree = [{ id: 1, name: '学校', children: [offices, { id: 5, name: '总务处' }] }]

test('a department is confirmed or the one from before stays', async () => {
  const { told, picker } = await place<InstanceType<typeof TreeSelect>>(TreeSelect, ['submit'])
  picker.open(tree)
  await tap('确认')
  // `pop` also empties the list, so the check after "取消" proves that cancelling submitted nothing.
  expect(told.pop()).toEqual(['submit', {}])

  // The host sets the department from before directly. Cancelling must leave it in place, so the
  // next opening says 学校 again and not 数学组.
  picker.currentData = tree[0]
  picker.open(tree)
  await sees('已选择: 学校')
  await tap('进入学校')
  await tap('进入教务处')
  await tick('数学组')
  await sees('已选择: 数学组')
  await tap('取消')
  expect(told).toEqual([])

  picker.open(tree)
  await sees('已选择: 学校')
  // A new opening starts at the top, however deep the last one went.
  expect(tabs()).toEqual(['全部'])
  await tap('进入学校')
  await tap('进入教务处')
  await go('学校')
  await tick('总务处')
  await tap('确认')
  expect(told).toEqual([['submit', { id: 5, name: '总务处' }]])
})

test('a field of a form opens at once and fills when the departments of its parent come', async () => {
  const { form, values } = await openForms([[]], { dept: 9, dept_name: '旧部门' })
  const campuses = options('东校区', '西校区')
  form.init(
    [
      field('campus', '校区', 'radio', { select_data: campuses, cascader_item: ['dept'] }),
      field('dept', '部门', 'tree-select', { path_url: '/work/departments?campus={{campus}}' }),
    ],
    values,
  )
  await sees('旧部门')
  // The answer and the hold are both prepared before 西校区 is tapped, because that tap makes the
  // form ask for the departments of the campus.
  school.next('/work/departments', { data: tree })
  const slow = school.hold('/work/departments')
  await tap('西校区')
  // Once the request has arrived, the field is sure to be opened while its departments are still
  // on the way.
  await slow.arrived
  await tap('部门')
  await sees('加载中')
  // The old department belonged to the former campus, so its name has to go before the new tree is
  // there.
  await seesNot(/旧部门/)
  slow.release()
  await tap('进入学校')
  await tick('总务处')
  await tap('确认')
  await waitFor(() => expect(values).toMatchObject({ dept: 5, dept_name: '总务处' }))
})

/** A page with people of its own, as the hosts of the pickers are. */
const hostOf = (Picker: Component, held: PeopleTreeNode[] = []) =>
  defineComponent({
    emits: ['submit'],
    setup(_, { emit, expose }) {
      const picker = ref()
      // The pickers differ in what `open` takes: `CopiedPeople` gets the level and the chosen
      // people, the others have a text in between. `AnyPeople` wants the held people as ids,
      // `FewPeople` as whole nodes, and both get `held` whatever `chosen` says.
      const levels = usePeopleTree((level, chosen = held) =>
        Picker === CopiedPeople
          ? picker.value.open(level, chosen)
          : picker.value.open(level, '', Picker === AnyPeople ? held.map(({ id }): Id => id) : held),
      )
      const { events } = levels
      expose({ open: levels.open })
      return () =>
        h(Picker, {
          ref: picker,
          isShowAllChecked: true,
          onNextPeople: events.nextPeople,
          onTabChanges: events.tabChanges,
          onCancel: events.cancel,
          // The tree hears of the submit before the page does. Passing on nothing but names keeps
          // the expected lists in the tests short.
          onSubmit: (people: PeopleTreeNode[]) => {
            events.submit()
            emit(
              'submit',
              people.map(({ name }) => name),
            )
          },
        })
    },
  })

const levels = '/work/work/index'
let told: unknown[][]
let picker: { open(): Promise<void> }
/**
 * Mounts a new host, so a test that wants another picker calls this again and drops the one from
 * `beforeEach`.
 */
const begin = async (...host: Parameters<typeof hostOf>) => {
  ;({ told, picker } = await place<typeof picker>(hostOf(...host), ['submit']))
  await picker.open()
}
/**
 * Goes down one name after the other, since the next row isn't there until the level above has
 * been entered.
 */
const enter = async (...names: string[]) => {
  for (const name of names) await tap(name)
}
let chinese: PeopleTreeNode[]
// Each test starts with an open `AnyPeople` at the top level. The people of 语文组 are looked up by
// the name of their department, so no test depends on their ids.
beforeEach(async () => {
  await begin(AnyPeople)
  const { staff, departments } = school.school
  chinese = staff.treeLevel(departments.all.find(({ name }) => name === '语文组')!.id) as PeopleTreeNode[]
})

// The order is that of the ticks: 沈见山 comes first although 语文组 stands before 数学组 in the tree.
test('people ticked on several levels are handed back in the order chosen, and stay for the next opening', async () => {
  await enter('羽桥实验学校', '教务处', '数学组')
  await tick('沈见山')
  await go('教务处')
  await enter('语文组')
  await tick('林之远')
  await sees('已选择: 沈见山,林之远')
  await tap('确认')
  expect(told).toEqual([['submit', ['沈见山', '林之远']]])
  await picker.open()
  await sees('已选择: 沈见山,林之远')
  expect(tabs()).toEqual(['全部'])
})

test('whoever the page holds is ticked, and once unticked stays so when the level comes back', async () => {
  await begin(AnyPeople, chinese.slice(0, 2))
  await enter('羽桥实验学校', '教务处', '语文组')
  await waitFor(() => expect(ticked()).toEqual(chinese.slice(0, 2).map(({ name }) => name)))
  // A second tap on a mark takes the tick away. Coming back to the level must not tick this person
  // again just because the page still holds them.
  await tick(chinese[0]!.name)
  await go('教务处')
  await enter('语文组')
  await waitFor(() => expect(ticked()).toEqual([chinese[1]!.name]))
})

test('the way down names the level on screen, also when a further one is refused', async () => {
  await enter('羽桥实验学校')
  await sees('教务处')
  school.next(levels, { refuse: '系统繁忙' })
  await enter('教务处')
  await sees('系统繁忙')
  // A tab is added when its level has come, not when it is asked for, so the refused 教务处 is
  // missing here.
  expect(tabs()).toEqual(['全部', '羽桥实验学校'])
  await enter('教务处')
  await sees('语文组')
  expect(tabs()).toEqual(['全部', '羽桥实验学校', '教务处'])
})

test('a level that arrives late neither replaces a newer one nor opens a closed picker', async () => {
  await enter('羽桥实验学校')
  await sees('教务处')
  const late = school.hold(levels)
  await enter('教务处')
  await late.arrived
  // The tab sends a newer request, which is answered while the one for 教务处 is still held.
  await go('全部')
  await seesNot('教务处')
  late.release()
  const later = school.hold(levels)
  // Going down from the top again relies on the late answer for 教务处 having been dropped.
  await enter('羽桥实验学校')
  await later.arrived
  await tap('取消')
  later.release()
  // Gives the released answer time to do harm; without this the check below could pass too early.
  await settled()
  await seesNot('确认')
})

test('a tree that comes after its page was left stays closed when the user returns', async () => {
  await tap('取消')
  const late = school.hold(levels)
  // Not awaited, because the opening can't finish while its answer is held, and the release comes
  // further down.
  void picker.open()
  await late.arrived
  await openPage('/pages/leave/list')
  await arrive('/pages/leave/list')
  await pressBack()
  await arrive('/pages/leave/apply')
  late.release()
  await settled()
  await seesNot('确认')
})

test('whoever was chosen stays so in a new opening, wherever they stand, until another level shows', async () => {
  await begin(FewPeople, chinese.slice(0, 1))
  await sees('已选择:')
  await tap('确认')
  // The person is handed back although the top level, which is on screen, doesn't show them.
  expect(told.pop()).toEqual(['submit', [chinese[0]!.name]])
  await picker.open()
  await enter('羽桥实验学校')
  await seesNot('已选择:')
})

test('of a few people no more than allowed can be ticked, on the level and by name', async () => {
  await begin(FewPeople)
  await enter('羽桥实验学校', '教务处', '语文组')
  await tick('林之远')
  const other = (await screen.findByLabelText('叶轻舟')) as HTMLButtonElement
  // One person is the limit here, so a single tick locks the others until it is removed.
  expect(other.disabled).toBe(true)
  await tap('移除林之远')
  expect(other.disabled).toBe(false)

  await type('请输入姓名', '无此人')
  await sees('没有找到相关结果')
  school.next('/api/teacherInfo/getTeacherNewList', 'drop')
  await type('请输入姓名', '沈')
  await sees('加载失败，点击重试')
  school.next('/api/teacherInfo/getTeacherNewList', { refuse: '系统繁忙' })
  await type('请输入姓名', '沈见山')
  await sees('系统繁忙')
  // A failed search mustn't look like one that found nobody.
  await seesNot('没有找到相关结果')
  const found = (id: number, name: string) => ({
    items: [{ id, name, system_user: { id } }],
    pageInfo: { total: 2 },
  })
  // The total is 2 but a page holds one person, so 沈见山 is found only if the second page is fetched
  // as well.
  for (const page of [found(8, '沈见'), found(9, '沈见山')])
    school.next('/api/teacherInfo/getTeacherNewList', { data: page })
  await tap('加载失败，点击重试')
  await tick('沈见山')
  // Emptying the search brings the level back, and whoever was ticked by name has to stay chosen.
  await type('请输入姓名', '')
  await sees('沈见山')
  await tap('确认')
  expect(told).toEqual([['submit', ['沈见山']]])
})

test('all people of several levels, and ticks made while a level loads', async () => {
  await begin(CopiedPeople)
  await enter('羽桥实验学校')
  await sees('教务处')
  expect(screen.queryByText('全选')).toBeNull()
  await enter('教务处', '语文组')
  await sees(chinese[0]!.name)
  await tap('全选')
  await sees(`已选择(${chinese.length})：`)
  await tap(`移除${chinese[0]!.name}`)
  const slow = school.hold(levels)
  await go('教务处')
  await slow.arrived
  // The old level is still on screen while 教务处 loads, and a tick made on it now must not get lost
  // when the new one arrives.
  await tick(chinese[0]!.name)
  slow.release()
  await enter('数学组')
  await tick('沈见山')
  await tap('确认')
  const [first, ...others] = chinese.map(({ name }) => name)
  // Whoever is removed and ticked again moves to the end: a, b, c becomes b, c, then b, c, a, and
  // 沈见山 follows.
  expect(told).toEqual([['submit', [...others, first, '沈见山']]])
})

/** A form with a row for colleagues. */
async function openRow(form: { ids?: Id | Id[] | null; names: string }, props: object = {}) {
  // The row reads its ids and names from this object and writes them back to it, so a test can
  // watch the form and also change it from outside.
  const values = reactive(form)
  const row = () =>
    h(PeoplePicker, {
      label: '同行人员',
      modelValue: values.ids,
      'onUpdate:modelValue': (ids?: Id | Id[] | null) => (values.ids = ids),
      name: values.names,
      'onUpdate:name': (names: string) => (values.names = names),
      ...props,
    })
  await place({ render: row })
  return values
}

test('a form row opens its picker at once, which says on every level that it loads or failed', async () => {
  await openRow({ names: '' })
  const top = school.hold(levels)
  await tap('同行人员')
  await top.arrived
  await sees('加载中')
  // Set while the request is held, the refusal becomes its answer on release.
  school.next(levels, { refuse: '系统繁忙' })
  top.release()
  await sees('系统繁忙')
  await tap('加载失败，点击重试')
  const further = school.hold(levels)
  await enter('羽桥实验学校')
  await further.arrived
  await sees('加载中')
  further.release()
  await sees('教务处')
  await seesNot('加载中')
})

test('departments that come late fill a picker that is open, and new ones leave its user where they are', async () => {
  const answer = reactive({ data: undefined as object[] | undefined, loading: true, load: () => {} })
  await place(DepartmentRow, [], { tree: answer })
  await tap('部门')
  await sees('加载中')
  // The picker isn't opened again: it has to notice by itself that the tree has come.
  Object.assign(answer, { data: tree, loading: false })
  await tap('进入学校')
  // A new tree replaces the old one while the user stands inside 学校. The level gains 德育处 and the
  // tabs stay as they were.
  answer.data = [{ ...tree[0], children: [...tree[0]!.children, { id: 6, name: '德育处' }] }]
  await sees('德育处')
  expect(tabs()).toEqual(['全部', '学校'])
})

test('a form row takes ids and names of colleagues, and its picker follows the form', async () => {
  const form = await openRow({ ids: [77, 78], names: '夏未名,秦朗' }, { multiple: true })
  await tap('夏未名,秦朗')
  await enter('羽桥实验学校', '教务处', '语文组')
  await tick(chinese[0]!.name)
  await go('教务处')
  await enter('数学组')
  await tick('沈见山')
  await tap('确认')
  // The form stores user ids, so the one from the staff list is taken from `user_id`.
  const [first, second] = [chinese[0]!, school.school.staff.all.find(({ name }) => name === '沈见山')!]
  const chosen = { ids: [77, 78, first.id, second.user_id], names: `夏未名,秦朗,${first.name},沈见山` }
  expect(form).toEqual(chosen)

  // Whoever is unticked before a "取消" is still in the row, and so in the next opening.
  await tap(chosen.names)
  await enter('羽桥实验学校', '教务处', '数学组')
  await tick('沈见山')
  await tap('取消')
  await tap(chosen.names)
  await sees(`已选择: ${chosen.names}`)
  await tap('确认')
  expect(form).toEqual(chosen)

  // The form is emptied from outside, and the next opening must not bring back people from the
  // last one.
  Object.assign(form, { ids: [], names: '' })
  await tap('请选择同行人员')
  await sees('羽桥实验学校')
  await seesNot(/^已选择/)
  await tap('确认')
  expect(form).toEqual({ ids: [], names: '' })
})

test('a form row for one person begins where the screen says, and another person takes the place', async () => {
  const asked: Id[] = []
  const form = await openRow(
    { names: '' },
    {
      top: 7,
      // `branch` is declared below, which is fine because this runs at the first tap and not
      // before.
      levels: async (deptId: Id) => {
        asked.push(deptId)
        return { code: 200, success: true, message: '', data: deptId === 7 ? [branch, ...chinese] : [] }
      },
    },
  )
  const branch = { id: 8, name: '备课组', type: 'dept' }
  await tap('同行人员')
  await tick(chinese[0]!.name)
  await enter('备课组')
  await go('全部')
  await tick(chinese[1]!.name)
  await tap('确认')
  // 7 for the opening, 8 for 备课组, and 7 again for the way back to "全部".
  expect(asked).toEqual([7, 8, 7])
  // Without `multiple` the second tick replaces the first, and `ids` is a single id instead of a
  // list.
  expect(form).toEqual({ ids: chinese[1]!.id, names: chinese[1]!.name })
})
