import { ActionSheet } from 'vant'
import { createApp, h, ref } from 'vue'
import 'vant/es/action-sheet/style'
import { onBackKey } from '../pages/stack'

/** Lets the user choose one of a few named ways to go on; nothing when the sheet is closed. */
export function choose<Way extends string>(ways: Record<Way, string>): Promise<Way | undefined> {
  const place = document.body.appendChild(document.createElement('div'))
  const show = ref(false)
  return new Promise((resolve) => {
    const close = (way?: Way) => {
      show.value = false
      release()
      resolve(way)
    }
    const release = onBackKey(() => {
      close()
      return true
    })
    const sheet = createApp(() =>
      h(ActionSheet, {
        show: show.value,
        actions: Object.entries(ways).map(([way, name]) => ({ way, name: name as string })),
        cancelText: '取消',
        closeOnPopstate: false,
        onSelect: ({ way }) => close(way as Way),
        'onUpdate:show': () => close(),
        onClosed: () => {
          sheet.unmount()
          place.remove()
        },
      }),
    )
    sheet.mount(place)
    show.value = true
  })
}
