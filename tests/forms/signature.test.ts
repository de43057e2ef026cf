/*
 * Follows a signature from the pad, or from last time, to the filed application and to what is
 * kept for the next one. A small screen joins useSignature, useRequired and startApplication:
 * check runs first, then the upload, then the filing, and remember comes last. The tests read the
 * outcome from two kinds of request, the start of the application and the update of the user.
 */
import { createApp, defineComponent, h, reactive } from 'vue'
import { expect, it } from 'vitest'
import { startApplication } from '@/common/use/startApplication'
import { useRequired } from '@/common/use/useRequired'
import { useSignature } from '@/common/use/useSignature'
import SignatureRow from '@/components/signature-row/signature-row.vue'
import { relaunch } from '@/platform/pages'
import { openApp, school, sees, seesNot, tap, waitFor } from '../support/app'
import { teacher } from '../support/people'
import { sign as draw } from '../support/signature'

const started = '/work/teacherExam/start'
const read = '/system/user/read_sign'
const box = '下次同意时继续使用此签名'
const stored = expect.stringMatching(/^upload\/\S+\.png$/)

/** A form with a signature, as a screen writes it. */
async function openForm({
  saved,
  strict = false,
}: {
  /**
   * An object is the saved signature, while the two words stand for a request that is refused or
   * never answered.
   */
  saved?: object | 'refused' | 'late'
  strict?: boolean
}) {
  await openApp('/pages/leave/apply', { as: teacher })
  school.next(started, { data: { in_id: 1 } })
  // Nothing releases this answer, so the form has to work without it.
  if (saved === 'late') school.hold(read)
  else if (saved) school.next(read, saved === 'refused' ? { refuse: '请稍后再试' } : { data: saved })
  const Screen = defineComponent(() => {
    const { sign, again, isGiven, upload, remember } = useSignature({ saved: !!saved })
    const form = reactive({ explain: '旧电脑', sign })
    // By default any signature in the form will do, even an old one. The strict rule asks isGiven,
    // which is false for a signature left over with sign_type 2 until its box is ticked.
    const { errors, check } = useRequired(form, {
      sign: strict ? () => !isGiven.value && '请签名' : '请签名',
    })
    const submit = () =>
      check() &&
      startApplication({
        flow_type: 29,
        // Without a stored path this gives undefined, and startApplication then files nothing.
        async form() {
          const path = await upload()
          if (path) return { ...form, sign: path }
        },
        then: remember,
      })
    // The box for the next time needs again, which is passed on only when a saved signature was
    // asked for.
    return () => [
      h(SignatureRow, {
        modelValue: form.sign,
        'onUpdate:modelValue': (picture?: string) => (form.sign = picture!),
        errorMessage: errors.value.sign,
        ...(saved && { again: again.value, 'onUpdate:again': (yes?: boolean) => (again.value = yes!) }),
      }),
      h('button', { onClick: submit }, '签字提交'),
    ]
  })
  const place = document.querySelector('.page-body')!
  place.innerHTML = ''
  createApp(Screen).mount(place.appendChild(document.createElement('div')))
}
const filed = () => school.sent(started).map(({ params }) => params.sign)
/**
 * Pairs of path and sign_type, as sent by remember.
 */
const kept = () =>
  school.sent('/system/user/updateInfo').map(({ params }) => [params.sign_img, params.sign_type])

it('who signs afresh draws before anything is sent, and a drawing that is not stored files nothing', async () => {
  await openForm({})
  await tap('签字提交')
  await sees('请签名')
  await tap('点击签名')
  await draw()
  await sees('重新签名')
  await seesNot('请签名')
  await seesNot(box)

  // Refuses one upload only, so the second attempt with the same drawing goes through.
  school.next('/system/uploadImage', { refuse: '图片不清晰' })
  await tap('签字提交')
  await sees('图片不清晰')
  expect(filed()).toEqual([])

  await tap('签字提交')
  await waitFor(() => expect(filed()).toEqual([stored]))
})

it.each(['refused', 'late'] as const)(
  'a drawing says nothing of the next time when nobody was asked, the answer about the last one being %s',
  async (saved) => {
    await openForm({ saved })
    await tap('点击签名')
    await draw()
    await sees('重新签名')
    await tap('签字提交')
    // The drawing is kept, but without a sign_type, because the box was never offered.
    await waitFor(() => expect(kept()).toEqual([[stored, undefined]]))
  },
)

it('the pad goes with the page that opened it', async () => {
  await openForm({})
  await tap('点击签名')
  await sees('请在此处签名')
  // The pad belongs to the page beneath it and must not stay over the next one.
  await relaunch('/pages/leave/list')
  await seesNot('请在此处签名')
})

const old = 'sign/old.png'
// A sign_type of 1 means use it again and 2 means do not. Tapping the box switches between them,
// so 1 with one tap is kept as 2. A row without sent expects the form to be stopped.
it.each([
  { case: 'used again', sign_type: 1, sent: old, keeps: 1 },
  { case: 'used for the last time', sign_type: 1, taps: [box], sent: old, keeps: 2 },
  { case: 'used again from now on', sign_type: 2, taps: [box], strict: true, sent: old, keeps: 1 },
  { case: 'drawn anew', sign_type: 1, taps: ['重新签名'], sent: stored, keeps: 1 },
  { case: 'left over, where that will do', sign_type: 2, sent: old, keeps: 2 },
  { case: 'left over, where a new one is due', sign_type: 2, strict: true },
])('a signature of last time: $case', async ({ sign_type, taps = [], strict, sent, keeps }) => {
  await openForm({ saved: { sign_img: old, sign_type }, strict })
  await sees('重新签名')
  for (const control of taps) await tap(control)
  if (taps[0] === '重新签名') {
    await draw()
    // 重新签名 was on the screen before, so only the new picture shows that the drawing has been taken
    // over.
    await waitFor(() => expect(document.querySelector('img[src^="blob:"]')).not.toBeNull())
  }
  await tap('签字提交')
  if (!sent) {
    await sees('请签名')
    return expect(filed()).toEqual([])
  }
  // The user is updated after the filing, so once this request is there the list of filed
  // signatures is complete.
  await waitFor(() => expect(kept()).toEqual([[sent, keeps]]))
  expect(filed()).toEqual([sent])
})
