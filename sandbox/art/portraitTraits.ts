/*
 * Lists which people stand for which artwork, as data that other code can look up by artwork key.
 * Each entry goes through `createPortrait`, which hands its short trait tuples to `toTraits`, and
 * that turns them into objects with named fields and fills in the defaults. The color constants
 * are shared by reference between portraits, so changing the numbers inside one array would
 * recolor each person who wears it.
 */
import type { Color } from './studio'

export interface PersonTraits {
  hair: 'short' | 'bun' | 'long' | 'bald' | 'hat' | 'bob'
  beard: 'none' | 'short' | 'long'
  hasGrayHair: boolean
  hasGlasses: boolean
  /** A jacket over a shirt, a robe with a stand-up collar, or an apron over a robe. */
  outfit: 'jacket' | 'robe' | 'apron'
  clothingColor: Color
  /**
   * No portrait in the list below sets a wall color, so code that reads these partial traits has
   * to cope with its absence.
   */
  wallColor: Color
}

export interface ArtistPortrait {
  /** Key of the artwork in the background, such as `ink-0`. */
  artKey: string
  /** The artist, or the members of a group of artists. */
  people: Partial<PersonTraits>[]
}

const navy: Color = [54, 62, 78]
const indigo: Color = [84, 98, 118]
const gray: Color = [104, 106, 108]
const white: Color = [222, 216, 204]
const moss: Color = [98, 106, 88]
const rust: Color = [134, 88, 70]
const sand: Color = [176, 152, 116]
const plum: Color = [98, 76, 88]
const black: Color = [58, 56, 60]
const teal: Color = [82, 108, 108]
const rose: Color = [184, 142, 132]
const ochre: Color = [180, 144, 90]

/**
 * The order matters, because `toTraits` unpacks by position. Hair and outfit have no value in
 * common, so swapping the two is a type error.
 */
type TraitTuple = [
  hair: PersonTraits['hair'],
  outfit: PersonTraits['outfit'],
  clothing: Color,
  otherTraits?: Partial<PersonTraits>,
]
/**
 * The spread has to stay last, so that `otherTraits` can override the defaults above it. With `{
 * hasGrayHair: true, beard: 'short' }` the person gets gray hair and a short beard, but still
 * `hasGlasses: false`. A missing fourth element spreads to nothing and leaves the defaults.
 */
const toTraits = ([hair, outfit, clothingColor, otherTraits]: TraitTuple): Partial<PersonTraits> => ({
  hair,
  outfit,
  clothingColor,
  beard: 'none',
  hasGrayHair: false,
  hasGlasses: false,
  ...otherTraits,
})
/**
 * Takes one tuple per person and keeps their order. A call without tuples would give an empty
 * `people` array.
 */
const createPortrait = (artKey: string, ...traits: TraitTuple[]): ArtistPortrait => ({
  artKey,
  people: traits.map(toTraits),
})

/**
 * These two are spread into new objects when a person has several traits, and passed directly when
 * one is enough. `toTraits` copies their fields, so the shared objects stay unchanged.
 */
const grayHairTrait = { hasGrayHair: true }
const glassesTrait = { hasGlasses: true }

/**
 * The keys follow no numeric order, and each occurs once. Entries with several tuples, such as
 * `toy-0` with three, are groups.
 */
export const artistPortraits: ArtistPortrait[] = [
  createPortrait('ink-0', ['short', 'robe', navy, { ...grayHairTrait, beard: 'short' }]),
  createPortrait('ink-34', ['short', 'robe', gray, glassesTrait]),
  createPortrait('ink-1', ['bun', 'robe', moss]),
  createPortrait('ink-44', ['short', 'robe', black, { ...grayHairTrait, beard: 'long' }]),
  createPortrait('ink-5', ['long', 'robe', rose]),
  createPortrait('ink-24', ['bald', 'robe', navy, { ...grayHairTrait, beard: 'short' }]),
  createPortrait('calligraphy-9', ['bald', 'robe', sand, grayHairTrait]),
  createPortrait('calligraphy-2', ['short', 'robe', black]),
  createPortrait('calligraphy-0', ['bun', 'robe', plum, { ...grayHairTrait, ...glassesTrait }]),
  createPortrait('porcelain-0', ['short', 'apron', white, grayHairTrait]),
  createPortrait('porcelain-50', ['short', 'apron', indigo]),
  createPortrait('porcelain-10', ['bun', 'apron', white]),
  createPortrait('porcelain-1', ['short', 'apron', gray, glassesTrait]),
  createPortrait('oil-0', ['bob', 'jacket', navy]),
  createPortrait('oil-3', ['hat', 'jacket', moss]),
  createPortrait('oil-2', ['bob', 'jacket', black, { ...grayHairTrait, ...glassesTrait }]),
  createPortrait('oil-1', ['short', 'jacket', sand]),
  createPortrait('oil-4', ['long', 'apron', white]),
  createPortrait('print-0', ['short', 'apron', rust]),
  createPortrait('print-4', ['bun', 'apron', ochre]),
  createPortrait('print-8', ['short', 'jacket', gray, glassesTrait]),
  createPortrait('jade-1', ['bald', 'apron', gray, { ...grayHairTrait, beard: 'long' }]),
  createPortrait('jade-14', ['short', 'robe', sand, { ...grayHairTrait, beard: 'long' }]),
  createPortrait('bronze-4', ['short', 'apron', rust, { ...grayHairTrait, beard: 'short' }]),
  createPortrait('bronze-23', ['short', 'jacket', teal, glassesTrait]),
  createPortrait('sculpture-0', ['short', 'robe', white]),
  createPortrait('sculpture-3', ['long', 'robe', gray, grayHairTrait]),
  createPortrait('furniture-0', ['short', 'apron', indigo, { ...grayHairTrait, ...glassesTrait }]),
  createPortrait(
    'toy-0',
    ['bob', 'jacket', ochre],
    ['short', 'jacket', teal, glassesTrait],
    ['bun', 'robe', rose],
  ),
  createPortrait('toy-4', ['bob', 'apron', rose, glassesTrait]),
  createPortrait('print-5', ['long', 'jacket', moss]),
  createPortrait('print-2', ['bald', 'jacket', navy, glassesTrait]),
  createPortrait('ink-7', ['short', 'jacket', black]),
  createPortrait('porcelain-14', ['bun', 'robe', indigo, glassesTrait]),
  createPortrait('sculpture-2', ['short', 'apron', sand, grayHairTrait]),
  createPortrait('ink-41', ['bob', 'robe', teal]),
  createPortrait('porcelain-34', ['short', 'apron', indigo], ['long', 'apron', white]),
  createPortrait('jade-9', ['bun', 'robe', plum], ['bob', 'robe', sand]),
  createPortrait('calligraphy-22', [
    'short',
    'robe',
    indigo,
    { ...grayHairTrait, ...glassesTrait, beard: 'long' },
  ]),
]
