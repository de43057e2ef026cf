/*
 * Tests the two ways to put a question: a ShowModal placed in a component, which answers through
 * callbacks, and ask, which answers through a promise.
 */
import { expect, test } from 'vitest'
import { createApp, h, type App } from 'vue'
import ShowModal from '@/components/show-modal/show-modal.vue'
import { ask } from '@/platform/dialogs'
import { sees, seesNot, tap, waitFor } from '../support/app'

type Modal = { init(title?: string, content?: string, confirmText?: string, cancelButton?: boolean): void }

/**
 * Mounting is synchronous and fills the ref, so modal is set by the time it is returned.
 */
function place(on: { onSuccess?: () => void; onFail?: () => void }): [Modal, App] {
  let modal!: Modal
  const app = createApp({
    render: () => h(ShowModal, { ref: (placed) => void (modal = placed as never), ...on }),
  })
  app.mount(document.body.appendChild(document.createElement('div')))
  return [modal, app]
}

test('a placed question keeps its title, answers once and may be followed by the next', async () => {
  const answers: string[] = []
  const [first, app] = place({
    onSuccess() {
      answers.push('yes')
      // The next question opens from inside the answer to the first, so finishing the first must
      // not close it. The empty title keeps 退出提示, and the length check stops a third round.
      if (answers.length === 1) first.init('', '第二问', '知道了', false)
    },
    onFail: () => answers.push('no'),
  })
  const [other, otherApp] = place({ onSuccess: () => answers.push('other') })

  first.init('退出提示')
  await sees('退出提示')
  await sees('取消')
  await tap('确定')
  await sees('第二问')
  await sees('退出提示')
  await seesNot('取消')
  await tap('知道了')
  await seesNot('第二问')

  // Leaving out the last argument brings the cancel button back, although the question before had
  // none.
  first.init(undefined, '第三问')
  await tap('取消')
  other.init()
  await sees('提示')
  await tap('确定')
  await waitFor(() => expect(answers).toEqual(['yes', 'yes', 'no', 'other']))
  app.unmount()
  otherApp.unmount()
})

test('a question that another one replaces counts as cancelled', async () => {
  const first = ask('提示', '您确定提交吗?')
  const second = ask('发现新版本')
  // The replaced promise must settle with false, or its caller would wait forever.
  expect(await first).toBe(false)
  await tap('确定')
  expect(await second).toBe(true)
})
