/** Fixed colours of the brand. Screens take theirs from the theme; the names say nothing about the colour. */
const merah = {
  DEFAULT: '#2563EB',
  deep: '#1D4ED8',
  soft: '#EFF6FF',
  bright: '#3B82F6',
  100: '#DBEAFE',
  700: '#1E40AF',
};
const navy = { DEFAULT: '#1E3A8A', deep: '#172554', soft: '#DBEAFE' };
const gold = { DEFAULT: '#0EA5E9', soft: '#E0F2FE', deep: '#0369A1' };
const success = { DEFAULT: '#117A3F', soft: '#DDF1E3', deep: '#0B5C2F' };
const selected = { soft: '#FEF3C7', DEFAULT: '#D97706', deep: '#92400E' };
const danger = { DEFAULT: '#C8242C', soft: '#FAD9DC', deep: '#7A1018' };
/**
 * The smaller the number, the paler the ink: 60 still serves as text colour in "text-ink-60", 5 is
 * nearly white.
 */
const ink = { DEFAULT: '#0F172A', 60: '#475569', 40: '#64748B', 20: '#CBD5E1', 10: '#E2E8F0', 5: '#F1F5F9' };

/**
 * What class names can be made of. `DEFAULT` is the shade of a name without an ending, as in
 * "text-ink". Some entries are second names for the same object: a change to `gold` also changes
 * `turmeric`, and one to `success` changes `palm`.
 */
const classColors = {
  merah,
  navy,
  gold,
  success,
  danger,
  ink,
  paper: '#FFFFFF',
  cream: { DEFAULT: '#F7F9FC', 2: '#EEF2F8' },
  line: { DEFAULT: ink[10], strong: ink[20] },
  kitchen: { 0: ink[5], 1: ink[10], deep: ink.DEFAULT },
  terracotta: { DEFAULT: merah.DEFAULT, 50: merah.soft, 100: merah[100], 600: merah.deep, 700: merah[700] },
  palm: success,
  turmeric: gold,
  deepred: danger,
  teal: { DEFAULT: navy.DEFAULT, soft: navy.soft },
};

/**
 * `selected` is added only here, so code can use it but the preset below makes no class names of
 * it.
 */
export const colors = { ...classColors, selected };

export const shadows = {
  warm: '0 1px 2px rgba(15,23,42,0.04), 0 4px 12px rgba(15,23,42,0.06)',
  warmlg: '0 2px 4px rgba(15,23,42,0.05), 0 12px 28px rgba(15,23,42,0.10)',
  press:
    'inset 0 1px 0 rgba(255,255,255,0.22), 0 1px 2px rgba(15,23,42,0.06), 0 6px 16px rgba(211,32,39,0.28)',
  card: '0 1px 0 rgba(15,23,42,0.04), 0 2px 4px rgba(15,23,42,0.05), 0 12px 28px rgba(15,23,42,0.08)',
  ticket: '0 1px 0 rgba(15,23,42,0.04), 0 2px 4px rgba(15,23,42,0.05), 0 10px 24px rgba(15,23,42,0.08)',
};

export const primaryGradient = 'linear-gradient(180deg, #E0353C 0%, #A81820 100%)';
export const focusRing = '0 0 0 3px rgba(211,32,39,0.35)';

/**
 * In order of preference. Names with blanks carry their own quotes, because the strings go into
 * CSS as they are.
 */
export const fontFamilies = {
  display: ['"Plus Jakarta Sans"', 'system-ui', 'sans-serif'],
  ui: ['Inter', 'system-ui', 'sans-serif'],
  mono: ['"JetBrains Mono"', 'ui-monospace', 'monospace'],
};

/**
 * Asks for the three families named above. A weight that isn't listed here isn't loaded, and the
 * browser makes do with another; with `display=swap` texts show in a fallback face until theirs
 * arrives.
 */
export const googleFontsUrl =
  'https://fonts.googleapis.com/css2?family=Inter:wght@400;500;600;700&family=JetBrains+Mono:wght@500;600;700&family=Plus+Jakarta+Sans:wght@500;600;700;800&display=swap';

/** Figures of equal width, for columns of amounts. */
export const tabularNumbersStyle = { fontVariantNumeric: 'tabular-nums', fontFeatureSettings: '"tnum" 1' };

/**
 * The names end in 2 so that, under `extend`, they stand beside the usual "md" or "lg" instead of
 * replacing them.
 */
export const radii = { sm2: '8px', md2: '12px', lg2: '16px', xl2: '24px' };

/** For pages that are styled by class names, such as "rounded-md2 text-ink-60". */
export const styleClassPreset = {
  theme: {
    extend: { colors: classColors, fontFamily: fontFamilies, boxShadow: shadows, borderRadius: radii },
  },
};
