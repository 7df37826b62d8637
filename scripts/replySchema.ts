import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import ts from 'typescript'
import type { FieldType, ReplySchema } from '../src/utils/normalize'
import { digestOfSources } from './buildStamp'

const { TypeFlags: Flag } = ts
const here = (path: string) => fileURLToPath(new URL(`../${path}`, import.meta.url))

/** The forms of all declared replies and frames, read from their types: those are gone when the app runs. */
export function readReplySchema(): ReplySchema {
  const folder = here('node_modules/.cache')
  const file = `${folder}/forms-${digestOfSources()}.json`
  if (existsSync(file)) return JSON.parse(readFileSync(file, 'utf8'))
  const forms = readForms()
  mkdirSync(folder, { recursive: true })
  // reading them takes seconds, and several servers can start at a time
  writeFileSync(`${file}.${process.pid}`, JSON.stringify(forms))
  renameSync(`${file}.${process.pid}`, file)
  return forms
}

function readForms(): ReplySchema {
  const { config } = ts.readConfigFile(here('tsconfig.json'), ts.sys.readFile)
  const { options, fileNames } = ts.parseJsonConfigFileContent(
    { ...config, include: ['src/domain/**/*.ts'], exclude: ['**/*.test.ts'] },
    ts.sys,
    here(''),
  )
  const program = ts.createProgram(fileNames, { ...options, types: [] })
  const types = program.getTypeChecker()
  const records: ReplySchema['records'] = []
  const places = new Map<ts.Type, number>()

  /** What is taken off may be nothing; what is asked is never that because nobody tells it. */
  const isPrice = (name: string) =>
    /(price|^deposit|^increaseRate)$/i.test(name) && !/^(coupon|discount|groupon|freight)/.test(name)

  function fieldsOf(type: ts.Type): Record<string, FieldType> {
    const fields = types
      .getPropertiesOfType(type)
      .map((field) => [field.name, formOf(types.getTypeOfSymbol(field))] as const)
      .map(([name, form]) => [name, form === 'n' && isPrice(name) ? 'p' : form] as const)
    const any = type.getStringIndexType()
    return Object.fromEntries(any ? [...fields, ['*', formOf(any)]] : fields)
  }

  function placeOf(type: ts.Type): number {
    const known = places.get(type)
    if (known !== undefined) return known
    const place = records.push({}) - 1
    places.set(type, place)
    records[place] = fieldsOf(type)
    return place
  }

  function formOf(type: ts.Type): FieldType {
    const all = type.isUnion() ? type.types : [type]
    const some = all.filter(({ flags }) => !(flags & (Flag.Null | Flag.Undefined)))
    const every = (flag: ts.TypeFlags) => some.every(({ flags }) => flags & flag)
    if (!some.length) return 'a'
    const has = (flag: ts.TypeFlags) => all.some(({ flags }) => flags & flag)
    const unset = (form: FieldType): FieldType =>
      has(Flag.Undefined) ? { '-': form } : has(Flag.Null) ? { '?': form } : form
    if (every(Flag.NumberLike)) return unset('n')
    if (every(Flag.StringLike)) return unset('t')
    if (every(Flag.BooleanLike)) return unset('y')
    if (some.length > 1 || !every(Flag.Object | Flag.Intersection)) return 'a'
    const form = types.isArrayType(some[0])
      ? ([formOf(types.getTypeArguments(some[0] as ts.TypeReference)[0])] as [FieldType])
      : placeOf(some[0])
    return unset(form)
  }

  function declared(file: string, name: string): Record<string, FieldType> {
    const { statements } = program.getSourceFile(here(`src/utils/${file}.ts`))!
    return fieldsOf(
      types.getTypeAtLocation(
        statements.find((one) => ts.isTypeAliasDeclaration(one) && one.name.text === name)!,
      ),
    )
  }
  const replies = Object.entries(declared('apiTable', 'RepliesByPath'))
  return {
    replies: Object.fromEntries(replies.map(([path, form]) => [path.replace(/\/$/, ''), form])),
    frames: declared('socketMessages', 'SocketMessageDataByType'),
    records,
  }
}
