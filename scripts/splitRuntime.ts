import { readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import type { Plugin } from 'vite'

interface Node {
  type: string
  start: number
  end: number
  [field: string]: unknown
}

/** A statement of the module's top level, in the order of the source. */
interface Statement {
  code: string
  declares: string[]
  reads: Set<string>
  writes: Set<string>
  /** Exports that cannot do without it; '' stands for what runs at once. */
  users: Set<string>
}

/** What is cut up here is another house's file: an update may have changed it. */
function expected<Value>(value: Value | undefined, what: string): Value {
  if (value === undefined)
    throw new Error(
      `The framework's browser runtime is not built as before: ${what}. Adapt scripts/splitRuntime.ts to it; ` +
        'without the plugin in vite.config.ts the app works, but starts later.',
    )
  return value
}

const isNode = (value: unknown): value is Node => typeof (value as Node | null)?.type === 'string'
const nameOf = (node: unknown) =>
  expected((node as { name?: string } | undefined)?.name, 'something at its top level has no plain name')

/** What a statement may read and write; a local variable that shares a name costs an import and no more. */
function namesIn(statement: Node) {
  const reads = new Set<string>()
  const writes = new Set<string>()
  const visit = (node: Node, isTarget = false) => {
    if (node.type === 'Identifier') {
      reads.add(nameOf(node))
      if (isTarget) writes.add(nameOf(node))
    }
    for (const [field, value] of Object.entries(node)) {
      if ((field === 'property' || field === 'key') && !node.computed) continue
      const isWritten =
        (node.type === 'AssignmentExpression' && field === 'left') ||
        (node.type === 'UpdateExpression' && field === 'argument') ||
        (isTarget && node.type !== 'MemberExpression')
      for (const child of Array.isArray(value) ? value : [value]) if (isNode(child)) visit(child, isWritten)
    }
  }
  visit(statement)
  return { reads, writes }
}

function declaredBy(node: Node): string[] {
  if (node.type === 'VariableDeclaration')
    return (node.declarations as { id: unknown }[]).map(({ id }) => nameOf(id))
  return node.type === 'FunctionDeclaration' || node.type === 'ClassDeclaration' ? [nameOf(node.id)] : []
}

/**
 * The module calls itself as `uni.name` and by a few global names, which the build would lead through its door:
 * here they become names of the top level, as all others are.
 */
export function callByName(source: string): string {
  const end = expected(
    /\nexport \{\n[^}]*\};?\s*$/.exec(source)?.index,
    'it does not end with a list of exports',
  )
  const exported = new Map(
    [...source.slice(end).matchAll(/([\w$]+)(?: as (\w+))?,?\n/g)].map(([, local, name = local]) => [
      name,
      local,
    ]),
  )
  const called = new Set<string>()
  const text = source
    .slice(0, end)
    .replace(/(?<![\w$.'"`])uni\.(\w+)/g, (call, name: string) => {
      if (!exported.has(name)) return call
      called.add(name)
      return `uni_${name}`
    })
    .replace(/(?<![\w$.'"`])(?:get(?:App|CurrentPages)|Uni(?:Service|View)JSBridge)(?![\w$])/g, (name) =>
      expected(exported.get(name), `it does not export ${name}`),
    )
  const names = [...called].map(
    (name) => `function uni_${name}(...input) { return ${exported.get(name)}(...input) }`,
  )
  return [text, ...names, source.slice(end)].join('\n')
}

/**
 * One large module as several: what the same exports need stands together, so that a page that has no film
 * on it does not wait for the player. `address` names the parts; the first text is the module itself.
 */
export function splitModule(source: string, body: Node[], address: (part: number) => string): string[] {
  const foreign = new Map<string, string>()
  const exported = new Map<string, string>()
  const statements: Statement[] = []
  const owner = new Map<string, Statement>()

  for (const node of body) {
    if (node.type === 'ImportDeclaration') {
      const from = JSON.stringify((node.source as { value: unknown }).value)
      for (const { imported, local } of node.specifiers as { imported: unknown; local: unknown }[])
        foreign.set(nameOf(local), `import { ${nameOf(imported)} as ${nameOf(local)} } from ${from}`)
    } else if (node.type === 'ExportNamedDeclaration' && !node.source && !node.declaration) {
      for (const one of node.specifiers as { exported: unknown; local: unknown }[])
        exported.set(nameOf(one.exported), nameOf(one.local))
    } else {
      if (node.type.startsWith('Export')) expected(undefined, 'it exports something outside its list')
      const declares = declaredBy(node)
      const code = source.slice(node.start, node.end)
      const statement: Statement = {
        code,
        declares,
        ...namesIn(node),
        users: new Set(),
      }
      statements.push(statement)
      for (const name of declares) owner.set(name, statement)
    }
  }

  // only its own module can write a variable: who writes it needs it, and it needs them
  const needs = new Map(statements.map((one) => [one, new Set<Statement>()]))
  for (const one of statements) {
    for (const name of one.reads) if (owner.has(name)) needs.get(one)!.add(owner.get(name)!)
    for (const name of one.writes) if (owner.has(name)) needs.get(owner.get(name)!)!.add(one)
  }
  const use = (first: Statement, user: string) => {
    const open = [first]
    for (let one = open.pop(); one; one = open.pop()) {
      if (one.users.has(user)) continue
      one.users.add(user)
      open.push(...needs.get(one)!)
    }
  }
  for (const one of statements) if (!one.declares.length) use(one, '')
  for (const [name, local] of exported) if (owner.has(local)) use(owner.get(local)!, name)

  const parts = new Map<string, Statement[]>()
  for (const one of statements) {
    const key = one.users.has('') ? '' : [...one.users].sort().join()
    parts.set(key, [...(parts.get(key) ?? []), one])
  }
  const place = new Map([...parts.values()].flatMap((part, at) => part.map((one) => [one, at + 1] as const)))

  const texts = [...parts.values()].map((part, at) => {
    const imports = new Map<string, string>()
    for (const name of new Set(part.flatMap(({ reads }) => [...reads]))) {
      const other = owner.get(name)
      if (!other && foreign.has(name)) imports.set(name, foreign.get(name)!)
      if (other && place.get(other) !== at + 1)
        imports.set(name, `import { ${name} } from ${JSON.stringify(address(place.get(other)!))}`)
    }
    const own = part.flatMap(({ declares }) => declares)
    return [...imports.values(), ...part.map(({ code }) => code), `export { ${own.join(', ')} }`].join('\n')
  })
  const door = [...exported].map(([name, local]) => {
    const other = owner.get(local)
    if (!other)
      return `${foreign.get(local)!.replace('import', 'export').replace(` as ${local} `, ` as ${name} `)}`
    return `export { ${local} as ${name} } from ${JSON.stringify(address(place.get(other)!))}`
  })
  return [door.join('\n'), ...texts]
}

const ROUTER = fileURLToPath(new URL('../src/platform/pageRouter.ts', import.meta.url))
const RUNTIME = /uni-h5\.es\.js(?:\?part=(\d+))?$/

let parts: string[] | undefined
let hasRouter: true | undefined

/** The browser's runtime comes as one module with every component; a page loads what it shows. */
export const splitRuntime: Plugin = {
  name: 'split-runtime',
  enforce: 'pre',
  apply: (_, { command }) => command === 'build' && process.env.UNI_PLATFORM === 'h5',
  resolveId(id, importer = '') {
    if (id === 'vue-router' && RUNTIME.test(importer)) {
      hasRouter = true
      return ROUTER
    }
    return RUNTIME.exec(id)?.[1] ? { id, moduleSideEffects: false } : null
  },
  load(id) {
    const [, part = 0] = RUNTIME.exec(id) ?? [id, undefined]
    if (!RUNTIME.test(id)) return null
    const file = id.replace(/\?.*/, '')
    if (!parts) {
      const source = callByName(readFileSync(file, 'utf8'))
      const { body } = this.parse(source) as unknown as { body: Node[] }
      parts = splitModule(source, body, (at) => `${file}?part=${at}`)
    }
    return { code: parts[Number(part)], moduleSideEffects: false }
  },
  buildEnd(error) {
    if (error) return
    expected(parts, 'the app does not load uni-h5.es.js')
    expected(hasRouter, 'it takes no router from vue-router')
  },
}
