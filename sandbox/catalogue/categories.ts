import type { Mall } from './malls'
import { findUnusedSeed, type ArtType } from './writing'

export interface Category {
  id: number
  mall: Mall
  name: string
  /** 1: main category, 2: subcategory, 3: category that contains artworks. */
  level: number
  parentId?: number
  /** Image key of the round icon. */
  icon: string
  /** Image key of the wide banner above the subcategories. */
  banner: string
  children: Category[]
}

/** Which artworks to create for a category of level 3. */
export interface ArtworkPlan {
  categoryId: number
  categoryName: string
  mall: Mall
  artType: ArtType
  /** Kinds of artworks, as defined in `ArtworkDescription.kind`. */
  kinds: string[]
  count: number
  priceRange: [number, number]
  /**
   * Whether the artworks are created after those of all other categories. Ids follow the order of creation, so a
   * category that is added later must be filled last to keep the ids of existing artworks.
   */
  isFilledLast: boolean
}

type ArtworkPlanDefinition = [
  categoryName: string,
  artType: ArtType,
  kinds: string,
  artworkCount: number,
  minPrice: number,
  maxPrice: number,
  filledLast?: 'filledLast',
]
type CategoryTree = [name: string, subcategories: [name: string, plans: ArtworkPlanDefinition[]][]][]

