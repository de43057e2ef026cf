/*
 * Plays a phone that is asked for the user's place and checks what the permission popup says and
 * reports. The helper replaces navigator, opens the popup and returns its pending promise together
 * with a function that gives the phone's answer, so a test can look at the screen before and after
 * the decision.
 */
import { createApp, h, ref } from 'vue'
import { afterEach, expect, it, vi } from 'vitest'
import PermissionPopup from '@/components/permission-popup/permission-popup.vue'
import { openApp, sees, seesNot, tap, waitFor } from '../support/app'
import { teacher } from '../support/people'

const android = 'Mozilla/5.0 (Linux; Android 14)'
const iPhone = 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_0 like Mac OS X)'
const reason = '地理位置权限申请说明'
const settings = '还没有该权限，立即去设置开启？'

// The replaced navigator would otherwise remain for the next test.
afterEach(() => vi.unstubAllGlobals())

/** A phone that answers a question for the user's place with `answer`, after having shown its own dialog. */
async function open(agent: string, before: PermissionState, answer: PermissionState, showSetModal = true) {
  let state = before
  // Does nothing until the place is asked for, so a test may call it even when the popup never
  // asks.
  let decide = () => {}
  const PERMISSION_DENIED = 1
  vi.stubGlobal('navigator', {
    userAgent: agent,
    maxTouchPoints: 5,
    permissions: { query: async () => ({ state }) },
    geolocation: {
      getCurrentPosition: (found: () => void, failed: (error: object) => void) =>
        (decide = () => {
          // The state changes before the callbacks run, so a query made from them already sees the
          // answer.
          state = answer
          if (answer === 'granted') found()
          else failed({ code: PERMISSION_DENIED, PERMISSION_DENIED })
        }),
    },
  })
  await openApp('/pages/leave/apply', { as: teacher })
  const granted = vi.fn()
  const popup = ref<InstanceType<typeof PermissionPopup>>()
  const props = { ref: popup, permissionID: 'ACCESS_FINE_LOCATION', showSetModal, onChangeAuth: granted }
  createApp(() => h(PermissionPopup, props)).mount(document.body.appendChild(document.createElement('div')))
  // The call is wrapped because decide is replaced later; returning it directly would hand out the
  // empty function.
  return { granted, done: popup.value!.open(), decide: () => decide() }
}

it('says why while the phone asks, and reports what the user allows', async () => {
  const { granted, done, decide } = await open(android, 'prompt', 'granted')
  await sees(reason)
  expect(granted).not.toHaveBeenCalled()
  decide()
  await done
  expect(granted).toHaveBeenCalledOnce()
  await seesNot(reason)
})

// A refusal that leaves the state at prompt can be asked about again, so no settings are offered;
// denied is final.
it.each([
  { when: 'refused for good', agent: android, answer: 'denied', offered: true },
  {
    when: 'refused for good, settings not wanted',
    agent: android,
    answer: 'denied',
    show: false,
    offered: false,
  },
  { when: 'refused this time', agent: android, answer: 'prompt', offered: false },
  { when: 'refused earlier on an iPhone', agent: iPhone, answer: 'denied', offered: true },
] as const)('offers the settings or not: $when', async ({ agent, answer, offered, ...more }) => {
  // Only one row has show, and the others keep the default of true.
  const { granted, done, decide } = await open(agent, answer, answer, 'show' in more ? more.show : true)
  decide()
  if (offered) {
    await sees(settings)
    await tap('去设置')
    await sees('请在浏览器的设置中开启该权限')
  } else {
    // Awaited just where no question about the settings is left open.
    await done
    await seesNot(settings)
  }
  expect(granted).not.toHaveBeenCalled()
})

it('an iPhone that was never asked for the place counts as willing', async () => {
  // Nobody calls decide here: on an iPhone the state prompt is enough for the popup to report
  // success.
  const { granted } = await open(iPhone, 'prompt', 'prompt')
  await waitFor(() => expect(granted).toHaveBeenCalled())
})

it('a browser says that it cannot open the settings of the phone', async () => {
  await openApp('/pages/login/solution')
  await tap('立即去设置')
  await sees('这里打不开手机设置，请自行前往')
})
