import type { Colour } from './studio'

/** Who sits for the painter; what is left out, the seed decides. */
export interface Sitter {
  hair: 'short' | 'bun' | 'long' | 'bald' | 'hat' | 'bob'
  beard: 'none' | 'short' | 'long'
  grey: boolean
  glasses: boolean
  /** A jacket over a shirt, a robe with a stand-up collar, or the same with an apron over it. */
  dress: 'jacket' | 'robe' | 'apron'
  robe: Colour
  wall: Colour
}

/** Who the portraits of the catalogue's artists show, in its order, and the work behind them. */
export interface Portrayed {
  work: string
  people: Partial<Sitter>[]
}

const navy: Colour = [54, 62, 78]
const indigo: Colour = [84, 98, 118]
const grey: Colour = [104, 106, 108]
const white: Colour = [222, 216, 204]
const moss: Colour = [98, 106, 88]
const rust: Colour = [134, 88, 70]
const sand: Colour = [176, 152, 116]
const plum: Colour = [98, 76, 88]
const black: Colour = [58, 56, 60]
const teal: Colour = [82, 108, 108]
const rose: Colour = [184, 142, 132]
const ochre: Colour = [180, 144, 90]

type Look = [hair: Sitter['hair'], dress: Sitter['dress'], robe: Colour, more?: Partial<Sitter>]
const face = ([hair, dress, robe, more]: Look): Partial<Sitter> => ({
  hair,
  dress,
  robe,
  beard: 'none',
  grey: false,
  glasses: false,
  ...more,
})
const of = (work: string, ...looks: Look[]): Portrayed => ({ work, people: looks.map(face) })

const old = { grey: true }
const read = { glasses: true }

export const portraitTraits: Portrayed[] = [
  of('ink-0', ['short', 'robe', navy, { ...old, beard: 'short' }]),
  of('ink-34', ['short', 'robe', grey, read]),
  of('ink-1', ['bun', 'robe', moss]),
  of('ink-44', ['short', 'robe', black, { ...old, beard: 'long' }]),
  of('ink-5', ['long', 'robe', rose]),
  of('ink-24', ['bald', 'robe', navy, { ...old, beard: 'short' }]),
  of('calligraphy-9', ['bald', 'robe', sand, old]),
  of('calligraphy-2', ['short', 'robe', black]),
  of('calligraphy-0', ['bun', 'robe', plum, { ...old, ...read }]),
  of('porcelain-0', ['short', 'apron', white, old]),
  of('porcelain-50', ['short', 'apron', indigo]),
  of('porcelain-10', ['bun', 'apron', white]),
  of('porcelain-1', ['short', 'apron', grey, read]),
  of('oil-0', ['bob', 'jacket', navy]),
  of('oil-3', ['hat', 'jacket', moss]),
  of('oil-2', ['bob', 'jacket', black, { ...old, ...read }]),
  of('oil-1', ['short', 'jacket', sand]),
  of('oil-4', ['long', 'apron', white]),
  of('print-0', ['short', 'apron', rust]),
  of('print-4', ['bun', 'apron', ochre]),
  of('print-8', ['short', 'jacket', grey, read]),
  of('jade-1', ['bald', 'apron', grey, { ...old, beard: 'long' }]),
  of('jade-14', ['short', 'robe', sand, { ...old, beard: 'long' }]),
  of('bronze-4', ['short', 'apron', rust, { ...old, beard: 'short' }]),
  of('bronze-23', ['short', 'jacket', teal, read]),
  of('sculpture-0', ['short', 'robe', white]),
  of('sculpture-3', ['long', 'robe', grey, old]),
  of('furniture-0', ['short', 'apron', indigo, { ...old, ...read }]),
  of('toy-0', ['bob', 'jacket', ochre], ['short', 'jacket', teal, read], ['bun', 'robe', rose]),
  of('toy-4', ['bob', 'apron', rose, read]),
  of('print-5', ['long', 'jacket', moss]),
  of('print-2', ['bald', 'jacket', navy, read]),
  of('ink-7', ['short', 'jacket', black]),
  of('porcelain-14', ['bun', 'robe', indigo, read]),
  of('sculpture-2', ['short', 'apron', sand, old]),
  of('ink-41', ['bob', 'robe', teal]),
  of('porcelain-34', ['short', 'apron', indigo], ['long', 'apron', white]),
  of('jade-9', ['bun', 'robe', plum], ['bob', 'robe', sand]),
  of('calligraphy-22', ['short', 'robe', indigo, { ...old, ...read, beard: 'long' }]),
]
