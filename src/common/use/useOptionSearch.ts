import { shallowReactive } from 'vue'
import type { ApiKey } from '@/common/request'
import type { Option } from '@/common/types'
import { toast } from '@/platform/dialogs'
import { useAnswer } from './useAnswer'

/**
 * The options of a picker whose search box asks a service. Where a search is refused the picker keeps its entries and
 * says why, as it lies over the page.
 *
 *     const posts = useOptionSearch('teacherApi.postList', (name) => ({ school_ins_id, name }))
 *     onShow(() => posts.find())
 *     <picker-row … :options="posts.options" search @search="posts.find" />
 */
export function useOptionSearch(ask: ApiKey, question: (name?: string) => object) {
  let wanted = ''
  const found = useAnswer(ask, () => question(wanted || undefined), { holdsForm: false })
  const search = shallowReactive({
    options: [] as Option[],
    /** without a text it asks again for the last one */
    async find(text = wanted) {
      wanted = text
      if (await found.load()) search.options = (found.data as Option[] | null) ?? []
      else if (text && found.failed) toast(found.message)
    },
  })
  found.retry = () => search.find()
  return search
}
