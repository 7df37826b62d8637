import { readdirSync } from 'node:fs'
import prettier from 'eslint-config-prettier'
import { createTypeScriptImportResolver } from 'eslint-import-resolver-typescript'
import importX from 'eslint-plugin-import-x'
import vue from 'eslint-plugin-vue'
import { defineConfig, globalIgnores } from 'eslint/config'
import ts from 'typescript-eslint'

const foldersWithoutPages = [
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
const listFolders = (path) =>
  readdirSync(path, { withFileTypes: true })
    .filter((entry) => entry.isDirectory())
    .map(({ name }) => name)
const pageFolders = listFolders('src').filter((name) => !foldersWithoutPages.includes(name))
const pageFiles = `./src/{${pageFolders}}/**/*`

/** The features in `src/domain`. Each of them may only import features that are listed before it. */
const features = [
  'account',
  'region',
  'address',
  'mall',
  'payment',
  'coupon',
  'referral',
  'product',
  'deposit',
  'cart',
  'fixedPrice',
  'order',
  'afterSale',
  'checkout',
  'groupBuy',
  'lot',
  'auction',
  'card',
  'cardResale',
  'series',
  'museum',
  'digital',
  'storefront',
  'appraisal',
  'article',
  'chain',
  'charity',
  'community',
  'documents',
  'event',
  'live',
  'notice',
  'points',
  'userCenter',
]
const unlistedFeatures = listFolders('src/domain').filter((name) => !features.includes(name))

/** Files in `target` must not import from `from`. */
const forbiddenImports = [
  {
    target: pageFiles,
    from: `${pageFiles}.vue`,
    message: 'Pages must not import other pages. Move shared code to src/domain or src/components.',
  },
  { target: './src/{domain,components,utils,platform,app}/**/*', from: pageFiles },
  { target: './src/{components,utils,platform}/**/*', from: './src/domain/**/*' },
  {
    target: './src/components',
    from: './src/utils/request.ts',
    message: 'Components must not send requests to the server. Do it in src/domain or in the page.',
  },
  { target: './src/{utils,platform}/**/*', from: './src/app/**/*' },
  { target: './src/platform', from: './src/components' },
  ...unlistedFeatures.map((feature) => ({
    target: './src',
    from: `./src/domain/${feature}`,
    message: `Add '${feature}' to the list \`features\` in eslint.config.js, after the features that it imports.`,
  })),
  ...features.slice(0, -1).map((feature, index) => ({
    target: `./src/domain/${feature}`,
    from: features.slice(index + 1).map((laterFeature) => `./src/domain/${laterFeature}`),
    message: `'${feature}' may only import features that are listed before it in eslint.config.js. If these features would import each other, move the shared code to the one listed first. Otherwise, reorder the list.`,
  })),
  ...[pageFiles, './src/domain/!(payment)/**/*'].map((target) => ({
    target,
    from: './src/platform/payment.ts',
    message: 'Use `usePayment`, which makes sure that the user pays the displayed price.',
  })),
]

/**
 * Requests that change data, but may be sent without protection against duplicates: repeating them is harmless, or the
 * caller checks the result itself.
 */
const harmlessRequests = [
  'AddressSave',
  'AuctionHandsUp',
  'AuctionPrepayDeposit',
  'AuthBindPhone',
  'AuthLoginByWeixin',
  'AuthLogout',
  'AuthRegisterCaptcha',
  'AuthReset',
  'CartChecked',
  'CartCheckout',
  'CartFastAdd',
  'CollectAddOrDelete',
  'FeedbackAdd',
  'OrderCancel',
  'OrderComment',
  'OrderPrepay',
  'UpdateOrderAddress',
  'UserUpdate',
  'actionCoupon',
  'addPeople',
  'appraisalPrepay',
  'buyPavilion',
  'cancleGiftOrder',
  'censusOutRate',
  'checkUserMobile',
  'depositPay',
  'dzLive',
  'idCardValidate',
  'openCard',
  'takeMethod',
  'toSaveImg',
  'trackingAddPage',
  'updateCount',
].join('|')

/**
 * Selects calls of `request` without a method in functions that change data. Such a call sends a GET request, which is
 * repeated if the reply is lost, so the change could be made twice.
 */
const repeatedChangeSelector =
  'Property[key.name=/^(placeOrder|send|requestPrepay)$/] CallExpression[callee.name=request]:not([arguments.2])'

/**
 * Selects calls of `request` and `requestWithoutRetry` that change data and are not protected against duplicates. The
 * exceptions are calls inside `addOnce`, `setOnce`, `awaitOutcome` and payments, and the harmless requests above.
 */
const unsafeRequestSelector = `CallExpression:matches([callee.name=requestWithoutRetry], [callee.name=request][arguments.2.value=/^(POST|PUT)$/])${[
  'CallExpression[callee.name=/^(addOnce|setOnce|awaitOutcome)$/] *',
  'Property[key.name=/^(placeOrder|send)$/] *',
  ...['property.name', 'arguments.0.value', 'expressions.0.property.name'].map(
    (attributePath) => `[arguments.0.${attributePath}=/^(${harmlessRequests})$/]`,
  ),
]
  .map((exception) => `:not(${exception})`)
  .join('')}`

const allowedGlobals = Object.fromEntries(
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

const browserGlobals = ['window', 'document', 'localStorage', 'sessionStorage', 'navigator', 'location'].map(
  (name) => ({
    name,
    message: 'The phone app has no DOM. Only src/platform may use browser APIs.',
  }),
)

/** Elements that the framework defines. All others must be imported; ESLint checks this, because the build doesn't. */
const frameworkElements = [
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
    languageOptions: { globals: allowedGlobals, parserOptions: { parser: ts.parser } },
  },
  {
    files: ['**/*.vue'],
    languageOptions: { parserOptions: { parser: ts.parser } },
    rules: {
      'vue/multi-word-component-names': 'off',
      'vue/no-v-html': 'error',
      'vue/no-undef-components': ['error', { ignorePatterns: [`^(${frameworkElements})$`, 'Contact'] }],
      'vue/no-deprecated-html-element-is': 'off',
      'vue/no-restricted-html-elements': [
        'error',
        { element: 'rich-text', message: 'Use components/RichText.vue.' },
        {
          element: 'input',
          message: 'Use components/TextInput.vue, which also reads the text when the user leaves the field.',
        },
        { element: 'textarea', message: 'Use components/TextInput.vue with the attribute `multiline`.' },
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
    rules: { 'no-restricted-globals': ['error', ...browserGlobals] },
  },
  {
    files: ['src/**/*.{ts,vue}'],
    rules: {
      'import-x/no-restricted-paths': ['error', { zones: forbiddenImports }],
      'no-restricted-imports': [
        'error',
        {
          patterns: [
            {
              group: ['@/domain/*/own/**', '../*/own/**'],
              message: "A feature's folder `own` is private. Import from the feature's other files.",
            },
          ],
        },
      ],
      '@typescript-eslint/no-explicit-any': 'error',
      'no-restricted-syntax': [
        'error',
        {
          selector:
            'CallExpression[typeArguments][callee.name=/^(request|requestWithoutRetry|requestWithToken)$/]',
          message: "Declare the reply's type in `Replies`, next to the records of the feature.",
        },
        {
          selector: unsafeRequestSelector,
          message:
            'Use `addOnce` or `setOnce`. If repeating the request is harmless, add it to `harmlessRequests` in eslint.config.js.',
        },
        {
          selector: repeatedChangeSelector,
          message:
            'Use `requestWithoutRetry`: `request` repeats a request without a method if the reply is lost.',
        },
        {
          selector:
            'CallExpression[callee.name="requestWithToken"] > MemberExpression[object.name="session"][property.name="token"]',
          message: 'Use `request`, which also detects an expired session and asks the user to sign in.',
        },
      ],
    },
  },
  {
    // this test simulates payments in many features, so it has to import all of them
    files: ['src/domain/payment/pay.fuzz.test.ts'],
    rules: { 'import-x/no-restricted-paths': 'off' },
  },
  {
    files: ['src/components/{RichBlocks,TextInput,WebFrame}.vue'],
    rules: { 'vue/no-restricted-html-elements': 'off' },
  },
])
