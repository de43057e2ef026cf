import { defineConfigWithVueTs, vueTsConfigs } from '@vue/eslint-config-typescript'
import pluginVue from 'eslint-plugin-vue'

/** Imports point one way: pages → components → common → platform. Types may be shared. */
const below = (folder, ...above) => ({
  files: [`${folder}/**`],
  rules: {
    '@typescript-eslint/no-restricted-imports': [
      'error',
      {
        patterns: [
          { group: above, allowTypeImports: true, message: 'Imports point down, towards platform.' },
        ],
      },
    ],
  },
})

export default defineConfigWithVueTs(
  { ignores: ['dist/**', 'components.d.ts', 'node_modules/**', 'android/**', 'ios/**'] },
  pluginVue.configs['flat/essential'],
  vueTsConfigs.recommended,
  {
    rules: {
      'vue/multi-word-component-names': 'off',
      '@typescript-eslint/no-unused-expressions': 'off',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_' }],
      'no-console': ['error', { allow: ['warn', 'error', 'info'] }],
    },
  },
  {
    files: ['src/**'],
    rules: {
      // Newer than the oldest browsers, which the types of the DOM do not tell.
      'no-restricted-globals': ['error', 'structuredClone'],
      'no-restricted-properties': ['error', { object: 'AbortSignal' }],
    },
  },
  below('src/components', '@/pages'),
  below('src/common', '@/pages', '@/components'),
  below('src/platform', '@/pages', '@/components', '@/common'),
  below('services', '@', '**/src/**', '!**/src/applications.ts'),
)
