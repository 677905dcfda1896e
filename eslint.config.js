/** Rules for every file: sound TypeScript and Vue, one format, and which room may import which. */
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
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
  store: ['shell', 'types'],
  common: ['shell', 'types', 'store', 'lang'],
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
  {
    target: './server/desk', from: './server/areas', except: ['./member', './upload'],
    message: 'The desk serves all areas alike: it knows only who asks (member) and which pictures there are (upload).',
  },
  { target: './src/**/!(*.test).{ts,vue}', from: './src/testing', message: 'Only tests need src/testing.' },
  { target: './src', from: ['./server', './walks', './e2e', './scripts'], message: 'The client stands alone.' },
  { target: './server', from: './src', except: ['./types'], message: 'The shop shares only src/types with the client.' },
  { target: './server', from: './walks', message: 'The shop knows nothing of the walks.' },
  { target: './walks/*.ts', from: './src', message: 'A walk knows only the screen; what runs in the client stands in walks/Home.vue.' },
  { target: './e2e', from: ['./src', './server', './walks', './scripts'], message: 'A journey knows only the screen.' },
]

function areasOf(room) {
  const folder = new URL(`src/${room}/`, import.meta.url)
  const entries = existsSync(folder) ? readdirSync(folder, { withFileTypes: true }) : []
  return entries.filter(entry => entry.isDirectory()).map(entry => entry.name)
}

/** Names that only a browser has. Its types may be used everywhere. */
const shared = new Set(Object.keys(globals['shared-node-browser']))
const browserOnly = [
  ...Object.keys(globals.browser).filter(name => /^[a-z]/.test(name) && !shared.has(name)),
  'navigator', 'localStorage', 'sessionStorage', 'fetch', 'Request', 'WebSocket', 'XMLHttpRequest', 'EventSource', 'BroadcastChannel',
  'Image', 'Audio', 'AudioContext', 'FileReader', 'MediaRecorder', 'Notification', 'SpeechSynthesisUtterance', 'Worker',
  'IntersectionObserver', 'MutationObserver', 'ResizeObserver',
]

const without = (properties, message) => properties.map(property => ({ property, message }))
const noMarkup = without(['innerHTML', 'outerHTML', 'insertAdjacentHTML'], 'Text from outside must never become markup.')

/** Features that iPhones before iOS 16.4 lack, though the types and the build let them pass. */
const laterThanPhones = {
  'no-restricted-properties': ['error', ...noMarkup, ...without(['toReversed', 'toSorted', 'toSpliced'], 'iPhones have it since iOS 16: change a copy.')],
  'no-restricted-syntax': ['error', {
    selector: 'Literal[regex.pattern=/\\(\\?<[=!]/]', message: 'iPhones understand lookbehind since iOS 16.4: before, the file doesn\'t even load.',
  }],
}

/** Vue keeps a component's styles once it has been loaded: styles that aren't scoped reach every page that is opened later. */
const ownStyles = {
  create: context => ({
    Program() {
      const { filename, sourceCode } = context
      const own = classesIn(sourceCode.text)
      const isOwn = name => formsOf(name).some(form => own.has(form))
        && formsOf(name).flatMap(form => givers.get(form) ?? []).every(file => file === filename)
      for (const { selector, index } of unscopedSelectors(sourceCode.text)) {
        const names = selector.replace(/:not\([^)]*\)/g, '').match(/(?<=\.)[a-z][\w-]*/gi) ?? []
        if (!names.some(isOwn)) {
          context.report({
            loc: sourceCode.getLocFromIndex(index),
            message: `"${selector}" reaches other pages, too: begin it with a class that only this component gives, or make the block scoped. `
              + 'What is meant for others stands in a sheet of its own (.css).',
          })
        }
      }
    },
  }),
}

function* unscopedSelectors(text) {
  for (const block of text.matchAll(/(?<=<style>).*?(?=<\/style>)/gs)) {
    const rules = block[0].replace(/\/\*.*?\*\//gs, comment => ' '.repeat(comment.length))
    for (const { 0: selectors, index } of rules.matchAll(/(?=\S)[^{};]+(?=\{)/g)) {
      if (/^(@|from|to|[\d.]+%)/.test(selectors)) continue
      for (const selector of selectors.split(/,(?![^(]*\))/)) yield { selector: selector.trim(), index: block.index + index }
    }
  }
}

function classesIn(text) {
  const given = text.matchAll(/(?:class|<Transition(?:Group)? name)="([^"]*)"/g)
  return new Set([...given].flatMap(([, names]) => names.match(/[\w-]+/g) ?? []))
}

/** A class may be put together, as in `popup-${place}`, or come from a transition's name. */
const formsOf = name => [name, name.replace(/[^-]*$/, ''), name.replace(/-((enter|leave)-\w+|move)$/, '')]

/** The components that give a class. */
const givers = new Map()
for (const name of readdirSync(new URL('src/', import.meta.url), { recursive: true })) {
  if (!name.endsWith('.vue')) continue
  const file = fileURLToPath(new URL(`src/${name}`, import.meta.url))
  for (const given of classesIn(readFileSync(file, 'utf8'))) givers.set(given, [...givers.get(given) ?? [], file])
}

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
      'import-x/no-cycle': ['error', { ignoreExternal: true }],
      'no-restricted-properties': ['error', ...noMarkup],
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
    files: ['src/**/*.vue'],
    ignores: ['src/gallery/**'],
    plugins: { styles: { rules: { own: ownStyles } } },
    rules: { 'styles/own': 'error' },
  },
  {
    // Pages are left out: their types take long to work out, and their promises mostly start in the files beside them.
    files: ['**/*.ts'],
    languageOptions: { parserOptions: { projectService: true } },
    rules: { '@typescript-eslint/no-floating-promises': 'error' },
  },
  {
    // Answers are read as the types declare them. Values that may come otherwise, such as those of layouts, are declared unknown.
    files: ['src/**/*.ts'],
    rules: { '@typescript-eslint/no-unnecessary-type-conversion': 'error' },
  },
  {
    files: ['src/**/*.{ts,vue}'],
    ignores: ['src/testing/**', '**/*.test.ts'],
    rules: laterThanPhones,
  },
  {
    files: ['src/**/*.{ts,vue}'],
    ignores: ['src/shell/**', 'src/testing/**', '**/*.test.ts'],
    rules: {
      'no-restricted-globals': ['error', ...browserOnly.map(name => ({ name, message: 'Only src/shell touches the browser.' }))],
    },
  },
)
