import { Chance } from '../art/random'
import { artists, type Artist } from './artists'
import { brands } from './brands'
import { shelves, type Shelf } from './categories'
import type { Mall } from './malls'
import { openings } from './openings'
import { firstSeed, pieceOf, type Manner, type Piece } from './writing'

export interface Work {
  id: number
  mall: Mall
  /** id of a third-level category */
  category: number
  name: string
  /** artist's id; old pieces have none */
  artist?: number
  brand: number
  art: string
  views: string[]
  /** whole yuan */
  price: number
  counterPrice?: number
  size: string
  material: string
  year: string
  specifications: Specification[]
  /** one for each combination of the specifications' values; at least one */
  products: Product[]
  stock: number
  /** HTML; `{art:key}` stands for the address of a picture */
  description: string
  attributes: { name: string; value: string }[]
}

export interface Specification {
  name: string
  values: string[]
}

export interface Product {
  /** its value in each specification, in their order */
  values: string[]
  price: number
  stock: number
}

const eras: Partial<Record<Manner, string[]>> = {
  porcelain: ['清乾隆', '清雍正', '清康熙', '清嘉庆', '清中期', '明万历', '清光绪', '民国'],
  ink: ['清', '清中期', '明末', '清晚期', '民国'],
  calligraphy: ['清', '清晚期', '民国'],
  bronze: ['明', '清早期', '清中期', '清'],
  jade: ['清乾隆', '清', '清晚期', '清中期'],
  furniture: ['清早期', '清中期', '明末清初', '清'],
}

const origins: Partial<Record<Manner, string>> = {
  porcelain: '江西景德镇',
  bronze: '北京',
  jade: '江苏扬州',
  furniture: '江苏苏州',
}

/** Prices as shops write them: 1280, 36800, 420000. */
function niceness(price: number): number {
  const unit = 10 ** Math.max(0, Math.floor(Math.log10(price)) - 1)
  const round = Math.max(1, Math.round(price / unit)) * unit
  return price < 1000
    ? Math.max(49, Math.round(round / 10) * 10 - 1)
    : round + (unit >= 100 && round % (unit * 10) ? unit * 0.8 : 0)
}

function variants(shelf: Shelf, price: number, chance: Chance): [Specification[], Product[]] {
  const choices: Partial<Record<Manner, [Specification, number[]][]>> = {
    print: [
      [{ name: '尺寸', values: ['30×40cm', '50×60cm', '70×90cm'] }, [0, 0.6, 1.4]],
      [{ name: '装裱', values: ['画芯', '原木框'] }, [0, 0.45]],
    ],
    toy: [[{ name: '款式', values: ['常规款', '大号', '礼盒套装'] }, [0, 0.8, 1.3]]],
    porcelain: [[{ name: '规格', values: ['单只', '对装', '四只礼盒'] }, [0, 0.9, 2.6]]],
    calligraphy: [[{ name: '扇骨', values: ['玉竹', '鸡翅木'] }, [0, 0.5]]],
    jade: [[{ name: '配绳', values: ['手编绳', '925 银链'] }, [0, 0.25]]],
  }
  const wanted =
    shelf.mall === 'cultural' || (shelf.mall === 'modern' && shelf.manner === 'print' && chance.chance(0.6))
  const chosen = wanted ? (choices[shelf.manner] ?? []) : []
  if (!chosen.length)
    return [[], [{ values: [], price, stock: shelf.mall === 'cultural' ? chance.whole(12, 180) : 1 }]]
  let products: [string[], number][] = [[[], 1]]
  for (const [{ values }, extra] of chosen) {
    products = products.flatMap(([before, factor]) =>
      values.map((value, at): [string[], number] => [[...before, value], factor + extra[at]]),
    )
  }
  return [
    chosen.map(([specification]) => specification),
    products.map(([values, factor], at) => ({
      values,
      price: at ? niceness(price * factor) : price,
      // one sold-out choice now and then
      stock: at === products.length - 1 && chance.chance(0.3) ? 0 : chance.whole(6, 90),
    })),
  ]
}

/** Somebody who makes such pieces, as the life that is told of him says. */
function isMaker({ makes }: Artist, { field, kind, title }: Piece): boolean {
  const own = makes[field]
  return own !== undefined && own.split(' ').some((word) => kind === word || title.startsWith(word))
}

/** All works by their art keys. */
const book = new Map<string, Work>()

/**
 * The one record of a work. Whoever shows it, as a lot, a digital copy or a picture in a text,
 * names it by its key and has its title, maker, date and price from here.
 */
export function workOf(key: string): Work {
  const work = book.get(key)
  if (!work) throw new Error(`no such work: ${key}`)
  return work
}

/** What a numbered digital copy costs, in whole yuan: more of a dearer work, if not as much more. */
export const copyPrice = ({ price }: Pick<Work, 'price'>) => Math.round(0.41 * Math.sqrt(price))

