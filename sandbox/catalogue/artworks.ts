import { SeededRandom } from '../art/random'
import { artists, type Artist } from './artists'
import { brands } from './brands'
import { artworkPlans, type ArtworkPlan } from './categories'
import type { Mall } from './malls'
import { introductionByImageKey } from './introductions'
import { findUnusedSeed, describeArtwork, type ArtType, type ArtworkDescription } from './writing'

export interface Artwork {
  id: number
  mall: Mall
  /** Id of a category of level 3, the lowest level. */
  categoryId: number
  /** Form or theme, such as "葫芦瓶" (gourd vase) or "锦鲤" (koi). */
  kind: string
  name: string
  /** Missing for antiques, whose artists are unknown. */
  artistId?: number
  brandId: number
  imageKey: string
  /** Image keys of further pictures, which show details or the artwork in a room. */
  detailImageKeys: string[]
  /** In whole yuan. */
  price: number
  /** List price before the discount. Missing if there is no discount. */
  counterPrice?: number
  size: string
  material: string
  year: string
  specifications: Specification[]
  /** One variant for each combination of specification values. Without specifications, there is a single variant. */
  variants: ArtworkVariant[]
  stock: number
  /** HTML. `{art:<key>}` is replaced by the URL of the image with this key. */
  description: string
  attributes: { name: string; value: string }[]
}

export interface Specification {
  name: string
  values: string[]
}

export interface ArtworkVariant {
  /** One value for each specification, in the same order. */
  values: string[]
  price: number
  stock: number
}

const erasByArtType: Partial<Record<ArtType, string[]>> = {
  porcelain: ['清乾隆', '清雍正', '清康熙', '清嘉庆', '清中期', '明万历', '清光绪', '民国'],
  ink: ['清', '清中期', '明末', '清晚期', '民国'],
  calligraphy: ['清', '清晚期', '民国'],
  bronze: ['明', '清早期', '清中期', '清'],
  jade: ['清乾隆', '清', '清晚期', '清中期'],
  furniture: ['清早期', '清中期', '明末清初', '清'],
}

const originByArtType: Partial<Record<ArtType, string>> = {
  porcelain: '江西景德镇',
  bronze: '北京',
  jade: '江苏扬州',
  furniture: '江苏苏州',
}

/** Rounds to a typical shop price, such as 1280, 36800 or 428000. */
function roundPrice(price: number): number {
  const unit = 10 ** Math.max(0, Math.floor(Math.log10(price)) - 1)
  const roundedPrice = Math.max(1, Math.round(price / unit)) * unit
  return price < 1000
    ? Math.max(49, Math.round(roundedPrice / 10) * 10 - 1)
    : roundedPrice + (unit >= 100 && roundedPrice % (unit * 10) ? unit * 0.8 : 0)
}

function createVariants(
  { mall, artType }: ArtworkPlan,
  kind: string,
  price: number,
  random: SeededRandom,
): [Specification[], ArtworkVariant[]] {
  const optionsByArtType: Partial<Record<ArtType, [Specification, number[]][]>> = {
    print: [
      [{ name: '尺寸', values: ['30×40cm', '50×60cm', '70×90cm'] }, [0, 0.6, 1.4]],
      [{ name: '装裱', values: ['画芯', '原木框'] }, [0, 0.45]],
    ],
    toy: [[{ name: '款式', values: ['常规款', '大号', '礼盒套装'] }, [0, 0.8, 1.3]]],
    porcelain: [[{ name: '规格', values: ['单只', '对装', '四只礼盒'] }, [0, 0.9, 2.6]]],
    calligraphy: [
      [
        kind === '扇面'
          ? { name: '扇骨', values: ['玉竹', '鸡翅木'] }
          : { name: '装裱', values: ['镜片', '立轴'] },
        [0, 0.5],
      ],
    ],
    jade: [[{ name: '配绳', values: ['手编绳', '925 银链'] }, [0, 0.25]]],
  }
  const hasOptions = mall === 'cultural' || (mall === 'modern' && artType === 'print' && random.chance(0.6))
  const variantSpecifications = hasOptions ? (optionsByArtType[artType] ?? []) : []
  if (!variantSpecifications.length)
    return [[], [{ values: [], price, stock: mall === 'cultural' ? random.integer(12, 180) : 1 }]]
  let combinations: [string[], number][] = [[[], 1]]
  for (const [{ values }, extraPriceFactors] of variantSpecifications) {
    combinations = combinations.flatMap(([previousValues, priceFactor]) =>
      values.map((value, index): [string[], number] => [
        [...previousValues, value],
        priceFactor + extraPriceFactors[index],
      ]),
    )
  }
  return [
    variantSpecifications.map(([specification]) => specification),
    combinations.map(([values, priceFactor], index) => ({
      values,
      price: index ? roundPrice(price * priceFactor) : price,
      // some products have a sold-out variant
      stock: index === combinations.length - 1 && random.chance(0.3) ? 0 : random.integer(6, 90),
    })),
  ]
}

