import { useUserStore } from '@/common/store/modules/user'
import { isGiven } from '@/common/utils/same'
import { joined } from '@/common/utils/text'
import { usePage } from '@/platform/pages'

/** What a list of classmates or teachers asks for: the class of the child, which also names the page. */
export function useOwnClass(list: string) {
  const user = useUserStore()
  const { setTitle } = usePage()
  return async () => {
    // Right after a change of identity the child's record may still be on its way.
    if (!isGiven(user.userInfo.class_id)) await user.refresh()
    const { school_ins_id, class_id, level_division_name, class_name } = user.userInfo
    setTitle(joined(level_division_name, class_name) + list)
    return { school_id: school_ins_id, class_id }
  }
}
