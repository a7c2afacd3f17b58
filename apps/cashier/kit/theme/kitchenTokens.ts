/*
 * Holds two complete sets of fixed colours for the kitchen and picks one by whether the current
 * theme is dark. Solid and glass schemes therefore look the same here. Nothing is derived from the
 * cashier's theme beyond that one choice, so a colour changed there has to be changed here by hand
 * if both should match.
 */
import { useThemeOnly } from './useTheme';

/**
 * An ink and the ground it is read on: change one, and the other has to be looked at again.
 */
export interface Pair {
  fg: string;
  bg: string;
}

/** The kitchen reads from two metres away, through steam: its colours say more, and say it louder. */
export interface KitchenTokens {
  /**
   * Three grounds that must stay apart. By night each is lighter than the one before; by day
   * `surface` is the lightest, and `raised` stands out by being slightly darker.
   */
  board: string;
  surface: string;
  raised: string;
  line: string;
  ink: string;
  ink2: string;
  ink3: string;
  chosen: Pair;
  /**
   * The same three stages as in `timer`: neutral, amber, red. The strip is a single colour without
   * text, while the timer needs an ink for its figures.
   */
  strip: { fresh: string; warn: string; late: string };
  timer: { fresh: Pair; warn: Pair; late: Pair };
  /**
   * `bandText` is read on the filled `band`. `text` has no ground of its own, so it is dark red by
   * day and pale red by night.
   */
  allergy: { band: string; bandText: string; text: string };
  allergyHint: Pair;
  emphasis: { negative: string; addition: string };
  arrival: Pair & { ring: string };
  addOn: Pair;
  siap: Pair & { border: string };
  siapStrong: Pair;
  offline: Pair & { rule: string };
  /** No tickets come out. */
  printer: Pair;
  okDot: string;
  /**
   * The same red as `allergy.text` in both sets, but written out separately.
   */
  lateWord: string;
}

/**
 * The type asks for every token in both sets: one that is added for light alone doesn't compile.
 */
export const KITCHEN_TOKENS: Record<'light' | 'dark', KitchenTokens> = {
  light: {
    board: '#E4EAF1',
    surface: '#FFFFFF',
    raised: '#F1F5F9',
    line: '#CBD5E1',
    ink: '#0F172A',
    ink2: '#475569',
    ink3: '#5B6B82',
    chosen: { fg: '#FFFFFF', bg: '#0F172A' },
    strip: { fresh: '#CBD5E1', warn: '#D97706', late: '#DC2626' },
    timer: {
      fresh: { fg: '#0F172A', bg: '#F1F5F9' },
      warn: { fg: '#78350F', bg: '#FEF3C7' },
      late: { fg: '#FFFFFF', bg: '#B91C1C' },
    },
    allergy: { band: '#B91C1C', bandText: '#FFFFFF', text: '#991B1B' },
    allergyHint: { fg: '#78350F', bg: '#FEF3C7' },
    emphasis: { negative: '#92400E', addition: '#1E3A8A' },
    arrival: { fg: '#FFFFFF', bg: '#1D4ED8', ring: '#3B82F6' },
    addOn: { fg: '#1E3A8A', bg: '#DBEAFE' },
    siap: { fg: '#0B5C2F', bg: '#E4F3EA', border: '#9FD3B2' },
    siapStrong: { fg: '#FFFFFF', bg: '#117A3F' },
    offline: { fg: '#78350F', bg: '#FFFBEB', rule: '#F59E0B' },
    printer: { fg: '#FFFFFF', bg: '#B91C1C' },
    okDot: '#16A34A',
    lateWord: '#991B1B',
  },
  dark: {
    board: '#0B1220',
    surface: '#172033',
    raised: '#22304A',
    line: '#3D4E6B',
    ink: '#F1F5F9',
    ink2: '#CBD5E1',
    ink3: '#94A3B8',
    chosen: { fg: '#FFFFFF', bg: '#51648A' },
    strip: { fresh: '#3A4760', warn: '#F59E0B', late: '#EF4444' },
    timer: {
      fresh: { fg: '#F1F5F9', bg: '#222D40' },
      warn: { fg: '#FCD34D', bg: '#3D2C08' },
      late: { fg: '#FFFFFF', bg: '#C81E1E' },
    },
    allergy: { band: '#C81E1E', bandText: '#FFFFFF', text: '#FCA5A5' },
    allergyHint: { fg: '#FCD34D', bg: '#33260A' },
    emphasis: { negative: '#FBBF24', addition: '#93B4F5' },
    arrival: { fg: '#FFFFFF', bg: '#2563EB', ring: '#3B82F6' },
    addOn: { fg: '#BFD3FB', bg: '#1C2C52' },
    siap: { fg: '#86EFAC', bg: '#12301F', border: '#1F5A38' },
    siapStrong: { fg: '#FFFFFF', bg: '#15803D' },
    offline: { fg: '#FCD34D', bg: '#2A2008', rule: '#F59E0B' },
    printer: { fg: '#FFFFFF', bg: '#B91C1C' },
    okDot: '#22C55E',
    lateWord: '#FCA5A5',
  },
};

/** As light or dark as the rest of the device. */
export const useKitchenTokens = (): KitchenTokens => KITCHEN_TOKENS[useThemeOnly().dark ? 'dark' : 'light'];
