import { showImagePreview } from 'vant'
import 'vant/es/image-preview/style'
import { onBackKey } from '../pages/stack'

/** Shows pictures over the whole screen, one at a time; a tap, Escape or the back key closes them. */
export function showPictures(addresses: string[], startPosition = 0) {
  const release = onBackKey(() => {
    shown.close()
    return true
  })
  const press = ({ key }: KeyboardEvent) => key === 'Escape' && shown.close()
  addEventListener('keydown', press)
  const shown = showImagePreview({
    images: addresses,
    startPosition,
    closeable: true,
    closeOnPopstate: false,
    onClose() {
      release()
      removeEventListener('keydown', press)
    },
  })
}
