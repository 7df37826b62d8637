import { parseAst } from 'vite'
import { expect, test } from 'vitest'
import { replaceGlobalCalls, splitModule } from './splitRuntime'

type Body = Parameters<typeof splitModule>[1]

const runtimeSource = `import { ref } from "vue";
const pages = ref([]);
function getApp$1() { return pages.value[0]; }
function play() { return getApp().film; }
function sing() { return getApp().song; }
export {
  getApp$1 as getApp,
  play,
  sing
};
`

function splitSource(source: string) {
  const code = replaceGlobalCalls(source)
  return splitModule(code, (parseAst(code) as unknown as { body: Body }).body, (part) => `part${part}`)
}

test('splitModule puts code that only one export needs into a separate part', () => {
  const [entry, ...parts] = splitSource(runtimeSource)
  expect(entry).toContain('export { getApp$1 as getApp } from')
  const playerPart = parts.find((part) => part.includes('film'))
  expect(playerPart).toContain('return getApp$1().film')
  expect(playerPart).not.toContain('song')
})

test.each([
  ['does not export getApp', runtimeSource.replace('  getApp$1 as getApp,\n', ''), 'does not export getApp'],
  [
    'has no list of exports',
    runtimeSource.replace(/export \{[^]*/, ''),
    'does not end with a list of exports',
  ],
  ['is minified', runtimeSource.replace(/export \{[^]*/, 'export{getApp$1 as getApp};'), 'list of exports'],
  ['uses destructuring at the top level', `const { a } = {};\n${runtimeSource}`, 'no simple name'],
  [
    'has an export outside of the list of exports at its end',
    `export default 1;\n${runtimeSource}`,
    'outside of its list',
  ],
])("fails with an explanation if the framework's runtime %s", (_, source, message) => {
  expect(() => splitSource(source)).toThrow(message)
  expect(() => splitSource(source)).toThrow('scripts/splitRuntime.ts')
})
