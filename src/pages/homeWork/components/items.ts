import { formBelow } from '@/common/formBelow'
import { merged } from '@/common/merged'
import type { HomeworkItem } from '@/common/request/endpoints/homeWorkApi'
import { isFiled, withId } from '@/common/utils/same'
import { toast } from '@/platform/dialogs'

/** The items of a homework, and its text, which is an explanation with a line for each item below it. */
export interface ItemizedWork {
  content: string
  items: HomeworkItem[]
}

/** An item asks for one format, or for any. */
export const itemFormats = [
  { id: '1', name: '图片' },
  { id: '2', name: '视频' },
  { id: '4', name: '文档' },
  { id: '', name: '不限方式' },
]
/** A new item has to be given one; a stored one without any takes whatever comes. */
export const hasFormat = ({ id, submit_data }: HomeworkItem) => isFiled(id) || submit_data != null
export const formatOf = (item: HomeworkItem) =>
  hasFormat(item) ? withId(itemFormats, item.submit_data) : undefined

const linesOf = (items: HomeworkItem[]) => items.map(({ name }, i) => `\n${i + 1}.${name}`).join('')
export const contentOf = (explanation: string, items: HomeworkItem[]) => explanation + linesOf(items)
/** What stands above the lines of the items; a text without them is an explanation as a whole. */
export function explanationOf({ content, items }: ItemizedWork) {
  const lines = linesOf(items)
  // A service may have cut off the line feed with which a text without an explanation begins.
  if (content === lines.trimStart()) return ''
  return content.endsWith(lines) ? content.slice(0, content.length - lines.length) : content
}

/** What two teachers have changed, the explanation and each item by itself. */
export function mergedItems(before: ItemizedWork, newest: ItemizedWork, here: ItemizedWork): ItemizedWork {
  const items = merged(before.items, newest.items, here.items)
  if (newest.content === before.content) return { content: here.content, items }
  if (here.content === before.content) return { content: newest.content, items }
  const explanation = merged(explanationOf(before), explanationOf(newest), explanationOf(here))
  return { content: contentOf(explanation, items), items }
}

/** Children may have handed in what a stored homework asks for: only its texts can still change. */
export const areFixed = (items: HomeworkItem[]) => items.some(({ id }) => isFiled(id))

const form = formBelow(mergedItems)
export const itemsForm = {
  ...form,
  wait(then: (edited: ItemizedWork) => void, lend: () => ItemizedWork) {
    form.wait((edited) => {
      // Made anew before the form, their page knew nothing of them.
      if (areFixed(lend().items) && !areFixed(edited.items)) return toast('该作业已发布，不可删除分项作业')
      then(edited)
    }, lend)
  },
}
