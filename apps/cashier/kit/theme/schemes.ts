/*
 * Builds four complete colour sets and hands them out by id. Two solid sets are written out in
 * full, each taking its tone groups from a light or a dark table, and the glass sets are spread
 * copies of them with a few values replaced. Callers first pass stored text through the guard,
 * which narrows it to an id, and then look the set up. The objects are built once and share nested
 * parts, so they must be treated as read-only.
 */
import type { CashierTheme, SchemeId, ToneGroup } from './cashierTheme';

/**
 * Picked from CashierTheme, so a tone group left out of either table below fails to compile.
 */
type Tones = Pick<
  CashierTheme,
  'tonesGold' | 'tonesRose' | 'tonesGreen' | 'tonesNavy' | 'tonesSteel' | 'tonesViolet'
>;

const tone = (bg: string, fg: string, border: string): ToneGroup => ({ bg, fg, border });

const lightTones: Tones = {
  tonesGold: tone('#FEF3C7', '#92400E', '#F59E0B'),
  tonesRose: tone('#FFE4E6', '#BE123C', '#FB7185'),
  tonesGreen: tone('#D1FAE5', '#065F46', '#10B981'),
  tonesNavy: tone('#DBEAFE', '#1E40AF', '#93C5FD'),
  tonesSteel: tone('#F1F5F9', '#475569', '#CBD5E1'),
  tonesViolet: tone('#EDE9FE', '#6D28D9', '#C4B5FD'),
};

const darkTones: Tones = {
  tonesGold: tone('#3A2A0C', '#FCD34D', '#B45309'),
  tonesRose: tone('#42131F', '#FDA4AF', '#BE123C'),
  tonesGreen: tone('#0B3326', '#6EE7B7', '#10B981'),
  tonesNavy: tone('#16294D', '#93C5FD', '#2563EB'),
  tonesSteel: tone('#22304A', '#CBD5E1', '#475569'),
  tonesViolet: tone('#2E1F52', '#DDD6FE', '#7C3AED'),
};

/**
 * One object shared by all the sets, since a spread copies only the top level.
 */
const gradients = { brand: ['#2563EB', '#1D4ED8'], onBrand: '#FFFFFF' } as const;

const solidLight: CashierTheme = {
  scheme: 'solid-light',
  dark: false,
  glass: false,
  text: '#0F172A',
  textSub: '#475569',
  textMuted: '#5B6B82',
  surface: '#FFFFFF',
  surfaceBorder: '#E2E8F0',
  rowRule: '#EEF2F6',
  frameBg: '#EDF1F6',
  chip: '#F1F5F9',
  chipBorder: '#CBD5E1',
  raised: '#FFFFFF',
  inputBg: '#F8FAFC',
  hoverBg: '#E8EEF6',
  pictureBg: '#EFE7DC',
  modalSurface: '#FFFFFF',
  modalRaised: '#F8FAFC',
  modalSolid: '#F8FAFC',
  scrim: 'rgba(15,23,42,0.46)',
  brand: '#2563EB',
  brandText: '#1D4ED8',
  brandTint: '#E8F0FE',
  onBrand: '#FFFFFF',
  onTone: '#FFFFFF',
  chosen: '#0F172A',
  onChosen: '#FFFFFF',
  active: '#DBEAFE',
  activeText: '#1E40AF',
  activeAccent: '#2563EB',
  onActiveAccent: '#FFFFFF',
  ...lightTones,
  countBadge: lightTones.tonesRose,
  gradients,
  schedule: { rule: '#DDE4ED', rest: '#F6F8FA' },
  liftShadow: '0px 1px 2px rgba(15,23,42,0.06)',
  sheetShadow: '0px 24px 64px rgba(15,23,42,0.28)',
};

/**
 * The brand blue is the same as in the light set and keeps its white ink; activeAccent is a
 * lighter blue here and takes dark ink instead.
 */
const solidDark: CashierTheme = {
  scheme: 'solid-dark',
  dark: true,
  glass: false,
  text: '#F1F5F9',
  textSub: '#CBD5E1',
  textMuted: '#94A3B8',
  surface: '#172033',
  surfaceBorder: '#2B3850',
  rowRule: '#222D43',
  frameBg: '#0B1220',
  chip: '#22304A',
  chipBorder: '#3D4E6B',
  raised: '#3A4A68',
  inputBg: '#111A2B',
  hoverBg: '#26344F',
  pictureBg: '#26324A',
  modalSurface: '#172033',
  modalRaised: '#1E2A42',
  modalSolid: '#1E2A42',
  scrim: 'rgba(2,6,16,0.66)',
  brand: '#2563EB',
  brandText: '#93C5FD',
  brandTint: '#1B2E52',
  onBrand: '#FFFFFF',
  onTone: '#0B1220',
  chosen: '#51648A',
  onChosen: '#FFFFFF',
  active: '#1E3A6E',
  activeText: '#DBEAFE',
  activeAccent: '#60A5FA',
  onActiveAccent: '#0B1220',
  ...darkTones,
  countBadge: darkTones.tonesRose,
  gradients,
  schedule: { rule: '#1D2940', rest: '#111929' },
  liftShadow: 'none',
  sheetShadow: '0px 24px 64px rgba(0,0,0,0.6)',
};

/**
 * The overrides must come after the spread, or the solid values would win. In glass-light,
 * modalRaised turns translucent while modalSolid keeps the opaque #F8FAFC, which toasts use as
 * their background.
 */
const schemes: Record<SchemeId, CashierTheme> = {
  'solid-light': solidLight,
  'solid-dark': solidDark,
  // Glass lets the gradient of the frame through its cards; modals stay opaque.
  'glass-light': {
    ...solidLight,
    scheme: 'glass-light',
    glass: true,
    frameGradient: ['#DCE8FB', '#EDF1F6', '#E4ECF7'],
    surface: 'rgba(255,255,255,0.82)',
    modalRaised: 'rgba(248,250,252,0.86)',
  },
  'glass-dark': {
    ...solidDark,
    scheme: 'glass-dark',
    glass: true,
    frameGradient: ['#101E3A', '#0B1220', '#131C33'],
    surface: 'rgba(23,32,51,0.82)',
    modalRaised: 'rgba(30,42,66,0.86)',
  },
};

/**
 * Object.keys is typed as string[], hence the cast; the order is that of the entries above.
 */
export const SCHEME_IDS = Object.keys(schemes) as SchemeId[];

/**
 * Looks at own keys only: "toString" would pass an `in` check and then yield a function instead of
 * a theme.
 */
export const isSchemeId = (text: string | null): text is SchemeId =>
  text !== null && Object.hasOwn(schemes, text);

/**
 * Gives back the same object on each call for an id. readTheme is a useSyncExternalStore snapshot,
 * compared by identity, so a fresh copy here would make it render again and again.
 */
export function themeFor(scheme: SchemeId): CashierTheme {
  return schemes[scheme];
}
