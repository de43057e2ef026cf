import { ref, shallowRef, watch } from 'vue'
import type { PostMedium } from '@/common/request/endpoints/classPosts'
import { isSame } from '@/common/utils/same'

/** What has last been put into the child's own album or taken out of it. */
export const turned = shallowRef<Pick<PostMedium, 'id' | 'is_exists'>>()

/** Somebody looks at a large picture or video: a feed that loads again below could take it away. */
export const isLooking = ref(false)

/**
 * For media that show elsewhere, too, such as in a feed below: a heart that another page has turned, or that is answered
 * only after its page has closed, must not do the same again here.
 */
export const followHearts = (media: () => PostMedium[]) =>
  watch(turned, (heart) => {
    for (const medium of media()) if (heart && isSame(medium.id, heart.id)) medium.is_exists = heart.is_exists
  })
