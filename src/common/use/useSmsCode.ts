import { computed, onScopeDispose, ref } from 'vue'
import { $api } from '@/common/request'
import { toast, withMask } from '@/platform/dialogs'

const PAUSE = 20

/** The link "验证码" beside a code field: asks for a code, then rests for a while. */
export function useSmsCode(mobile: () => string) {
  const seconds = ref(PAUSE)
  let timer: ReturnType<typeof setInterval> | undefined

  async function request() {
    if (!mobile()) return toast('请输入手机号')
    if (timer) return
    await withMask('获取中 请稍等...', async () => {
      const answer = await $api('user.sendCode', { mobile: mobile() })
      if (!answer.success) return toast(answer.message)
      const end = Date.now() + PAUSE * 1000
      timer = setInterval(() => {
        // Phones stop the timer while the user looks for the message in another app.
        seconds.value = Math.min(seconds.value - 1, Math.ceil((end - Date.now()) / 1000))
        if (seconds.value > 0) return
        stop()
        seconds.value = PAUSE
      }, 1000)
      toast('验证码获取成功', { icon: 'success' })
    })
  }
  function stop() {
    clearInterval(timer)
    timer = undefined
  }
  onScopeDispose(stop)

  return { request, waiting: computed(() => (seconds.value < PAUSE ? `${seconds.value}秒后重新获取` : '')) }
}
