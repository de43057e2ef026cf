import { shallowRef } from 'vue'
import type { PostMedium } from '@/common/request/endpoints/classPosts'

/** What has last been put into the child's own album or taken out of it, for pages that stay open below. */
export const turned = shallowRef<Pick<PostMedium, 'id' | 'is_exists'>>()
