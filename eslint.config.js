/** What every file keeps to: sound TypeScript and Vue, one format, and who may import whom. */
import { existsSync, readdirSync } from 'node:fs'
import stylistic from '@stylistic/eslint-plugin'
import { createTypeScriptImportResolver } from 'eslint-import-resolver-typescript'
import { importX } from 'eslint-plugin-import-x'
import vue from 'eslint-plugin-vue'
import { defineConfig } from 'eslint/config'
import globals from 'globals'
import typescript from 'typescript-eslint'

/** Each room of src and the rooms it may import. */
const rooms = {
  shell: [],
  types: [],
  lang: [],
  common: ['shell', 'types', 'store', 'lang'],
  store: ['shell', 'types', 'common'],
  components: ['shell', 'types', 'common', 'store', 'lang'],
}
const pageRooms = ['pages', 'pages_tool', 'pages_promotion', 'pages_proxyPlaying']

const closedDoors = [
  ...Object.entries(rooms).map(([room, open]) => ({
    target: `./src/${room}`,
    from: './src',
    except: [room, ...open, 'testing'].map(name => `./${name}`),
    message: `src/${room} may import ${open.length ? open.map(name => `src/${name}`).join(', ') : 'nothing of ours'}.`,
  })),
  ...pageRooms.flatMap(room => areasOf(room).map(area => ({
    target: `./src/${room}/${area}`,
    from: pageRooms.map(name => `./src/${name}/**`),
    except: [`**/src/${room}/${area}/**`],
    message: 'A page never imports from another area; what both need lives in src/components or src/common.',
  }))),
  { target: './src/**/!(*.test).{ts,vue}', from: './src/testing', message: 'Only tests need src/testing.' },
  { target: './src', from: ['./server', './e2e', './scripts'], message: 'The client stands alone.' },
  { target: './server', from: './src', except: ['./types'], message: 'The shop shares only src/types with the client.' },
  { target: './e2e', from: ['./src', './server', './scripts'], message: 'A journey knows only the screen.' },
]

function areasOf(room) {
  const folder = new URL(`src/${room}/`, import.meta.url)
  const entries = existsSync(folder) ? readdirSync(folder, { withFileTypes: true }) : []
  return entries.filter(entry => entry.isDirectory()).map(entry => entry.name)
}

/** What only a browser has; the types of its things stay free everywhere. */
const shared = new Set(Object.keys(globals['shared-node-browser']))
const browserOnly = [
  ...Object.keys(globals.browser).filter(name => /^[a-z]/.test(name) && !shared.has(name)),
  'navigator', 'localStorage', 'sessionStorage', 'fetch', 'Request', 'WebSocket', 'XMLHttpRequest', 'EventSource', 'BroadcastChannel',
  'Image', 'Audio', 'AudioContext', 'FileReader', 'MediaRecorder', 'Notification', 'SpeechSynthesisUtterance', 'Worker',
  'IntersectionObserver', 'MutationObserver', 'ResizeObserver',
]

export default defineConfig(
  { ignores: ['dist/', 'dist-*/', 'test-results/'] },
  typescript.configs.recommended,
  vue.configs['flat/recommended'],
  stylistic.configs.customize({ braceStyle: '1tbs', arrowParens: false, quoteProps: 'as-needed' }),
  {
    files: ['**/*.{js,mjs,ts,vue}'],
    plugins: { 'import-x': importX },
    languageOptions: { parserOptions: { parser: typescript.parser } },
    settings: {
      'import-x/resolver-next': [createTypeScriptImportResolver()],
      'import-x/extensions': ['.ts', '.vue'],
      'import-x/parsers': { '@typescript-eslint/parser': ['.ts'], 'vue-eslint-parser': ['.vue'] },
    },
    rules: {
      'import-x/no-restricted-paths': ['error', { zones: closedDoors }],
      'import-x/no-cycle': 'error',
      'no-restricted-properties': ['error', ...['innerHTML', 'outerHTML', 'insertAdjacentHTML'].map(property => ({
        property, message: 'Text from outside must never become markup.',
      }))],
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', ignoreRestSiblings: true }],
      '@typescript-eslint/no-empty-object-type': ['error', { allowInterfaces: 'with-single-extends' }],
      '@stylistic/arrow-parens': ['error', 'as-needed'],
      '@stylistic/list-style': 'off',
      '@stylistic/max-len': ['error', { code: 150, ignorePattern: '<svg|<path', ignoreStrings: true, ignoreTemplateLiterals: true }],
      '@stylistic/max-statements-per-line': 'off',
      '@stylistic/operator-linebreak': ['error', 'before', { overrides: { '=': 'ignore' } }],
      '@stylistic/quotes': ['error', 'single', { avoidEscape: true }],
      'vue/max-attributes-per-line': 'off',
      'vue/multi-word-component-names': 'off',
      'vue/no-mutating-props': ['error', { shallowOnly: true }],
      'vue/no-v-html': 'error',
      'vue/require-default-prop': 'off',
      'vue/singleline-html-element-content-newline': 'off',
    },
  },
  {
    // Types take long to work out for pages, and what a page starts stands in the files beside it.
    files: ['**/*.ts'],
    languageOptions: { parserOptions: { projectService: true } },
    rules: { '@typescript-eslint/no-floating-promises': 'error' },
  },
  {
    files: ['src/**/*.{ts,vue}'],
    ignores: ['src/shell/**', 'src/testing/**', '**/*.test.ts'],
    rules: {
      'no-restricted-globals': ['error', ...browserOnly.map(name => ({ name, message: 'Only src/shell touches the browser.' }))],
    },
  },
)
