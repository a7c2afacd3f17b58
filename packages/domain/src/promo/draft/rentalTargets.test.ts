/*
 * Checks how rental targets resolve to units, names and a sample price, how they survive being
 * stored and read back, and what the worked example gives for several drafts. The target cases
 * share one setup with a single unit, so targets outside that unit's class exercise the fallbacks.
 */
import { describe, expect, test } from 'vitest';
import { draftFromPromotion } from './draftFromPromotion.ts';
import { emptyDraft, type PromoDraft, type RentalTargets } from './promoDraft.ts';
import { rentalPromoExample } from './rentalPromoExample.ts';
import {
  promoScopeFields,
  type RentalPromoSetup,
  rentalPromoSample,
  rentalTargetSummary,
  rentalTargetUnitIds,
} from './rentalTargets.ts';

/**
 * Arranged so that a careless lookup shows: the VIP class lists a closed window at 9 before its
 * price of 60,000, and the first outlet taxes only the other category, so the unit's own outlet
 * has to supply the 1,000.
 */
const setup: RentalPromoSetup = {
  categories: [
    { id: 'billiard', name: 'Biliar' },
    { id: 'ps', name: 'PlayStation' },
  ],
  kelas: [
    {
      id: 'vip',
      category_id: 'billiard',
      name: 'VIP',
      windows: [
        { kind: 'closed', price_per_hour: 9 },
        { kind: 'price', price_per_hour: 60_000 },
      ],
    },
    { id: 'ps5', category_id: 'ps', name: 'PS5', windows: [{ kind: 'price', price_per_hour: 15_000 }] },
  ],
  units: [{ table_id: 'table1', kelas_id: 'vip', code: 'B1', outlet_id: 'south' }],
  outlets: [
    { id: 'north', tax: [{ category_id: 'ps', pajak_hiburan_bp: 500 }] },
    { id: 'south', tax: [{ category_id: 'billiard', pajak_hiburan_bp: 1_000 }] },
  ],
};

// Each row holds the targets, the unit ids they cover, the names shown and the expected sample.
// The id "gone" matches nothing and drops out of both lists. In the row with two classes "ps5"
// comes first, yet the sample is that of "vip", because a covered unit goes before a class without
// units.
test.each<[RentalTargets, string[], string[], object | null]>([
  [{ kind: 'all', ids: [] }, ['table1'], [], { categoryName: 'Biliar', pricePerHour: 60_000, phBp: 1_000 }],
  [{ kind: 'unit', ids: ['table1', 'gone'] }, ['table1'], ['B1'], { pricePerHour: 60_000 }],
  [
    { kind: 'kelas', ids: ['ps5', 'vip'] },
    ['table1'],
    ['PlayStation PS5', 'Biliar VIP'],
    { pricePerHour: 60_000 },
  ],
  // No unit yet: the class itself, and the first outlet that taxes its category.
  [{ kind: 'category', ids: ['ps'] }, [], ['PlayStation'], { pricePerHour: 15_000, phBp: 500 }],
  [{ kind: 'kelas', ids: ['ps5'] }, [], ['PlayStation PS5'], { pricePerHour: 15_000, phBp: 500 }],
  [{ kind: 'unit', ids: ['gone'] }, [], [], null],
])('%j', (targets, unitIds, names, sample) => {
  expect(rentalTargetUnitIds(targets, setup)).toEqual(unitIds);
  expect(rentalTargetSummary(targets, setup)).toEqual({ kind: targets.kind, names, units: unitIds.length });
  // Matches only the fields that a row names, so most rows can leave out the category name.
  if (sample) expect(rentalPromoSample(targets, setup)).toMatchObject(sample);
  else expect(rentalPromoSample(targets, setup)).toBeNull();
});

test('targets are stored once each and read back', () => {
  const draft = {
    ...emptyDraft('play_pay', 'rental_time'),
    rentalTargets: { kind: 'unit' as const, ids: ['a', 'b', 'a'] },
  };
  const fields = promoScopeFields(draft);
  const targets = [
    { kind: 'unit', id: 'a' },
    { kind: 'unit', id: 'b' },
  ];
  // The repeated "a" is stored once, and the order of first appearance is kept.
  expect(fields).toEqual({ scope: 'rental_time', targets });
  const read = draftFromPromotion({ kind: 'play_pay', name: '', scope: 'rental_time', targets });
  expect(read.rentalTargets).toEqual({ kind: 'unit', ids: ['a', 'b'] });
  // An untouched rental draft covers everything and is stored as one entry without an id, while a
  // draft for an order carries no targets at all.
  expect(promoScopeFields(emptyDraft('play_pay', 'rental_time'))).toEqual({
    scope: 'rental_time',
    targets: [{ kind: 'all' }],
  });
  expect(promoScopeFields(emptyDraft('bxgy'))).toEqual({ scope: 'order' });
});

describe('worked example', () => {
  // At 40,000 an hour, 25 % off two hours takes 20,000 from 80,000, and 10 % tax on the remaining
  // 60,000 is 6,000. A fixed 500,000 is held to the base of 80,000, which leaves neither tax nor
  // anything to pay.
  test.each<[string, Partial<PromoDraft>, number, object | null]>([
    ['play_pay', {}, 0, { hours: 3, base: 120_000, off: 40_000, ph: 0, pay: 80_000 }],
    ['play_pay', { maxOffRp: '10.000' }, 1_000, { base: 120_000, off: 10_000, ph: 11_000, pay: 121_000 }],
    [
      'percent_off',
      { percent: '25' },
      1_000,
      { hours: 2, base: 80_000, off: 20_000, ph: 6_000, pay: 66_000 },
    ],
    ['fixed_off', { amountRp: '500.000' }, 1_000, { off: 80_000, ph: 0, pay: 0 }],
    ['fixed_off', {}, 0, null],
    ['bxgy', { productScope: 'all' }, 0, null],
  ])('%s %j at %i bp', (kind, fields, phBp, expected) => {
    const example = rentalPromoExample(
      { ...emptyDraft(kind, 'rental_time'), ...fields },
      { pricePerHour: 40_000, phBp },
    );
    if (expected) expect(example).toMatchObject(expected);
    else expect(example).toBeNull();
  });
});
