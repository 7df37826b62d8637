import { readdirSync } from 'node:fs'
import prettier from 'eslint-config-prettier'
import { createTypeScriptImportResolver } from 'eslint-import-resolver-typescript'
import importX from 'eslint-plugin-import-x'
import vue from 'eslint-plugin-vue'
import { defineConfig, globalIgnores } from 'eslint/config'
import ts from 'typescript-eslint'

const shared = [
  'app',
  'components',
  'domain',
  'lang',
  'platform',
  'settings',
  'static',
  'styles',
  'testing',
  'utils',
]
const pageFolders = readdirSync('src', { withFileTypes: true })
  .filter((entry) => entry.isDirectory() && !shared.includes(entry.name))
  .map(({ name }) => name)
const pages = `./src/{${pageFolders}}/**/*`

/** Who may not import whom. */
const borders = [
  {
    target: pages,
    from: `${pages}.vue`,
    message: 'Pages import no pages: what two share lives in domain/ or components/.',
  },
  { target: './src/{domain,components,utils,platform,app}/**/*', from: pages },
  { target: './src/{components,utils,platform}/**/*', from: './src/domain/**/*' },
  { target: './src/components', from: './src/utils/request.ts', message: 'Components hold no server calls.' },
  { target: './src/{utils,platform}/**/*', from: './src/app/**/*' },
  { target: './src/platform', from: './src/components' },
  ...[pages, './src/domain/!(payment)/**/*'].map((target) => ({
    target,
    from: './src/platform/payment.ts',
    message: 'Money is paid by `usePayment`, at the price that the user has read.',
  })),
]

/** What may be sent plainly: done twice it is the same, or whoever sends it looks for its end elsewhere. */
const sentPlainly = [
  'AddressSave',
  'AuctionHandsUp',
  'AuthBindPhone',
  'AuthLoginByWeixin',
  'AuthLogout',
  'AuthRegisterCaptcha',
  'AuthReset',
  'CartChecked',
  'CartFastAdd',
  'CartUpdate',
  'CollectAddOrDelete',
  'FeedbackAdd',
  'FootprintDelete',
  'OrderCancel',
  'OrderComment',
  'OrderPrepay',
  'SearchClearHistory',
  'UpdateOrderAddress',
  'UserUpdate',
  'actionCoupon',
  'addBankCard',
  'cancleGiftOrder',
  'censusOutRate',
  'changeCulAut',
  'checkUserMobile',
  'depositPay',
  'idCardValidate',
  'takeMethod',
  'toSaveImg',
  'trackingAddPage',
  'upDateRomeName',
  'updateSellWorks',
].join('|')

/** Any other call that changes something, unless it is sent once or ordered by a payment. */
const sentTwice = `CallExpression[callee.name=request][arguments.2.value=/^(POST|PUT)$/]${[
  'CallExpression[callee.name=/^(addOnce|setOnce|awaitOutcome)$/] *',
  'Property[key.name=/^(order|send)$/] *',
  ...['property.name', 'arguments.0.value', 'expressions.0.property.name'].map(
    (name) => `[arguments.0.${name}=/^(${sentPlainly})$/]`,
  ),
]
  .map((one) => `:not(${one})`)
  .join('')}`

const globals = Object.fromEntries(
  [
    'uni',
    'getApp',
    'getCurrentPages',
    'console',
    'setTimeout',
    'clearTimeout',
    'setInterval',
    'clearInterval',
  ].map((name) => [name, 'readonly']),
)

const browserOnly = ['window', 'document', 'localStorage', 'sessionStorage', 'navigator', 'location'].map(
  (name) => ({
    name,
    message: 'The phone has no DOM: this belongs into src/platform/.',
  }),
)

/** What the container draws by itself; any other element is a component, and nothing shows where its import lacks. */
const containerElements = [
  'view|text|image|block|button|label|icon|map|form|editor|slider|switch|progress|navigator|scroll-view',
  'swiper(-item)?|picker(-view(-column)?)?|checkbox(-group)?|radio(-group)?|cover-(view|image)',
  'movable-(area|view)|live-player|page-meta|rich-text|web-view',
].join('|')

export default defineConfig([
  globalIgnores(['dist', '*.timestamp-*.mjs', 'src/static', 'src/pages.json', 'test-results']),
  ts.configs.recommended,
  vue.configs['flat/recommended'],
  prettier,
  {
    plugins: { 'import-x': importX },
    settings: {
      'import-x/resolver-next': [createTypeScriptImportResolver()],
      'import-x/extensions': ['.ts', '.vue'],
      'import-x/parsers': { '@typescript-eslint/parser': ['.ts'], 'vue-eslint-parser': ['.vue'] },
    },
    languageOptions: { globals, parserOptions: { parser: ts.parser } },
  },
  {
    files: ['**/*.vue'],
    languageOptions: { parserOptions: { parser: ts.parser } },
    rules: {
      'vue/multi-word-component-names': 'off',
      'vue/no-v-html': 'error',
      'vue/no-undef-components': ['error', { ignorePatterns: [`^(${containerElements})$`, 'Contact'] }],
      'vue/no-deprecated-html-element-is': 'off',
      'vue/no-restricted-html-elements': [
        'error',
        { element: 'rich-text', message: 'Use components/RichText.vue.' },
        { element: 'web-view', message: 'Use components/WebFrame.vue.' },
      ],
      'vue/require-default-prop': 'off',
      'vue/attributes-order': 'off',
    },
  },
  {
    files: ['{src,sandbox}/**/*.{ts,vue}'],
    rules: { 'import-x/no-cycle': 'error' },
  },
  {
    files: ['src/**/*.{ts,vue}'],
    ignores: ['src/platform/**', 'src/testing/**', '**/*.test.ts'],
    rules: { 'no-restricted-globals': ['error', ...browserOnly] },
  },
  {
    files: ['src/**/*.{ts,vue}'],
    rules: {
      'import-x/no-restricted-paths': ['error', { zones: borders }],
      'no-restricted-imports': [
        'error',
        {
          patterns: [
            {
              group: ['@/domain/*/own/**', '../*/own/**'],
              message: "What lies in a trade's folder `own` is for that trade alone.",
            },
          ],
        },
      ],
      '@typescript-eslint/no-explicit-any': 'error',
      'no-restricted-syntax': [
        'error',
        {
          selector: 'CallExpression[typeArguments][callee.name=/^(request|requestWithToken)$/]',
          message: 'What an endpoint answers is declared in `Replies`, beside the records of its trade.',
        },
        {
          selector: sentTwice,
          message: 'Send it by `addOnce` or `setOnce`, or name it in `sentPlainly` when twice does no harm.',
        },
        {
          selector:
            'CallExpression[callee.name="requestWithToken"] > MemberExpression[object.name="session"][property.name="token"]',
          message: 'Only `request` hears that the session has ended, and has the user sign in.',
        },
      ],
    },
  },
  {
    files: ['src/components/{RichBlocks,WebFrame}.vue'],
    rules: { 'vue/no-restricted-html-elements': 'off' },
  },
])
