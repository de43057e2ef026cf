/*
 * Runs the comment sheet below a submission. `open` remembers the submission and shows the sheet,
 * `send` stores the text for it, and closing the sheet empties the text. After a comment is stored
 * or removed, `changed` is called so that the list can be read again.
 */
import { reactive, watch } from 'vue'
import { $api } from '@/common/request'
import type { HomeworkComment, Submission } from '@/common/request/endpoints/homeWorkApi'
import { useUserStore } from '@/common/store/modules/user'
import { removeComment } from '@/pages/homeWork/comments'
import { toast, withMask } from '@/platform/dialogs'
import { choose } from '@/platform/dialogs/choose'
import { copy } from '@/platform/shareLink'
import { storage } from '@/platform/storage'

/** A family's comments on submissions: written in a sheet, and taken back. `changed` brings the list anew. */
export function useComments(homework_id: string | undefined, changed: () => unknown) {
  // Read once when the sheet is set up; a later change of user does not reach these values.
  const { school_ins_id: school_id, name, student_id } = useUserStore().userInfo
  // Set by `open` and read by `send`, so the sheet has to be opened through `open` for a comment
  // to find its submission.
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
    // Without an answer nothing is said here; a refusal shows its message. Either way the sheet
    // stays open and the text is kept for another try.
    if (answer?.code !== 200) return answer && toast(answer.message)
    sheet.shown = false
    toast('评论成功', { icon: 'success' })
    changed()
  }
  async function remove(comment: HomeworkComment) {
    if (await removeComment(comment)) changed()
  }
  // Any outcome other than the two ways, such as no choice, does nothing.
  async function chooseFor(comment: HomeworkComment, removal: string) {
    const way = await choose({ remove: removal, copy: '复制该评论' })
    if (way === 'remove') await remove(comment)
    if (way === 'copy') toast((await copy(comment.content)) ? '复制成功' : '复制失败')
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
    /** what can be done with one's own comment */
    choose: chooseFor,
  })
  // Watching `shown` covers every way of closing, so no draft carries over to the next submission.
  watch(
    () => sheet.shown,
    (shows) => shows || (sheet.text = ''),
  )
  return sheet
}
export type Comments = ReturnType<typeof useComments>
