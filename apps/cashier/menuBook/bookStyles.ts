/*
 * Holds the book's styles with their colours, and picks which of them suit a business. The name
 * lists are the source of the types, so each colour table must have an entry for each style.
 * Recommendations go from the business type to its vertical, and both the picker's order and the
 * default follow from them.
 */
import { asVertical, type Vertical } from '@meradin/domain/outlet/vertical';

/**
 * The picker shows styles that aren't recommended in this order.
 */
export const BOOK_STYLES = ['klasik', 'kafe', 'modern', 'minimal', 'kaca', 'meradin'] as const;
export type BookStyle = (typeof BOOK_STYLES)[number];

export const MENU_BOOK_LAYOUTS = ['mix', 'photo'] as const;
export type BookLayout = (typeof MENU_BOOK_LAYOUTS)[number];

/** Behind the book, and before it is there: no other colour may show meanwhile. */
export const BOOK_DESK_COLORS: Record<BookStyle, { light: string; dark: string }> = {
  klasik: { light: '#c9c1b2', dark: '#161210' },
  kafe: { light: '#dccbb6', dark: '#1a130f' },
  modern: { light: '#cfd0cc', dark: '#0e0e10' },
  minimal: { light: '#dededb', dark: '#1b1b1c' },
  kaca: { light: '#e4e2f6', dark: '#141633' },
  meradin: { light: '#dbeafe', dark: '#0b1530' },
};

/**
 * Takes unknown values, such as stored settings, and gives undefined for a name that isn't in the
 * list.
 */
const known = (style: unknown): BookStyle | undefined => BOOK_STYLES.find((each) => each === style);
export const bookStyleOf = (style: unknown): BookStyle => known(style) ?? 'klasik';
export const isBookStyle = (style: unknown): style is BookStyle => known(style) !== undefined;

/**
 * A theme other than 'dark', or none, gets the light colour, and an unknown style gets that of
 * klasik.
 */
export const bookDeskColor = (style: unknown, theme?: string): string =>
  BOOK_DESK_COLORS[bookStyleOf(style)][theme === 'dark' ? 'dark' : 'light'];

/**
 * The first style of a list becomes the default for its types. Types are split at single spaces,
 * so a string continued on a second line needs the space at its end, or two types would merge into
 * one.
 */
const TYPES_BY_STYLES: readonly (readonly [styles: readonly BookStyle[], types: string])[] = [
  [['klasik'], 'restoran_cina seafood_resto dimsum bbq_shabu restoran_indonesia western_steak catering'],
  [['klasik', 'modern'], 'bar'],
  [['kafe'], 'coffee_shop bakery kue_dessert es_krim warkop_warmindo'],
  [['kafe', 'modern'], 'bubble_tea minuman_esteh'],
  [
    ['modern'],
    'burger_kebab ayam_geprek rice_bowl seblak martabak bakso_mie pecel_lele nasgor_tenda jajanan_gorengan ' +
      'sate_bakaran warung_padang soto_sop bubur_sarapan angkringan',
  ],
  [['modern', 'minimal'], 'masakan_korea restoran_jepang'],
];
const BY_TYPE = new Map(
  TYPES_BY_STYLES.flatMap(([styles, types]) => types.split(' ').map((type) => [type, styles])),
);
const BY_VERTICAL: Record<Vertical, readonly BookStyle[]> = {
  fnb: ['kafe', 'modern'],
  retail: ['minimal'],
  service: ['minimal', 'kaca'],
};

/**
 * The business type decides before the vertical: 'bar' gives klasik and modern whatever its
 * vertical. If neither is known the list is empty.
 */
export function recommendedBookStyles(
  businessType: string | null | undefined,
  vertical: string | null | undefined,
): readonly BookStyle[] {
  const kind = asVertical(vertical);
  return BY_TYPE.get(businessType ?? '') ?? (kind ? BY_VERTICAL[kind] : []);
}

/**
 * For kafe and modern the result is kafe, modern, klasik, minimal, kaca, meradin: each style once,
 * the recommended first.
 */
export const pickerStyleOrder = (recommended: readonly BookStyle[]): BookStyle[] => [
  ...recommended,
  ...BOOK_STYLES.filter((style) => !recommended.includes(style)),
];

export const defaultBookStyle = (
  businessType: string | null | undefined,
  vertical: string | null | undefined,
): BookStyle => recommendedBookStyles(businessType, vertical)[0] ?? 'klasik';

/** Enough of each style to tell them apart in a small picture. */
export const BOOK_COVERS: Record<
  BookStyle,
  { desk: string; leaf: string; ink: string; act: string; isSerif: boolean; corner: number }
> = {
  klasik: cover('klasik', '#f8f3e6', '#2b1a14', '#7c1f22', true, 0),
  kafe: cover('kafe', '#fbf7f0', '#2b1b12', '#8c3a22', true, 3),
  modern: cover('modern', '#ffffff', '#141414', '#c2381a', false, 4),
  minimal: cover('minimal', '#fafaf8', '#232322', '#232322', false, 0),
  kaca: cover('kaca', '#f6f4ff', '#1e1b3a', '#5546c8', false, 6),
  meradin: cover('meradin', '#f5f9ff', '#0f172a', '#1d4ed8', false, 4),
};

/**
 * Declared as a function because BOOK_COVERS calls it further up. It reads BOOK_DESK_COLORS, which
 * therefore has to stand above BOOK_COVERS.
 */
function cover(style: BookStyle, leaf: string, ink: string, act: string, isSerif: boolean, corner: number) {
  return { desk: BOOK_DESK_COLORS[style].light, leaf, ink, act, isSerif, corner };
}