function isSpecialty({ specialties }: Artist, { discipline, kind, title }: ArtworkDescription): boolean {
  const kindsOrTitles = specialties[discipline]?.split(' ') ?? []
  return kindsOrTitles.some((kindOrTitle) => kind === kindOrTitle || title.startsWith(kindOrTitle))
}

const artworksByKey = new Map<string, Artwork>()

/**
 * Returns the artwork that the image with this key shows. Lots, digital copies and texts call this function, so that an
 * image has the same title, artist, year and price everywhere.
 */
export function getArtwork(key: string): Artwork {
  const artwork = artworksByKey.get(key)
  if (!artwork) throw new Error(`no such artwork: ${key}`)
  return artwork
}

/** Price of a digital copy in whole yuan. The square root keeps copies of expensive artworks affordable. */
export const calculateCopyPrice = ({ price }: Pick<Artwork, 'price'>) => Math.round(0.41 * Math.sqrt(price))

function createArtwork(plan: ArtworkPlan, seed: number, id: number): Artwork {
  const { artType, mall } = plan
  const imageKey = `${artType}-${seed}`
  const description = describeArtwork(artType, seed)
  const random = new SeededRandom(`${imageKey}-work`)
  const isAntique = mall === 'ancient'
  const artist = isAntique
    ? undefined
    : random.pick(artists.filter((artist) => artist.mall === mall && isSpecialty(artist, description)))
  const brand = random.pick(
    brands.filter((brand) => brand.mall === mall && brand.disciplines.includes(description.discipline)),
  )
  const randomYear = isAntique ? random.pick(erasByArtType[artType]!) : String(random.integer(2019, 2025))
  // of the porcelain in the catalogue, only blue-and-white (青花) existed in the Wanli reign (明万历), so date
  // porcelain with other glazes to a later reign
  const year = randomYear === '明万历' && !description.title.startsWith('青花') ? '清雍正' : randomYear

  const [minPrice, maxPrice] = plan.priceRange
  const price = roundPrice(minPrice * (maxPrice / minPrice) ** (random.next() ** 1.5))
  const [specifications, variants] = createVariants(plan, description.kind, price, random)
  // some prints are sold in several sizes. Buyers who can't choose get the first size
  const size = specifications.find(({ name }) => name === '尺寸')?.values[0] ?? description.size
  const detailImageKeys = [1, 2, 3, 4].slice(0, random.integer(2, 4)).map((view) => `${imageKey}-${view}`)
  const title = isAntique && artType === 'ink' ? `《${description.title}》` : description.title
  const name = isAntique ? `${year} ${title}` : description.title

  const toImageHtml = (key: string) => `<p><img src="{art:${key}}"></p>`
  const [aboutArtwork, aboutTechnique, aboutCare] = description.story
  const introduction = introductionByImageKey[imageKey] ? `<p>${introductionByImageKey[imageKey]}</p>` : ''
  const backgroundText = isAntique
    ? `此件为${year === '清' ? '清代' : year}之物，旧藏传承有序，整体品相完好，细部有自然使用痕迹。上架前经两位专家独立目鉴，并附检测报告。`
    : artist!.introduction
  const artwork: Artwork = {
    id,
    mall,
    categoryId: plan.categoryId,
    kind: description.kind,
    name,
    artistId: artist?.id,
    brandId: brand.id,
    imageKey,
    detailImageKeys,
    price,
    counterPrice: random.chance(mall === 'ancient' ? 0.12 : 0.35)
      ? roundPrice(price * random.between(1.15, 1.5))
      : undefined,
    size,
    material: description.material,
    year,
    specifications,
    variants,
    stock: variants.reduce((sum, { stock }) => sum + stock, 0),
    description:
      `${introduction}${toImageHtml(imageKey)}<p>${aboutArtwork}</p><p>${aboutTechnique}</p>${toImageHtml(detailImageKeys[0])}` +
      `<p><strong>${isAntique ? '来源与品相' : '关于作者'}</strong></p><p>${backgroundText}</p>${toImageHtml(detailImageKeys[1])}<p>${aboutCare}</p>`,
    attributes: [
      { name: '材质', value: description.material },
      { name: '尺寸', value: size },
      { name: '年代', value: isAntique ? year : `${year} 年` },
      ...(originByArtType[artType] && !isAntique ? [{ name: '产地', value: originByArtType[artType]! }] : []),
      { name: '作者', value: artist?.name ?? '佚名' },
      { name: '证书', value: isAntique ? '检测报告、鉴定意见书' : '收藏证书' },
    ],
  }
  artworksByKey.set(imageKey, artwork)
  return artwork
}

