import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { fileURLToPath } from 'node:url'
import type ts from 'typescript'
import type { FieldType, ReplySchema } from '../src/utils/normalize'
import { calculateSourceDigest } from './buildStamp'

const resolveFromRoot = (path: string) => fileURLToPath(new URL(`../${path}`, import.meta.url))

/**
 * Returns the declared types of all replies and socket messages. The app needs them to convert what the server sends.
 * Types don't exist at runtime, so the build reads them from the TypeScript code, and caches them in a file.
 */
export function getReplySchema(): ReplySchema {
  const folder = resolveFromRoot('node_modules/.cache')
  const cacheFile = `${folder}/reply-schema-${calculateSourceDigest()}.json`
  if (existsSync(cacheFile)) return JSON.parse(readFileSync(cacheFile, 'utf8'))
  const schema = readSchemaFromSource()
  mkdirSync(folder, { recursive: true })
  // several processes may create the schema at the same time. Each process writes its own file and renames it when it
  // is complete, so that no process reads half a file
  writeFileSync(`${cacheFile}.${process.pid}`, JSON.stringify(schema))
  renameSync(`${cacheFile}.${process.pid}`, cacheFile)
  return schema
}

function readSchemaFromSource(): ReplySchema {
  // loaded here because it takes a second, and is not needed while the schema is cached
  const compiler = createRequire(import.meta.url)('typescript') as typeof ts
  const { TypeFlags: Flag } = compiler
  const { config } = compiler.readConfigFile(resolveFromRoot('tsconfig.json'), compiler.sys.readFile)
  const { options, fileNames } = compiler.parseJsonConfigFileContent(
    { ...config, include: ['src/domain/**/*.ts'], exclude: ['**/*.test.ts'] },
    compiler.sys,
    resolveFromRoot(''),
  )
  const program = compiler.createProgram(fileNames, { ...options, types: [] })
  const typeChecker = program.getTypeChecker()
  const records: ReplySchema['records'] = []
  const recordIndexByType = new Map<ts.Type, number>()

  /** Prices need their own type: a missing price is unknown, but a missing discount or shipping cost means 0. */
  const isPrice = (name: string) =>
    /(price|^deposit|^increaseRate)$/i.test(name) && !/^(coupon|discount|groupon|freight)/.test(name)

  function getFields(type: ts.Type): Record<string, FieldType> {
    const fields = typeChecker
      .getPropertiesOfType(type)
      .map((field) => [field.name, toFieldType(typeChecker.getTypeOfSymbol(field))] as const)
      .map(([name, fieldType]) => [name, fieldType === 'n' && isPrice(name) ? 'p' : fieldType] as const)
    const indexType = type.getStringIndexType()
    return Object.fromEntries(indexType ? [...fields, ['*', toFieldType(indexType)]] : fields)
  }

  function getRecordIndex(type: ts.Type): number {
    const knownIndex = recordIndexByType.get(type)
    if (knownIndex !== undefined) return knownIndex
    const index = records.push({}) - 1
    // the index is stored before the fields are read, because a type can contain itself
    recordIndexByType.set(type, index)
    records[index] = getFields(type)
    return index
  }

  function toFieldType(type: ts.Type): FieldType {
    const unionMembers = type.isUnion() ? type.types : [type]
    const valueTypes = unionMembers.filter(({ flags }) => !(flags & (Flag.Null | Flag.Undefined)))
    const areAllOfKind = (flag: ts.TypeFlags) => valueTypes.every(({ flags }) => flags & flag)
    if (!valueTypes.length) return 'a'
    const hasMember = (flag: ts.TypeFlags) => unionMembers.some(({ flags }) => flags & flag)
    const markOptional = (fieldType: FieldType): FieldType =>
      hasMember(Flag.Undefined) ? { '-': fieldType } : hasMember(Flag.Null) ? { '?': fieldType } : fieldType
    if (areAllOfKind(Flag.NumberLike)) return markOptional('n')
    if (areAllOfKind(Flag.StringLike)) return markOptional('t')
    if (areAllOfKind(Flag.BooleanLike)) return markOptional('y')
    if (valueTypes.length > 1 || !areAllOfKind(Flag.Object | Flag.Intersection)) return 'a'
    const fieldType = typeChecker.isArrayType(valueTypes[0])
      ? ([toFieldType(typeChecker.getTypeArguments(valueTypes[0] as ts.TypeReference)[0])] as [FieldType])
      : getRecordIndex(valueTypes[0])
    return markOptional(fieldType)
  }

  function getFieldsOfAlias(file: string, name: string): Record<string, FieldType> {
    const { statements } = program.getSourceFile(resolveFromRoot(`src/utils/${file}.ts`))!
    return getFields(
      typeChecker.getTypeAtLocation(
        statements.find(
          (statement) => compiler.isTypeAliasDeclaration(statement) && statement.name.text === name,
        )!,
      ),
    )
  }
  const replies = Object.entries(getFieldsOfAlias('apiTable', 'RepliesByPath'))
  return {
    replies: Object.fromEntries(replies.map(([path, fieldType]) => [path.replace(/\/$/, ''), fieldType])),
    messages: getFieldsOfAlias('socketMessages', 'SocketMessageDataByType'),
    records,
  }
}
