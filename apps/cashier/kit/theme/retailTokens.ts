/*
 * Gives the shop's screens their colours, sizes and ready-made box styles. Most of it is fixed and
 * built in layers: `panel` and `chip` draw on the colours, radii and shadows above them, and the
 * sale types on the gradients, so a change at the base carries through. Only `themedPaneCard`
 * looks at the theme, and has to be called again when that changes.
 */
import type { ViewStyle } from 'react-native';
import type { CashierTheme } from './cashierTheme';

/** Colours of the shop's screens. */
export const RC = {
  brand: '#2563EB',
  brandDeep: '#1D4ED8',
  sky: '#0EA5E9',
  skyDeep: '#0369A1',
  navy: '#1E3A8A',
  navyDeep: '#172554',
  ink: '#0F172A',
  ink60: '#475569',
  ink40: '#64748B',
  ink20: '#CBD5E1',
  ink10: '#E2E8F0',
  ink5: '#EEF2F8',
  ink3: '#F5F7FB',
  surface: '#FFFFFF',
  bg: '#F1F5F9',
  chip: '#F1F5F9',
  success: '#10B981',
  warning: '#F59E0B',
  danger: '#F43F5E',
  danger2: '#EF4444',
  stockOk: '#10B981',
  stockLow: '#F59E0B',
  stockOut: '#F43F5E',
  focus: '#60A5FA',
};

/**
 * `hex` is the strong colour of a tier; `text` is dark enough to be read on the pale `fill`.
 */
export interface TierTone {
  hex: string;
  fill: string;
  text: string;
  border: string;
}

/**
 * Four strings in a row: the compiler can't tell when two are swapped, so mind the order.
 */
const tier = (hex: string, fill: string, text: string, border: string): TierTone => ({
  hex,
  fill,
  text,
  border,
});

export const TIER_TONE = {
  reguler: tier('#10B981', '#D1FAE5', '#047857', '#A7F3D0'),
  bronze: tier('#B87333', '#F3E0CB', '#7A5320', '#E2C39E'),
  silver: tier('#94A3B8', '#F1F5F9', '#475569', '#E2E8F0'),
  gold: tier('#F59E0B', '#FEF3C7', '#92400E', '#FDE68A'),
  karyawan: tier('#E11D48', '#FFE4E6', '#BE123C', '#FECDD3'),
  korporat: tier('#1E3A8A', '#E0E7FF', '#1E3A8A', '#C7D2FE'),
};
/**
 * Stands apart from `TIER_TONE`, so that the keys there are tiers and nothing else.
 */
export const NEUTRAL_TIER_TONE = tier('#64748B', '#F1F5F9', '#334155', '#CBD5E1');

/**
 * `as const` keeps each list a tuple of known length, not just an array of strings.
 */
export const GRAD = {
  primary: ['#2563EB', '#0EA5E9'],
  primaryDeep: ['#2563EB', '#1D4ED8'],
  stripe: ['#2563EB', '#60A5FA', '#0EA5E9'],
  retail: ['#2563EB', '#1D4ED8'],
  wholesale: ['#7C3AED', '#5B21B6'],
  delivery: ['#10B981', '#059669'],
  danger: ['#F43F5E', '#BE123C'],
  user: ['#F59E0B', '#EF4444'],
} as const;

/**
 * Each shadow is the first colour of its gradient at half strength: '#2563EB' is 37, 99, 235. It
 * is written out by hand, so a new gradient needs a new shadow, too.
 */
export const SALE_TYPE = {
  retail: { gradient: GRAD.retail, shadow: 'rgba(37,99,235,0.5)' },
  wholesale: { gradient: GRAD.wholesale, shadow: 'rgba(124,58,237,0.5)' },
  delivery: { gradient: GRAD.delivery, shadow: 'rgba(16,185,129,0.5)' },
} as const;

/**
 * Keys of texts, not the texts. A sale type that is added above without a label here doesn't
 * compile.
 */
export const SALE_TYPE_LABEL_KEY: Record<keyof typeof SALE_TYPE, string> = {
  retail: 'retail.nav.segRetail',
  wholesale: 'retail.nav.segWholesale',
  delivery: 'retail.nav.segDelivery',
};

/**
 * The further inside a thing lies, the smaller its radius, from the workspace down to a badge.
 */
export const RADIUS = { workspace: 32, panel: 22, card: 16, input: 12, pill: 8, badge: 6 };
export const SPACE = { region: 12, card: 10 };
/** Sizes of the drawings; the touch area around them reaches 44. */
export const HIT = { stepper: 28, control: 40, controlTall: 48 };

/**
 * The negative spread draws the shadow in at the sides, so that it shows mainly below.
 */
export const SHADOW = {
  panel: '0px 10px 30px -10px rgba(15,23,42,0.10)',
  cta: '0px 8px 20px -6px rgba(37,99,235,0.55)',
  modal: '0px 40px 100px -20px rgba(0,0,0,0.6)',
};

export const panel: ViewStyle = {
  backgroundColor: RC.surface,
  borderWidth: 1,
  borderColor: RC.ink10,
  borderRadius: RADIUS.panel,
  boxShadow: SHADOW.panel,
};
/**
 * Has no radius of its own, unlike `panel`: who uses it adds one.
 */
export const chip: ViewStyle = { backgroundColor: RC.chip, borderWidth: 1, borderColor: RC.ink10 };

/** Without a family the text's weight chooses the face. */
export const FONT = {
  display: undefined,
  body: undefined,
  mono: 'JetBrainsMono_500Medium',
  displayTracking: -0.16,
};

/**
 * Sizes only: the face comes from `FONT` or the weight.
 */
export const TYPE = {
  pageTitle: 18,
  sectionTitle: 16,
  dialogTitle: 15,
  totalXl: 30,
  totalLg: 24,
  totalMd: 22,
  body: 13,
  bodySm: 12.5,
  label: 11,
  labelSm: 10.5,
  micro: 10,
};

/** The shop's panes have fixed colours by day and follow the theme at night. */
export const themedPaneCard = (theme: CashierTheme) => ({
  backgroundColor: theme.dark ? theme.modalSolid : RC.surface,
  borderColor: theme.dark ? theme.surfaceBorder : RC.ink10,
});