const categoryTreeByMall: Record<Mall, CategoryTree> = {
  ancient: [
    [
      '瓷器',
      [
        [
          '瓶尊',
          [
            ['梅瓶', 'porcelain', '梅瓶', 5, 38000, 880000],
            ['玉壶春瓶', 'porcelain', '玉壶春瓶', 4, 28000, 560000],
            ['圆腹瓶', 'porcelain', '天球瓶 葫芦瓶', 4, 46000, 900000],
            ['陈设瓶', 'porcelain', '赏瓶 棒槌瓶 花觚', 4, 26000, 420000],
          ],
        ],
        [
          '日用瓷',
          [
            ['碗盏', 'porcelain', '碗 杯', 5, 4800, 160000],
            ['盘碟', 'porcelain', '盘', 3, 3600, 98000],
            ['盖罐', 'porcelain', '罐', 3, 12000, 260000],
          ],
        ],
      ],
    ],
    [
      '书画',
      [
        [
          '山水',
          [
            ['水墨山水', 'ink', '云山 江帆', 5, 18000, 680000],
            ['青绿设色', 'ink', '青绿 秋山', 4, 26000, 760000],
          ],
        ],
        ['花鸟', [['梅竹', 'ink', '寒梅 墨竹', 4, 8600, 220000]]],
        [
          '法书',
          [
            ['立轴楹联', 'calligraphy', '立轴 对联', 4, 6800, 180000],
            ['扇面', 'calligraphy', '扇面', 2, 3200, 46000],
          ],
        ],
      ],
    ],
    [
      '铜器',
      [
        [
          '礼器',
          [
            ['鼎簋', 'bronze', '三足圆鼎 簋', 3, 22000, 360000],
            ['尊罍', 'bronze', '方尊 罍 觚 提梁卣', 4, 26000, 480000],
          ],
        ],
        ['香具', [['铜炉', 'bronze', '宣德炉 博山炉', 4, 8800, 280000]]],
      ],
    ],
    [
      '玉器',
      [
        [
          '佩饰',
          [
            ['玉佩', 'jade', '山水牌 蝉佩 如意佩', 4, 2600, 88000],
            ['玉璧', 'jade', '玉璧', 2, 16000, 260000],
          ],
        ],
        ['陈设', [['山子摆件', 'jade', '山子 玉玺', 3, 18000, 320000]]],
      ],
    ],
    [
      '家具',
      [
        ['坐具', [['椅凳', 'furniture', '圈椅 官帽椅 方凳', 3, 18000, 460000]]],
        ['承具', [['案几', 'furniture', '平头案 架几案 香几', 3, 22000, 620000]]],
      ],
    ],
  ],
  main: [
    [
      '当代书画',
      [
        [
          '山水',
          [
            ['水墨山水', 'ink', '云山 江帆 月夜', 7, 6800, 120000],
            ['雪景寒林', 'ink', '雪景', 3, 5600, 68000],
          ],
        ],
        [
          '花鸟',
          [
            ['荷花', 'ink', '荷塘', 3, 3600, 42000],
            ['梅竹', 'ink', '寒梅 墨竹', 4, 2800, 36000],
          ],
        ],
        [
          '书法',
          [
            ['匾额横披', 'calligraphy', '横披', 4, 1800, 28000],
            ['大字斗方', 'calligraphy', '斗方', 4, 980, 12000],
          ],
        ],
      ],
    ],
    [
      '陶瓷艺术',
      [
        ['瓶尊', [['陈设瓷', 'porcelain', '梅瓶 天球瓶 赏瓶 葫芦瓶', 8, 4800, 86000]]],
        [
          '文房',
          [
            ['笔筒', 'porcelain', '笔筒', 3, 1200, 16000],
            ['花器', 'porcelain', '花觚 玉壶春瓶', 4, 1600, 28000],
          ],
        ],
      ],
    ],
    [
      '玉雕铜艺',
      [
        [
          '玉雕',
          [
            ['佩饰', 'jade', '平安扣 山水牌 如意佩', 5, 1600, 58000],
            ['手镯', 'jade', '手镯', 3, 3800, 98000],
          ],
        ],
        [
          '铜艺',
          [
            ['香炉', 'bronze', '宣德炉', 3, 2600, 36000],
            ['陈设', 'bronze', '方尊 提梁卣 罍', 3, 6800, 68000],
          ],
        ],
      ],
    ],
    ['家具雅器', [['明式家具', [['椅案', 'furniture', '圈椅 平头案 香几 官帽椅', 4, 8800, 168000]]]]],
  ],
  modern: [
    [
      '油画',
      [
        [
          '风景',
          [
            ['海景', 'oil', '海景', 5, 3800, 58000],
            ['田野山林', 'oil', '田野 林间 山色', 9, 2600, 56000],
          ],
        ],
        ['静物', [['静物', 'oil', '静物', 5, 2200, 36000]]],
        ['花卉', [['花卉', 'oil', '花卉', 5, 1800, 32000]]],
        ['抽象', [['抽象', 'oil', '抽象', 6, 3200, 60000]]],
        ['四季', [['四季', 'oil', '田野 林间', 8, 1600, 18000, 'filledLast']]],
      ],
    ],
    [
      '版画',
      [
        ['套色版画', [['套色版画', 'print', '鹤与日 群山 浪 城', 7, 800, 6800]]],
        ['丝网版画', [['丝网版画', 'print', '猫 龟背竹 月兔 水果', 5, 800, 5200]]],
      ],
    ],
    [
      '雕塑',
      [
        ['抽象雕塑', [['抽象雕塑', 'sculpture', '环 对话 生长 卵石 风 拥抱', 9, 4800, 60000]]],
        ['案头雕塑', [['案头雕塑', 'sculpture', '环 生长 风', 8, 980, 9800, 'filledLast']]],
      ],
    ],
    [
      '当代水墨',
      [
        ['新水墨', [['新水墨', 'ink', '月夜 荷塘 雪景 江帆', 6, 2800, 48000]]],
        ['设色山水', [['设色山水', 'ink', '青绿 秋山', 8, 3600, 42000, 'filledLast']]],
        ['大字书写', [['大字书写', 'calligraphy', '斗方 横披', 7, 1200, 16000, 'filledLast']]],
      ],
    ],
    [
      '当代陶艺',
      [
        ['器物', [['瓶罐盘器', 'porcelain', '天球瓶 玉壶春瓶 罐 盘', 5, 900, 12000]]],
        ['花器', [['花器', 'porcelain', '花觚 赏瓶 葫芦瓶', 8, 1200, 14000, 'filledLast']]],
      ],
    ],
    // this category has no artworks, to show how the app displays an empty category
    ['影像', []],
  ],
  cultural: [
    [
      '潮流玩具',
      [
        ['瑞兽手办', [['瑞兽手办', 'toy', '醒狮 福猫 月兔 年年有鱼', 10, 89, 899]]],
        ['萌物手办', [['萌物手办', 'toy', '熊猫 小鹿 不倒翁 小恐龙', 9, 69, 599]]],
      ],
    ],
    [
      '雅致茶器',
      [
        ['茶杯', [['品茗杯', 'porcelain', '杯', 8, 98, 880]]],
        ['茶席', [['茶盘茶碗', 'porcelain', '碗 盘', 6, 128, 980]]],
        ['茶仓', [['茶叶罐', 'porcelain', '罐', 6, 168, 1280, 'filledLast']]],
      ],
    ],
    [
      '装饰画',
      [
        ['吉祥版画', [['吉祥版画', 'print', '锦鲤 虎 鹤与日 水果', 9, 99, 1280]]],
        ['治愈版画', [['治愈版画', 'print', '猫 月兔 龟背竹 城 浪', 9, 99, 980]]],
        ['水墨小品', [['水墨小品', 'ink', '荷塘 寒梅 墨竹', 8, 199, 1680, 'filledLast']]],
      ],
    ],
    [
      '书房雅物',
      [
        [
          '文房',
          [
            ['笔筒', 'porcelain', '笔筒', 3, 168, 960],
            ['扇子', 'calligraphy', '扇面', 3, 89, 680],
          ],
        ],
        ['香事', [['香炉', 'bronze', '宣德炉 博山炉', 3, 268, 1980]]],
        ['斗方', [['斗方', 'calligraphy', '斗方', 6, 68, 480, 'filledLast']]],
      ],
    ],
    [
      '东方饰品',
      [
        [
          '玉饰',
          [
            ['平安扣', 'jade', '平安扣', 4, 199, 1980],
            ['玉坠', 'jade', '蝉佩 如意佩', 4, 259, 2000],
          ],
        ],
      ],
    ],
    ['家居陈设', [['花瓶', [['小花瓶', 'porcelain', '玉壶春瓶 葫芦瓶', 8, 128, 1180, 'filledLast']]]]],
  ],
}