function make(shelf: Shelf, seed: number, id: number): Work {
  const { manner, mall } = shelf
  const art = `${manner}-${seed}`
  const piece = pieceOf(manner, seed)
  const chance = new Chance(`${art}-work`)
  const old = mall === 'ancient'
  const artist = old
    ? undefined
    : chance.pick(artists.filter((one) => one.mall === mall && isMaker(one, piece)))
  const house = chance.pick(brands.filter((one) => one.mall === mall && one.fields.includes(piece.field)))
  const dated = old ? chance.pick(eras[manner]!) : String(chance.whole(2019, 2025))
  // of that reign there is blue and white, the plain glazes came later
  const era = dated === '明万历' && !piece.title.startsWith('青花') ? '清雍正' : dated

  const [low, high] = shelf.price
  const price = niceness(low * (high / low) ** (chance.next() ** 1.5))
  const [specifications, products] = variants(shelf, price, chance)
  const views = [1, 2, 3, 4].slice(0, chance.whole(2, 4)).map((view) => `${art}-${view}`)
  const written = old && manner === 'ink' ? `《${piece.title}》` : piece.title
  const name = old ? `${era} ${written}` : piece.title

  const picture = (key: string) => `<p><img src="{art:${key}}"></p>`
  const [first, second, third] = piece.story
  const opening = openings[art] ? `<p>${openings[art]}</p>` : ''
  const maker = old
    ? `此件为${era === '清' ? '清代' : era}之物，旧藏传承有序，整体品相完好，细部有自然使用痕迹。上架前经两位专家独立目鉴，并附检测报告。`
    : artist!.introduction
  const work: Work = {
    id,
    mall,
    category: shelf.category,
    name,
    artist: artist?.id,
    brand: house.id,
    art,
    views,
    price,
    counterPrice: chance.chance(mall === 'ancient' ? 0.12 : 0.35)
      ? niceness(price * chance.between(1.15, 1.5))
      : undefined,
    size: piece.size,
    material: piece.material,
    year: era,
    specifications,
    products,
    stock: products.reduce((sum, { stock }) => sum + stock, 0),
    description:
      `${opening}${picture(art)}<p>${first}</p><p>${second}</p>${picture(views[0])}` +
      `<p><strong>${old ? '来源与品相' : '关于作者'}</strong></p><p>${maker}</p>${picture(views[1])}<p>${third}</p>`,
    attributes: [
      { name: '材质', value: piece.material },
      { name: '尺寸', value: piece.size },
      { name: '年代', value: old ? era : `${era} 年` },
      ...(origins[manner] && !old ? [{ name: '产地', value: origins[manner]! }] : []),
      { name: '作者', value: artist?.name ?? '佚名' },
      { name: '证书', value: old ? '检测报告、鉴定意见书' : '收藏证书' },
    ],
  }
  book.set(art, work)
  return work
}

const taken = new Map<Manner, Set<number>>()

/** What its painter keeps: no mall sells it, only digital copies of it are about. */
function kept(category: string, kind: string, id: number) {
  const shelf = shelves.find((one) => one.mall === 'main' && one.name === category)!
  return next({ ...shelf, kinds: [kind] }, id)
}

/** The next piece of a shelf. */
function next(shelf: Shelf, id: number): Work {
  const seeds = taken.get(shelf.manner) ?? new Set()
  taken.set(shelf.manner, seeds)
  const seed = firstSeed(shelf.manner, shelf.kinds, seeds)
  seeds.add(seed)
  return make(shelf, seed, id)
}

kept('梅竹', '寒梅', 10901)
kept('水墨山水', '秋山', 10902)

function fill(): Work[] {
  const works: Work[] = []
  // one of each shelf in turn, so that a mall's list never shows the same thing in a row
  for (const late of [false, true]) {
    for (let turn = 0; turn < 12; turn++) {
      for (const shelf of shelves) {
        if (turn < shelf.count && shelf.late === late) works.push(next(shelf, 10001 + works.length))
      }
    }
  }
  return works
}

export const works = fill()

/** What a sale is about: only pieces of these kinds, or with such names. */
export interface Theme {
  kinds?: string[]
  name?: RegExp
}

/** Further pieces, for a sale of its own. */
export function moreWorks(
  mall: Mall,
  manners: Manner[],
  count: number,
  firstId: number,
  { kinds, name = /./ }: Theme = {},
): Work[] {
  const fitting = shelves.filter((shelf) => shelf.mall === mall && manners.includes(shelf.manner))
  const found: Work[] = []
  for (let at = 0; found.length < count; at++) {
    const shelf = fitting[at % fitting.length]
    const work = next(kinds ? { ...shelf, kinds } : shelf, firstId + found.length)
    if (name.test(work.name)) found.push(work)
  }
  return found
}
