/*
 * Measures how well inks stand out from their fills in each scheme of tablet and phone, by the
 * contrast formula of WCAG. `pairs` collects named colour pairs from both palettes, `contrast`
 * flattens transparent ones onto the scheme's frame ground and compares luminances, and the test
 * lists what stays below 4.5. A new ink or fill is only checked once it is added to `pairs`.
 */
import { expect, test } from 'vitest';
import { phonePalette } from './phonePalettes';
import { SCHEME_IDS, themeFor } from './schemes';

type Rgb = [number, number, number];

/**
 * Takes "#" with six digits, or rgb() and rgba(): '#2563EB' gives 37, 99, 235. Without a fourth
 * number the colour is opaque.
 */
function parse(color: string): { rgb: Rgb; alpha: number } {
  if (color.startsWith('#')) {
    return { rgb: [1, 3, 5].map((at) => Number.parseInt(color.slice(at, at + 2), 16)) as Rgb, alpha: 1 };
  }
  const [r = 0, g = 0, b = 0, alpha = 1] = color.match(/[\d.]+/g)!.map(Number);
  return { rgb: [r, g, b], alpha };
}

/**
 * What the eye gets when a colour lies on an opaque ground: black at alpha 0.5 over white gives
 * 127.5 in each channel.
 */
function over(color: string, ground: Rgb): Rgb {
  const { rgb, alpha } = parse(color);
  return rgb.map((channel, i) => channel * alpha + ground[i]! * (1 - alpha)) as Rgb;
}

function luminance(rgb: Rgb): number {
  const [r = 0, g = 0, b = 0] = rgb.map((channel) => {
    const c = channel / 255;
    return c <= 0.03928 ? c / 12.92 : ((c + 0.055) / 1.055) ** 2.4;
  });
  return 0.2126 * r + 0.7152 * g + 0.0722 * b;
}

/**
 * The fill is laid on what is behind it first, then the ink on the result, because both may be
 * transparent. Sorting puts the darker one below, so light on dark counts like dark on light:
 * black and white give 1.05 / 0.05 = 21.
 */
function contrast(ink: string, fill: string, behind: string): number {
  const ground = over(fill, parse(behind).rgb);
  const [low = 0, high = 0] = [luminance(over(ink, ground)), luminance(ground)].sort((a, b) => a - b);
  return (high + 0.05) / (low + 0.05);
}

/** Pairs of an ink and the fill it is read on. */
const pairs = (scheme: (typeof SCHEME_IDS)[number]): Record<string, [string, string]> => {
  const t = themeFor(scheme);
  const p = phonePalette(scheme);
  const found: Record<string, [string, string]> = {
    chosen: [t.onChosen, t.chosen],
    active: [t.activeText, t.active],
    activeAccent: [t.onActiveAccent, t.activeAccent],
    brandOnTint: [t.brandText, t.brandTint],
    main: [t.gradients.onBrand, t.gradients.brand[0]],
    danger: [t.onTone, t.tonesRose.fg],
    phoneChosen: [p.onInk, p.inkFill],
    phoneGold: [p.onGold, p.gold],
    phoneAmber: [p.onBadgeAmber, p.badgeAmber],
    phoneDeep: [p.successDeep, p.successSoft],
    paper: [p.paperInk2, p.paper],
    paperAccent: [p.acOnPaper, p.paper],
  };
  for (const name of [
    'tonesGold',
    'tonesRose',
    'tonesGreen',
    'tonesNavy',
    'tonesSteel',
    'tonesViolet',
  ] as const) {
    found[name] = [t[name].fg, t[name].bg];
    found[`${name} on a card`] = [t[name].fg, t.surface];
  }
  for (const ground of [
    'surface',
    'frameBg',
    'chip',
    'inputBg',
    'modalSurface',
    'modalSolid',
    'hoverBg',
  ] as const) {
    for (const ink of ['text', 'textSub', 'textMuted', 'brandText'] as const) {
      found[`${ink} on ${ground}`] = [t[ink], t[ground]];
    }
  }
  for (const ink of ['danger', 'warning', 'success', 'costAmber', 'roleOwner', 'badgeWeightInk'] as const) {
    found[`phone ${ink}`] = [p[ink], p.surface];
  }
  return found;
};

test.each(SCHEME_IDS)('every text of %s can be read on its ground', (scheme) => {
  const { frameBg } = themeFor(scheme);
  const pale = Object.entries(pairs(scheme))
    .map(([name, [ink, fill]]) => ({ name, ratio: contrast(ink, fill, frameBg) }))
    .filter(({ ratio }) => ratio < 4.5)
    .map(({ name, ratio }) => `${name}: ${ratio.toFixed(2)}`);
  // Compared as a list, so that a failure names every pale pair with its ratio, not just the
  // first.
  expect(pale).toEqual([]);
});
