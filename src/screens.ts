import type { Component } from 'vue'

/**
 * What fetches each screen: files in lower case beside the components of their area. The list grows with the app, so it
 * follows the first page, together with what all areas share.
 */
export const screens = import.meta.glob<Component>(
  ['./pages/**/[a-z]*.vue', './pages/post/ChangeList.vue', './components/ma-form/agreement/agreement.vue'],
  { import: 'default' },
)
