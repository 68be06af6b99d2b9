import vue from 'eslint-plugin-vue'
import ts from 'typescript-eslint'
import prettier from 'eslint-config-prettier'

const forbidden = ['localStorage', 'sessionStorage', 'alert', 'confirm', 'prompt']
const phone = [
  'window',
  'document',
  'location',
  'navigator',
  'history',
  'screen',
  'fetch',
  'XMLHttpRequest',
  'FileReader',
  'addEventListener',
  'requestAnimationFrame',
  'ResizeObserver',
  'IntersectionObserver',
]

export default ts.config(
  { ignores: ['dist', 'node_modules', 'test-results', 'playwright-report'] },
  ...ts.configs.recommended,
  ...vue.configs['flat/essential'],
  { files: ['**/*.vue'], languageOptions: { parserOptions: { parser: ts.parser } } },
  {
    rules: {
      // Screens are named after their route, house components after their tag.
      'vue/multi-word-component-names': 'off',
      'vue/no-v-html': 'error',
      // A tag without its import draws nothing, and says nothing either.
      'vue/no-undef-components': 'error',
      // Properties and events are written as they are declared.
      'vue/attribute-hyphenation': ['error', 'never'],
      'vue/v-on-event-hyphenation': ['error', 'never', { autofix: true }],
      // Server rows are typed by the fields a screen uses; the rest stays open.
      '@typescript-eslint/no-explicit-any': 'off',
      // Declaration merging needs such interfaces.
      '@typescript-eslint/no-empty-object-type': ['error', { allowInterfaces: 'with-single-extends' }],
      '@typescript-eslint/no-unused-expressions': 'off',
      'no-restricted-globals': ['error', ...forbidden],
    },
  },
  {
    files: ['src/**/*.{ts,vue}'],
    ignores: ['src/platform/**', '**/*.test.ts'],
    rules: {
      'no-restricted-globals': [
        'error',
        ...[...forbidden, ...phone].map(name => ({ name, message: 'Only src/platform/ touches the browser.' })),
      ],
      'no-restricted-syntax': [
        'error',
        {
          selector: "NewExpression[callee.name='Date'][arguments.length=0]",
          message: 'Phones may be anywhere: chinaTime() has the time of the servers.',
        },
      ],
    },
  },
  prettier,
)
