import { $api } from '@/common/request'
import type { HomeworkComment } from '@/common/request/endpoints/homeWorkApi'
import { ask, toast, withMask } from '@/platform/dialogs'

/** Deletes a comment once that has been confirmed; true when it is gone. */
export async function removeComment({ id }: HomeworkComment) {
  if (!(await ask('提示', '确认删除该评论吗？'))) return false
  const answer = await withMask('提交中 请稍等...', () => $api('homeWorkApi.commentDel', { ids: [id] }))
  const isGone = answer?.code === 200
  if (isGone) toast('删除成功', { icon: 'success' })
  else if (answer) toast(answer.message)
  return isGone
}
