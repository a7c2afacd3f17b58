/*
 * Checks the rules for taking a payment by calling them directly with plain values, without
 * rendering anything. The cases cover the sums offered for cash, the split of the change, the
 * question about a large change, the tick for manual methods and the tender that is recorded. The
 * last group turns payment settings into tiles and compares them as short strings.
 */
import type { PaymentCatalogEntry, PaymentMethodConfig } from '@meradin/wire/payment/paymentMethods';
import { describe, expect, test } from 'vitest';
import { translate } from '../i18n/translate';
import { bigChangeToConfirm } from './bigChange';
import { computeCashQuickTender } from './cashQuickTender';
import { computeChangeBreakdown } from './changeBreakdown';
import { manualTenderTick } from './manualTick';
import { buildMethodGroupsFromConfig, type OutletMethods, offlineGroup } from './methodGroups';
import { tenderOf } from './tenders';

// Each sum offered lies above the bill, in rising order: 50,000 starts at 55,000 and doesn't
// repeat the exact amount. A bill of zero or NaN gets no offers.
test.each([
  [0, []],
  [Number.NaN, []],
  [4_000, [5_000, 10_000, 20_000]],
  [8_000, [10_000, 20_000, 50_000]],
  [13_000, [20_000, 50_000, 100_000]],
  [23_000, [25_000, 50_000, 100_000]],
  [50_000, [55_000, 60_000, 100_000]],
  [68_000, [70_000, 100_000, 200_000]],
  [99_999, [100_000, 200_000, 300_000]],
  [112_000, [115_000, 120_000, 200_000]],
  [480_000, [485_000, 490_000, 500_000]],
  [600_000, [605_000, 610_000, 700_000]],
])('for a bill of %i guests hand over %j', (due, amounts) => {
  expect(computeCashQuickTender(due)).toEqual(amounts);
});

test('change is counted from the largest note down', () => {
  const { notes, remainder } = computeChangeBreakdown(87_650);
  expect(notes.map(({ denom, count }) => [count, denom])).toEqual([
    [1, 50_000],
    [1, 20_000],
    [1, 10_000],
    [1, 5_000],
    [1, 2_000],
    [1, 500],
    [1, 100],
  ]);
  // The notes and coins above come to 87,600, so the last 50 is reported and not rounded away.
  expect(remainder).toBe(50);
  // A negative change gives an empty split, not negative counts.
  expect(computeChangeBreakdown(-1)).toEqual({ notes: [], remainder: 0 });
});

// Zero means that nothing is asked. A large change alone isn't enough: 1,500,000 back on a bill of
// 1,500,000 passes, while 1,950,000 back on a bill of 50,000 is questioned.
test.each([
  [2_000_000, 50_000, 1_950_000],
  [1_500_000, 900_000, 0],
  [3_000_000, 1_500_000, 0],
])('%i for a bill of %i asks about a change of %i', (tendered, due, doubtful) => {
  expect(bigChangeToConfirm(tendered, due)).toBe(doubtful);
});

test.each([
  ['cash', null],
  ['manual_edc', 'card'],
  ['qris', 'money'],
  ['qris_dynamic', 'money'],
  ['gopay', 'money'],
])('%s waits for the tick %s', (method, tick) => {
  expect(manualTenderTick(method)).toBe(tick);
});

// Cash of 70,000 pays the open 50,000 and gives 20,000 back. A card payment of 30,000 leaves the
// rest open and carries no fields for cash.
test.each([
  ['cash', 70_000, { amount: 50_000, tendered_amount: 70_000, change_amount: 20_000 }],
  ['cash', 20_000, { amount: 20_000, tendered_amount: 20_000, change_amount: 0 }],
  ['edc_card', 30_000, { amount: 30_000 }],
])('%s of %i towards 50.000', (method, handedOver, tender) => {
  expect(tenderOf({ method }, handedOver, 50_000)).toEqual({ method, ...tender });
});

describe('tiles', () => {
  const config = (method: string, display_order: number, label?: string): PaymentMethodConfig => ({
    method,
    enabled: true,
    display_order,
    ...(label && { label_localized: { 'id-ID': label } }),
  });
  const bankCode = { id: 'b', name: 'QR Bank', rail_method: 'qris', enabled: true };
  const entry = (method: string, group_key: string): PaymentCatalogEntry => ({
    method,
    group_key,
    name_localized: {},
    default_sort_order: 0,
    is_provider_available: true,
    archived_at: null,
  });
  // Lists that a case leaves out are empty. The template joins methods with commas, so a group
  // reads like "ewallet Dompet: gopay,ovo".
  const tiles = (given: Partial<OutletMethods>) =>
    buildMethodGroupsFromConfig({ configs: [], catalog: [], own: [], ...given }, 'id-ID', (key) =>
      translate(key, 'ID'),
    ).map(({ key, label, methods }) => `${key} ${label}: ${methods}`);

  // The dynamic code gives way when a static one is there; alone it stays, marked as needing the
  // internet.
  test.each([
    [['qris_dynamic', 'qris'], { methods: ['qris'] }],
    [['qris_dynamic'], { methods: ['qris_dynamic'], needsInternet: true }],
  ])('without a connection %j give %j', (methods, left) => {
    expect(offlineGroup({ key: 'qris', label: 'QRIS', methods })).toMatchObject(left);
  });

  test('without settings everybody takes the usual', () => {
    // Only the key before the first space is compared, so labels may change without breaking this.
    expect(tiles({}).map((tile) => tile.split(' ')[0])).toEqual([
      'cash',
      'qris',
      'edc_card',
      'ewallet',
      'transfer',
      'bon',
    ]);
  });

  // Cash and gopay share position 5, yet cash comes first; ovo at 9 joins gopay's tile, which
  // takes gopay's label. An empty catalog limits nothing, while one that lists only cash removes
  // ovo.
  test.each<[string, Partial<OutletMethods>, string[]]>([
    ['only its own methods', { own: [bankCode] }, ['custom:b QR Bank: qris']],
    [
      'own methods that are off',
      { own: [{ ...bankCode, enabled: false }], configs: [config('cash', 1)] },
      ['cash Tunai: cash'],
    ],
    [
      'an order and names of its own',
      { configs: [config('ovo', 9), config('gopay', 5, 'Dompet'), config('cash', 5)] },
      ['cash Tunai: cash', 'ewallet Dompet: gopay,ovo'],
    ],
    [
      'methods that nobody processes',
      { configs: [config('alipay', 1), config('stored_value', 2), config('qris', 3)] },
      ['qris QRIS: qris'],
    ],
    [
      'methods that the catalog lacks',
      { configs: [config('cash', 1), config('ovo', 2)], catalog: [entry('cash', 'cash')] },
      ['cash Tunai: cash'],
    ],
  ])('an outlet with %s', (_, given, expected) => {
    expect(tiles(given)).toEqual(expected);
  });
});
