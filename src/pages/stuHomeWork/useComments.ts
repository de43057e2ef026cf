import { reactive, watch } from 'vue'
import { $api } from '@/common/request'
import type { HomeworkComment, Submission } from '@/common/request/endpoints/homeWorkApi'
import { useUserStore } from '@/common/store/modules/user'
import { ask, toast, withMask } from '@/platform/dialogs'
import { storage } from '@/platform/storage'

/** A family's comments on submissions: written in a sheet, and taken back. `changed` brings the list anew. */
export function useComments(homework_id: string | undefined, changed: () => unknown) {
  const { school_ins_id: school_id, name, student_id } = useUserStore().userInfo
  let submission: Submission | undefined

  async function send() {
    const content = sheet.text.trim()
    if (!content) return toast('请输入评论内容')
    const type = storage.get('typeVals')
    const homework_data_id = submission?.id
    const answer = await withMask('提交中 请稍等...', () =>
      $api('homeWorkApi.commentSave', {
        school_id,
        homework_id,
        homework_data_id,
        content,
        type,
        name,
        student_id,
      }),
    )
    if (answer?.code !== 200) return answer && toast(answer.message)
    sheet.shown = false
    toast('评论成功', { icon: 'success' })
    changed()
  }
  async function remove({ id }: HomeworkComment) {
    if (!(await ask('提示', '确认删除该评论吗？'))) return
    const answer = await withMask('提交中 请稍等...', () => $api('homeWorkApi.commentDel', { ids: [id] }))
    if (answer?.code !== 200) return answer && toast(answer.message)
    toast('删除成功', { icon: 'success' })
    changed()
  }
  const sheet = reactive({
    shown: false,
    text: '',
    open(about: Submission) {
      submission = about
      sheet.shown = true
    },
    send,
    remove,
  })
  watch(
    () => sheet.shown,
    (shows) => shows || (sheet.text = ''),
  )
  return sheet
}
export type Comments = ReturnType<typeof useComments>