/** Banners above the subcategories. A string is an image key; a number is an index in `bannerTitles`. */
const bannersByMall: Record<Mall, (number | string)[]> = {
  // these images have no title, because the titled banners of the main mall advertise auctions
  main: ['wide-ink-0', 'wide-porcelain-4', 'wide-jade-3', 'wide-furniture-2'],
  ancient: [24, 25, 26, 27, 28],
  modern: [12, 10, 17, 13, 18],
  cultural: [19, 20, 21, 22, 23],
}

const firstIdByMall: Record<Mall, number> = { main: 1100, ancient: 2100, cultural: 3100, modern: 4100 }

export const artworkPlans: ArtworkPlan[] = []

/** Seeds of the icons used so far, so that each category gets a different icon. */
const usedIconSeeds = new Map<ArtType, Set<number>>()

function buildCategories(mall: Mall): Category[] {
  let id = firstIdByMall[mall]
  const createCategory = (name: string, level: number, parentId: number | undefined): Category => ({
    id: ++id,
    mall,
    name,
    level,
    parentId,
    icon: '',
    banner: '',
    children: [],
  })
  const setImages = (category: Category, banner: string) => {
    category.icon = category.children[0]?.icon ?? 'category-oil-11'
    category.banner = banner
  }
  return categoryTreeByMall[mall].map(([name, subcategoryDefinitions], index) => {
    const keyOrBannerIndex = bannersByMall[mall][index % bannersByMall[mall].length]
    const banner = typeof keyOrBannerIndex === 'string' ? keyOrBannerIndex : `banner-${keyOrBannerIndex}`
    const mainCategory = createCategory(name, 1, undefined)
    mainCategory.children = subcategoryDefinitions.map(([name, planDefinitions]) => {
      const subcategory = createCategory(name, 2, mainCategory.id)
      subcategory.children = planDefinitions.map(
        ([categoryName, artType, kinds, count, minPrice, maxPrice, filledLast]) => {
          const category = createCategory(categoryName, 3, subcategory.id)
          const artworkPlan = {
            categoryId: category.id,
            categoryName,
            mall,
            artType,
            kinds: kinds.split(' '),
            count,
            priceRange: [minPrice, maxPrice] as [number, number],
            isFilledLast: filledLast !== undefined,
          }
          artworkPlans.push(artworkPlan)
          const usedSeeds = usedIconSeeds.get(artType) ?? new Set()
          const seed = findUnusedSeed(artType, artworkPlan.kinds, usedSeeds)
          usedIconSeeds.set(artType, usedSeeds.add(seed))
          category.icon = `category-${artType}-${seed}`
          category.banner = banner
          return category
        },
      )
      setImages(subcategory, banner)
      return subcategory
    })
    setImages(mainCategory, banner)
    return mainCategory
  })
}

/** The top-level categories of each mall. */
export const categories: Record<Mall, Category[]> = {
  main: buildCategories('main'),
  ancient: buildCategories('ancient'),
  cultural: buildCategories('cultural'),
  modern: buildCategories('modern'),
}
