/**
 * Splits the framework's browser runtime into several modules.
 *
 * The runtime is one large module with all components and APIs. This plugin groups its code by the exports that need
 * it, so that a page loads only the parts that it uses. For example, only pages with videos load the video player.
 *
 * An update of the framework may change the structure of the runtime. The build then fails with an explanation.
 */
import { readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import type { Plugin } from 'vite'

interface SyntaxNode {
  type: string
  start: number
  end: number
  [field: string]: unknown
}

interface TopLevelStatement {
  code: string
  declaredNames: string[]
  namesRead: Set<string>
  namesWritten: Set<string>
  /**
   * Names of the exports that need this statement. An empty name means that the statement must run as
   * soon as the module is loaded.
   */
  usedBy: Set<string>
}

/** Returns `value`, or throws if this part of the runtime was not found. */
function assertFound<Value>(value: Value | undefined, problem: string): Value {
  if (value === undefined)
    throw new Error(
      `The structure of the framework's browser runtime has changed: ${problem}. Adapt scripts/splitRuntime.ts. ` +
        'Without this plugin in vite.config.ts, the app also works, but starts more slowly.',
    )
  return value
}

const isNode = (value: unknown): value is SyntaxNode => typeof (value as SyntaxNode | null)?.type === 'string'
const getName = (node: unknown) =>
  assertFound((node as { name?: string } | undefined)?.name, 'a top-level declaration has no simple name')

/**
 * Returns the names that a statement reads and writes, including names of local variables. This is harmless: if a local
 * variable has the same name as a top-level declaration, the only effect is an unnecessary import.
 */
function findUsedNames(statement: SyntaxNode) {
  const namesRead = new Set<string>()
  const namesWritten = new Set<string>()
  const visit = (node: SyntaxNode, isAssigned = false) => {
    if (node.type === 'Identifier') {
      namesRead.add(getName(node))
      if (isAssigned) namesWritten.add(getName(node))
    }
    for (const [field, value] of Object.entries(node)) {
      if ((field === 'property' || field === 'key') && !node.computed) continue
      const isWritten =
        (node.type === 'AssignmentExpression' && field === 'left') ||
        (node.type === 'UpdateExpression' && field === 'argument') ||
        (isAssigned && node.type !== 'MemberExpression')
      for (const child of Array.isArray(value) ? value : [value]) if (isNode(child)) visit(child, isWritten)
    }
  }
  visit(statement)
  return { namesRead, namesWritten }
}

function findDeclaredNames(node: SyntaxNode): string[] {
  if (node.type === 'VariableDeclaration')
    return (node.declarations as { id: unknown }[]).map(({ id }) => getName(id))
  return node.type === 'FunctionDeclaration' || node.type === 'ClassDeclaration' ? [getName(node.id)] : []
}

/**
 * The runtime calls its own exports as members of `uni` and by a few global names, such as `getApp`. This function
 * replaces such calls by calls of top-level functions, so that the dependencies between statements can be found.
 */
export function replaceGlobalCalls(source: string): string {
  const exportStart = assertFound(
    /\nexport \{\n[^}]*\};?\s*$/.exec(source)?.index,
    'it does not end with a list of exports',
  )
  const localNameByExport = new Map(
    [...source.slice(exportStart).matchAll(/([\w$]+)(?: as (\w+))?,?\n/g)].map(([, local, name = local]) => [
      name,
      local,
    ]),
  )
  const calledExports = new Set<string>()
  const code = source
    .slice(0, exportStart)
    .replace(/(?<![\w$.'"`])uni\.(\w+)/g, (call, name: string) => {
      if (!localNameByExport.has(name)) return call
      calledExports.add(name)
      return `uni_${name}`
    })
    .replace(/(?<![\w$.'"`])(?:get(?:App|CurrentPages)|Uni(?:Service|View)JSBridge)(?![\w$])/g, (name) =>
      assertFound(localNameByExport.get(name), `it does not export ${name}`),
    )
  const wrapperFunctions = [...calledExports].map(
    (name) => `function uni_${name}(...args) { return ${localNameByExport.get(name)}(...args) }`,
  )
  return [code, ...wrapperFunctions, source.slice(exportStart)].join('\n')
}

/**
 * Splits the runtime into parts. Statements that are needed by the same exports are in the same part. The result
 * begins with the code of an entry module, which exports everything from the parts. The code of each part follows.
 * `getPartPath` returns the import path of a part.
 */
export function splitModule(
  source: string,
  body: SyntaxNode[],
  getPartPath: (part: number) => string,
): string[] {
  const importByName = new Map<string, string>()
  const localNameByExport = new Map<string, string>()
  const statements: TopLevelStatement[] = []
  const declarationByName = new Map<string, TopLevelStatement>()

  for (const node of body) {
    if (node.type === 'ImportDeclaration') {
      const importedModule = JSON.stringify((node.source as { value: unknown }).value)
      for (const { imported, local } of node.specifiers as { imported: unknown; local: unknown }[])
        importByName.set(
          getName(local),
          `import { ${getName(imported)} as ${getName(local)} } from ${importedModule}`,
        )
    } else if (node.type === 'ExportNamedDeclaration' && !node.source && !node.declaration) {
      for (const specifier of node.specifiers as { exported: unknown; local: unknown }[])
        localNameByExport.set(getName(specifier.exported), getName(specifier.local))
    } else {
      if (node.type.startsWith('Export')) assertFound(undefined, 'it has an export outside of its list')
      const declaredNames = findDeclaredNames(node)
      const code = source.slice(node.start, node.end)
      const statement: TopLevelStatement = {
        code,
        declaredNames,
        ...findUsedNames(node),
        usedBy: new Set(),
      }
      statements.push(statement)
      for (const name of declaredNames) declarationByName.set(name, statement)
    }
  }

  // a variable can only be changed in the module that declares it, so its declaration and all statements that write to
  // it must be in the same part. They are marked as depending on each other
  const dependenciesByStatement = new Map(
    statements.map((statement) => [statement, new Set<TopLevelStatement>()]),
  )
  for (const statement of statements) {
    for (const name of statement.namesRead)
      if (declarationByName.has(name))
        dependenciesByStatement.get(statement)!.add(declarationByName.get(name)!)
    for (const name of statement.namesWritten)
      if (declarationByName.has(name))
        dependenciesByStatement.get(declarationByName.get(name)!)!.add(statement)
  }
  /** Marks a statement and everything it depends on as used by an export. */
  const markUsed = (usedStatement: TopLevelStatement, exportName: string) => {
    const remainingStatements = [usedStatement]
    for (let statement = remainingStatements.pop(); statement; statement = remainingStatements.pop()) {
      if (statement.usedBy.has(exportName)) continue
      statement.usedBy.add(exportName)
      remainingStatements.push(...dependenciesByStatement.get(statement)!)
    }
  }
  for (const statement of statements) if (!statement.declaredNames.length) markUsed(statement, '')
  for (const [name, local] of localNameByExport)
    if (declarationByName.has(local)) markUsed(declarationByName.get(local)!, name)

  const partsByExports = new Map<string, TopLevelStatement[]>()
  for (const statement of statements) {
    const exportNames = statement.usedBy.has('') ? '' : [...statement.usedBy].sort().join()
    partsByExports.set(exportNames, [...(partsByExports.get(exportNames) ?? []), statement])
  }
  const partNumberByStatement = new Map(
    [...partsByExports.values()].flatMap((part, index) =>
      part.map((statement) => [statement, index + 1] as const),
    ),
  )

  const partModules = [...partsByExports.values()].map((part, index) => {
    const partImports = new Map<string, string>()
    for (const name of new Set(part.flatMap(({ namesRead }) => [...namesRead]))) {
      const declaration = declarationByName.get(name)
      if (!declaration && importByName.has(name)) partImports.set(name, importByName.get(name)!)
      if (declaration && partNumberByStatement.get(declaration) !== index + 1) {
        const path = getPartPath(partNumberByStatement.get(declaration)!)
        partImports.set(name, `import { ${name} } from ${JSON.stringify(path)}`)
      }
    }
    const declaredNames = part.flatMap(({ declaredNames }) => declaredNames)
    return [
      ...partImports.values(),
      ...part.map(({ code }) => code),
      `export { ${declaredNames.join(', ')} }`,
    ].join('\n')
  })
  const entryModule = [...localNameByExport].map(([name, local]) => {
    const declaration = declarationByName.get(local)
    if (!declaration)
      return `${importByName.get(local)!.replace('import', 'export').replace(` as ${local} `, ` as ${name} `)}`
    return `export { ${local} as ${name} } from ${JSON.stringify(getPartPath(partNumberByStatement.get(declaration)!))}`
  })
  return [entryModule.join('\n'), ...partModules]
}

const ROUTER_FILE = fileURLToPath(new URL('../src/platform/pageRouter.ts', import.meta.url))
const RUNTIME_FILE_PATTERN = /uni-h5\.es\.js(?:\?part=(\d+))?$/

/** Code of the entry module and of the parts; undefined until the build loads the runtime. */
let modules: string[] | undefined
let isRouterReplaced: true | undefined

export const splitRuntime: Plugin = {
  name: 'split-runtime',
  enforce: 'pre',
  apply: (_, { command }) => command === 'build' && process.env.UNI_PLATFORM === 'h5',
  resolveId(id, importer = '') {
    if (id === 'vue-router' && RUNTIME_FILE_PATTERN.test(importer)) {
      isRouterReplaced = true
      return ROUTER_FILE
    }
    return RUNTIME_FILE_PATTERN.exec(id)?.[1] ? { id, moduleSideEffects: false } : null
  },
  load(id) {
    const [, part = 0] = RUNTIME_FILE_PATTERN.exec(id) ?? [id, undefined]
    if (!RUNTIME_FILE_PATTERN.test(id)) return null
    const runtimeFile = id.replace(/\?.*/, '')
    if (!modules) {
      const source = replaceGlobalCalls(readFileSync(runtimeFile, 'utf8'))
      const { body } = this.parse(source) as unknown as { body: SyntaxNode[] }
      modules = splitModule(source, body, (partNumber) => `${runtimeFile}?part=${partNumber}`)
    }
    return { code: modules[Number(part)], moduleSideEffects: false }
  },
  buildEnd(error) {
    if (error) return
    assertFound(modules, 'the app does not load uni-h5.es.js')
    assertFound(isRouterReplaced, 'it does not import vue-router')
  },
}
