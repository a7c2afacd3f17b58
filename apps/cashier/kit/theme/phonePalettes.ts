import type { CashierTheme, SchemeId } from './cashierTheme';
import { SCHEME_IDS, themeFor } from './schemes';

/** The main button's fill, the same in every scheme. */
export const ACCENT_GRADIENT = themeFor('solid-light').gradients.brand;

/** The phone's colours and faces, named by role. An empty face leaves the choice to the text's weight. */
export type PhoneTheme = ReturnType<typeof phoneThemeOf>;

/** Derived, so that phone and tablet cannot drift apart. */
function phoneThemeOf(theme: CashierTheme) {
  const { dark, tonesGold, tonesRose, tonesGreen, tonesNavy, tonesViolet } = theme;
  const [acA, acB] = ACCENT_GRADIENT;
  return {
    /** Headings, labels and buttons. */
    fontDisplay: '',
    /** Large titles and big figures. */
    fontDisplayX: 'PlusJakartaSans_800ExtraBold',
    fontBody: '',
    fontMono: 'JetBrainsMono_500Medium',

    /** Texts and icons from strongest to faintest; `ink20` is for off states only, never for text. */
    ink: theme.text,
    ink60: theme.textSub,
    ink40: theme.textMuted,
    ink30: theme.textMuted,
    ink20: theme.chipBorder,
    /** What is chosen among equals. */
    inkFill: theme.chosen,
    onInk: theme.onChosen,

    // Glass lets the backdrop of the frame through.
    bg: theme.glass ? (dark ? 'rgba(11,18,32,0.5)' : 'rgba(237,241,246,0.5)') : theme.frameBg,
    surface: theme.surface,
    surface2: theme.modalSolid,
    /** The lifted segment of a control that is filled with `sunken`, and its shadow. */
    raised: theme.raised,
    liftShadow: theme.liftShadow,
    /** Wells, tracks and utility keys. */
    sunken: theme.chip,
    sheet: theme.modalSurface,
    /** A slip drawn on screen is white in every scheme, like the printed one. */
    paper: '#FFFFFF',
    paperInk: '#0F172A',
    paperInk2: '#5B6B82',

    border: theme.surfaceBorder,
    borderStrong: theme.chipBorder,
    chip: theme.chip,
    chipBorder: theme.chipBorder,

    acA,
    acB,
    acDeep: '#1E40AF',
    acInk: theme.brandText,
    acSoft: theme.brandTint,
    acRing: tonesNavy.border,
    acOnPaper: '#1D4ED8',
    onAccent: theme.onBrand,

    danger: dark ? '#F4476A' : '#E11D48',
    dangerInk: tonesRose.fg,
    dangerSoft: tonesRose.bg,
    dangerBorder: tonesRose.border,
    warning: dark ? '#D97706' : '#B45309',
    warningInk: tonesGold.fg,
    warningSoft: tonesGold.bg,
    warningBorder: tonesGold.border,
    success: dark ? '#10A674' : '#047857',
    successInk: tonesGreen.fg,
    successSoft: tonesGreen.bg,
    successBorder: tonesGreen.border,
    successDeep: dark ? '#A7F3D0' : '#064E3B',

    gold: '#FCD34D',
    goldHi: '#FDE68A',
    onGold: '#78350F',
    badgeAmber: '#FBBF24',
    onBadgeAmber: '#451A03',
    badgeWeightInk: tonesNavy.fg,
    costAmber: tonesGold.fg,
    heroRefundBar: tonesRose.border,
    heroRefundOutline: tonesRose.border,
    roleOwner: tonesViolet.fg,
  };
}

const palettes = Object.fromEntries(
  SCHEME_IDS.map((scheme) => [scheme, phoneThemeOf(themeFor(scheme))]),
) as Record<SchemeId, PhoneTheme>;

export const phonePalette = (scheme: SchemeId): PhoneTheme => palettes[scheme];

/** What lies behind the whole phone; a scheme without an entry has nothing there. */
export const PHONE_FRAME_GRADIENT: Partial<Record<SchemeId, readonly [string, string, ...string[]]>> =
  Object.fromEntries(SCHEME_IDS.map((scheme) => [scheme, themeFor(scheme).frameGradient]));
