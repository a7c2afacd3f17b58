/*
 * Brings the colours of tablet and phone into one shape, so that a shared screen body needn't know
 * which of them it is drawn on. `palFromCashier` works from the theme it is handed, while
 * `palFromPhone` reads the phone's live tokens. `PT` is overwritten in place when the scheme
 * changes, so the phone's palette has to be built while rendering; one that was kept would still
 * hold the colours of the scheme before.
 */
import type { CashierTheme, ToneGroup } from './cashierTheme';
import { ACCENT_GRADIENT } from './phonePalettes';
import { PT, phoneDark } from './phoneTheme';

/**
 * Grounds and borders are transparent, so they take on some of the surface below. The ink is
 * opaque, and has to be read on that mixture.
 */
const VIOLET_LIGHT: ToneGroup = {
  bg: 'rgba(124,58,237,0.12)',
  fg: '#6D28D9',
  border: 'rgba(124,58,237,0.3)',
};
const VIOLET_DARK: ToneGroup = {
  bg: 'rgba(167,139,250,0.14)',
  fg: '#EDE9FE',
  border: 'rgba(167,139,250,0.35)',
};
const WHATSAPP_GREEN = '#16A34A';

/**
 * Colours for entering a code: its boxes and the keys. The phone derives them from its tokens, the
 * tablet's caller brings its own.
 */
export interface PadColors {
  /** The boxes of a code: empty, filled, wrong. */
  boxBorder: string;
  boxFilledBorder: string;
  boxFilledBg: string;
  dot: string;
  errorBorder: string;
  errorBg: string;
  keyBg: string;
  keyUtilBg: string;
  keyPressedBg: string;
  keyBorder: string;
  digit: string;
  util: string;
}

/** The colours of a screen body that tablet and phone share. */
export interface FormPalette {
  text: string;
  sub: string;
  muted: string;
  border: string;
  surface: string;
  sunken: string;
  chipBorder: string;
  ring: string;
  brandSoft: string;
  brandInk: string;
  onBrand: string;
  gradient: readonly [string, string];
  gold: ToneGroup;
  rose: ToneGroup;
  green: ToneGroup;
  navy: ToneGroup;
  violet: ToneGroup;
  whatsapp: string;
  /**
   * `palFromCashier` leaves both faces out, so whoever uses them must manage without.
   */
  fontDisplay?: string;
  fontBody?: string;
  /** Lists as separate cards (phone) or as plain rows (tablet). */
  cards: boolean;
  pad: PadColors;
}

/**
 * The violet follows `dark` alone and not the theme's own violet tone. `brandSoft` is the navy
 * tone's ground here, where the phone takes the theme's brand tint.
 */
export function palFromCashier(theme: CashierTheme, pad: PadColors): FormPalette {
  return {
    text: theme.text,
    sub: theme.textSub,
    muted: theme.textMuted,
    border: theme.surfaceBorder,
    surface: theme.surface,
    sunken: theme.chip,
    chipBorder: theme.chipBorder,
    ring: theme.brand,
    brandSoft: theme.tonesNavy.bg,
    brandInk: theme.brandText,
    onBrand: theme.onBrand,
    gradient: theme.gradients.brand,
    gold: theme.tonesGold,
    rose: theme.tonesRose,
    green: theme.tonesGreen,
    navy: theme.tonesNavy,
    violet: theme.dark ? VIOLET_DARK : VIOLET_LIGHT,
    whatsapp: WHATSAPP_GREEN,
    cards: false,
    pad,
  };
}

/**
 * Takes no theme: the result depends on the scheme that is applied at the moment of the call. In
 * light schemes the violet keeps the shared ground and border, but its ink is `roleOwner`, which
 * the phone derives from the theme's violet tone.
 */
export function palFromPhone(): FormPalette {
  return {
    text: PT.ink,
    sub: PT.ink60,
    muted: PT.ink40,
    border: PT.border,
    surface: PT.surface,
    sunken: PT.sunken,
    chipBorder: PT.chipBorder,
    ring: PT.acA,
    brandSoft: PT.acSoft,
    brandInk: PT.acInk,
    onBrand: PT.onAccent,
    gradient: ACCENT_GRADIENT,
    gold: { bg: PT.warningSoft, fg: PT.warningInk, border: PT.warningBorder },
    rose: { bg: PT.dangerSoft, fg: PT.dangerInk, border: PT.dangerBorder },
    green: { bg: PT.successSoft, fg: PT.successInk, border: PT.successBorder },
    navy: { bg: PT.acSoft, fg: PT.acInk, border: PT.acRing },
    violet: phoneDark() ? VIOLET_DARK : { ...VIOLET_LIGHT, fg: PT.roleOwner },
    whatsapp: WHATSAPP_GREEN,
    fontDisplay: PT.fontDisplay,
    fontBody: PT.fontBody,
    cards: true,
    pad: {
      boxBorder: PT.chipBorder,
      boxFilledBorder: PT.acInk,
      boxFilledBg: PT.acSoft,
      dot: PT.acInk,
      errorBorder: PT.dangerInk,
      errorBg: PT.dangerSoft,
      keyBg: PT.surface,
      keyUtilBg: PT.sunken,
      keyPressedBg: PT.chip,
      keyBorder: PT.border,
      digit: PT.ink,
      util: PT.ink60,
    },
  };
}