const usedSeedsByArtType = new Map<ArtType, Set<number>>()

/** Creates an artwork of which only digital copies are sold, not the artwork itself. */
function createUnsoldArtwork(categoryName: string, kind: string, id: number) {
  const plan = artworkPlans.find((plan) => plan.mall === 'main' && plan.categoryName === categoryName)!
  return createNextArtwork({ ...plan, kinds: [kind] }, id)
}

/** Uses each seed only once, because two artworks with the same seed would have the same image and texts. */
function createNextArtwork(plan: ArtworkPlan, id: number): Artwork {
  const usedSeeds = usedSeedsByArtType.get(plan.artType) ?? new Set()
  usedSeedsByArtType.set(plan.artType, usedSeeds)
  const seed = findUnusedSeed(plan.artType, plan.kinds, usedSeeds)
  usedSeeds.add(seed)
  return createArtwork(plan, seed, id)
}

createUnsoldArtwork('梅竹', '寒梅', 10901)
createUnsoldArtwork('水墨山水', '秋山', 10902)

function createAllArtworks(): Artwork[] {
  const newArtworks: Artwork[] = []
  // alternate between the categories, so that similar artworks are not next to each other in lists
  for (const isFilledLast of [false, true]) {
    for (let round = 0; round < 12; round++) {
      for (const plan of artworkPlans) {
        if (round < plan.count && plan.isFilledLast === isFilledLast)
          newArtworks.push(createNextArtwork(plan, 10001 + newArtworks.length))
      }
    }
  }
  return newArtworks
}

export const artworks = createAllArtworks()

/** Restricts the artworks of an auction to certain kinds or names. */
export interface ArtworkFilter {
  kinds?: string[]
  name?: RegExp
}

/** Creates artworks that are sold only in an auction and not listed in the malls. */
export function createAuctionArtworks(
  mall: Mall,
  artTypes: ArtType[],
  count: number,
  firstId: number,
  { kinds, name = /./ }: ArtworkFilter = {},
): Artwork[] {
  const matchingPlans = artworkPlans.filter((plan) => plan.mall === mall && artTypes.includes(plan.artType))
  const artworks: Artwork[] = []
  for (let index = 0; artworks.length < count; index++) {
    const plan = matchingPlans[index % matchingPlans.length]
    const artwork = createNextArtwork(kinds ? { ...plan, kinds } : plan, firstId + artworks.length)
    if (name.test(artwork.name)) artworks.push(artwork)
  }
  return artworks
}
