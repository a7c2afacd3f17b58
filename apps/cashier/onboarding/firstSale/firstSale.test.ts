/*
 * Checks two pure rules by tables of cases: the steps of the first sale and when the tablet tip
 * may appear.
 */
import { expect, test } from 'vitest';
import { type FirstSaleFacts, firstSaleStepKeys } from './firstSaleSteps';
import { shouldShowTabletTip } from './tabletTipRule';

// Facts left out take their defaults, so the café with `takeaway` true gets `table`, not
// `tableOnly`. The hall has no menu either, yet expects no `addMenu`, because `isHall` is decided
// first.
test.each<[string, FirstSaleFacts, string[]]>([
  ['a counter', { payFirst: true, dineIn: false }, ['tap', 'payFirst']],
  [
    'tables only, nothing on the menu',
    { payFirst: false, dineIn: true, takeaway: false, menu: 'noMenu' },
    ['addMenu', 'tableOnly', 'orderFirst'],
  ],
  ['a café', { payFirst: false, dineIn: true }, ['tap', 'table', 'orderFirst']],
  [
    'a restaurant with a kitchen display',
    { payFirst: false, sends: true, dineIn: true },
    ['tap', 'table', 'sendFirst'],
  ],
  [
    'a billiard hall',
    { payFirst: true, dineIn: false, menu: 'noMenu', isHall: true },
    ['startUnit', 'endUnit'],
  ],
  ['a shop on a phone', { payFirst: true, dineIn: false, onPhone: true }, ['tapPhoneTpl', 'payFirst']],
  ['a laundry', { payFirst: true, dineIn: false, isIntake: true }, ['tap', 'takeIn']],
])('the first sale of %s', (_, facts, steps) =>
  expect(firstSaleStepKeys(facts)).toEqual(steps.map((step) => `firstSale.step.${step}`)),
);

// Only the first row passes; each of the others changes one argument of it, so each condition is
// shown to block alone. Null must not count as unseen.
test.each<[Parameters<typeof shouldShowTabletTip>, boolean]>([
  [[false, true, false, 'saleDone'], true],
  [[null, true, false, 'saleDone'], false],
  [[true, true, false, 'saleDone'], false],
  [[false, false, false, 'saleDone'], false],
  [[false, true, true, 'saleDone'], false],
  [[false, true, false, 'start'], false],
])('the tip about tablets with %o: %s', (facts, shown) => expect(shouldShowTabletTip(...facts)).toBe(shown));
