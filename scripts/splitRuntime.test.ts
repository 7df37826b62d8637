import { parseAst } from 'vite'
import { expect, test } from 'vitest'
import { callByName, splitModule } from './splitRuntime'

type Body = Parameters<typeof splitModule>[1]

const runtime = `import { ref } from "vue";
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

function split(source: string) {
  const named = callByName(source)
  return splitModule(named, (parseAst(named) as unknown as { body: Body }).body, (part) => `part${part}`)
}

test('what one export needs alone stands apart', () => {
  const [door, ...parts] = split(runtime)
  expect(door).toContain('export { getApp$1 as getApp } from')
  const film = parts.find((part) => part.includes('film'))
  expect(film).toContain('return getApp$1().film')
  expect(film).not.toContain('song')
})

test.each([
  ['no longer names the app', runtime.replace('  getApp$1 as getApp,\n', ''), 'does not export getApp'],
  ['has no list of exports', runtime.replace(/export \{[^]*/, ''), 'does not end with a list of exports'],
  ['comes minified', runtime.replace(/export \{[^]*/, 'export{getApp$1 as getApp};'), 'list of exports'],
  ['takes its name apart', `const { a } = {};\n${runtime}`, 'no plain name'],
  ['exports something else besides', `export default 1;\n${runtime}`, 'outside its list'],
])('a runtime that %s is refused with words that help', (_, source, words) => {
  expect(() => split(source)).toThrow(words)
  expect(() => split(source)).toThrow('scripts/splitRuntime.ts')
})
