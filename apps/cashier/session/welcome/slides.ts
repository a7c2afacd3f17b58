/*
 * Turns short plans into the translated slides of the onboarding, and tells where its next button
 * leads. A plan holds only a key stem and icon names; the texts are looked up when the slides are
 * asked for, in the language of the `t` that is passed in.
 */
import type { Translate } from '../../i18n/translate';

/** What a slide speaks of; "mixed" has something for everybody. */
export type IntroKind = string;

export interface OnboardingSlide {
  kicker: string;
  title: string;
  body: string;
  /** Names its demo card. */
  icon: string;
  chips: { icon: string; label: string }[];
}

type SlidePlan = readonly [stem: string, art: string, chipA: string, chipB: string];

const FNB: readonly SlidePlan[] = [
  ['fnb.1', 'meja', 'meja', 'bag'],
  ['fnb.2', 'pesanan', 'fire', 'check'],
  ['fnb.3', 'wallet', 'qr', 'split'],
];
const RETAIL: readonly SlidePlan[] = [
  ['retail.1', 'scan', 'scan', 'scale'],
  ['retail.2', 'stok', 'stok', 'bolt'],
  ['retail.3', 'member', 'crown', 'note'],
];
const SERVICE: readonly SlidePlan[] = [
  ['service.1', 'wallet', 'check', 'qr'],
  ['service.2', 'petugas', 'user', 'cash'],
  ['service.3', 'stok', 'note', 'bolt'],
];
/**
 * Borrows the first slide of the other sets, so a change to one of those shows up here as well.
 */
const MIXED: readonly SlidePlan[] = [FNB[0]!, RETAIL[0]!, SERVICE[0]!, ['rental.1', 'sewa', 'clock', 'cash']];
const SETS = new Map([
  ['retail', RETAIL],
  ['service', SERVICE],
  ['mixed', MIXED],
]);

/**
 * A kind without a set of its own gets the FNB slides, and so does 'fnb' itself. The stem 'fnb.1'
 * with the part 'title' reads `phone.onboarding.slide.fnb.1.title`; each stem needs all five parts
 * in the translations.
 */
export const onboardingSlides = (kind: IntroKind, t: Translate): OnboardingSlide[] =>
  (SETS.get(kind) ?? FNB).map(([stem, icon, chipA, chipB]) => {
    const text = (part: string) => t(`phone.onboarding.slide.${stem}.${part}`);
    return {
      kicker: text('kicker'),
      title: text('title'),
      body: text('body'),
      icon,
      chips: [
        { icon: chipA, label: text('chipA') },
        { icon: chipB, label: text('chipB') },
      ],
    };
  });

/** Where the next button leads; `done` at the last one. */
export const onboardingNext = (index: number, count: number): { index: number; done: boolean } =>
  index >= count - 1 ? { index, done: true } : { index: index + 1, done: false };
