/*
 * Checks the rules of dated deals with small histories in which today is 2026-03-10. The helpers
 * build a settings version, a rate and the whole commission, so that each test spells out just
 * what matters to it. The tests go through changing a rule, finding whose own rate gets beaten,
 * and listing and calling off what is planned.
 */
import type { CommissionRate, CommissionSettings, OutletCommission } from '@meradin/wire/service/commission';
import { expect, test } from 'vitest';
import { calledOff, changedRules, nextAfter, plannedRates, plannedRules, ratesBeaten } from './dealRules';

/**
 * The defaults give 30% on services and nothing on goods. They leave materials_deducted out, which
 * one test below relies on.
 */
const version = (
  seq: number,
  effective_from: string,
  part: Partial<CommissionSettings>,
): CommissionSettings => ({
  id: `v${seq}`,
  outlet_id: 'o',
  seq,
  effective_from,
  base: 'before_discount',
  default_kind: 'percent',
  default_value: 3000,
  asisten_kind: 'none',
  asisten_value: 0,
  asisten_source: 'shop',
  goods_kind: 'none',
  goods_value: 0,
  ...part,
});
/**
 * A value of 0 makes the kind none, which is how a rate is ended from a given day.
 */
const rate = (
  seq: number,
  staff_id: string | null,
  item_id: string | null,
  value: number,
  from = '2026-01-01',
) =>
  ({
    id: `r${seq}`,
    outlet_id: 'o',
    seq,
    effective_from: from,
    staff_id,
    item_id,
    kind: value > 0 ? 'percent' : 'none',
    value,
  }) satisfies CommissionRate;
/**
 * The functions tested here read history and today; current is there to complete the type.
 */
const deal = (settings: CommissionSettings[], rates: CommissionRate[] = []): OutletCommission => ({
  today: '2026-03-10',
  current: { settings: settings[0] ?? null, rates },
  history: { settings, rates },
});

test('changes one rule of the deal that holds on the chosen day, and says which version was seen', () => {
  const versions = [
    version(1, '2026-01-01', { goods_kind: 'percent', goods_value: 500 }),
    version(2, '2026-04-01', { default_value: 5000 }),
  ];
  const change = { default_kind: 'percent', default_value: 4000 } as const;
  // The base is v2, the highest seq, although it begins later. The goods value of 500 comes from
  // v1, which is in force on 2026-03-01, and that day lies before today.
  expect(changedRules(deal(versions), '2026-03-01', change)).toMatchObject({
    based_on_id: 'v2',
    confirm_backdate: true,
    default_value: 4000,
    goods_value: 500,
  });
  expect(nextAfter(versions, '2026-03-01')).toBe('2026-04-01');
  // Without any version the remaining rules fall back to their defaults, and a start today needs
  // no confirming.
  expect(changedRules(deal([]), '2026-03-10', change)).toMatchObject({
    based_on_id: null,
    confirm_backdate: false,
    goods_kind: 'none',
    asisten_source: 'shop',
  });
});

test('asks for those whose own rate a new one for a service would lower or raise', () => {
  const people = ['andi', 'budi', 'candra', 'dewi'].map((id) => ({ id }));
  const own = [
    ...[rate(1, 'andi', null, 5000), rate(2, 'budi', null, 2000)],
    // One has a rate for this very service, another one's own has ended.
    ...[rate(3, 'candra', null, 5000), rate(4, 'candra', 'smoothing', 6000)],
    ...[rate(5, 'dewi', null, 5000), rate(6, 'dewi', null, 0, '2026-02-01')],
  ];
  const beaten = (rates: CommissionRate[]) =>
    ratesBeaten(deal([], rates), people, 'smoothing', '2026-03-10', { kind: 'percent', value: 2000 });
  // Budi's own 2000 equals the new rate, Candra has one for smoothing itself and Dewi's ended in
  // February, so Andi alone is left.
  expect(beaten(own)).toEqual([{ person: { id: 'andi' }, kind: 'percent', value: 5000 }]);
  // A rate for smoothing that holds for everybody is in force already, so nobody is asked again.
  expect(beaten([...own, rate(7, null, 'smoothing', 3000)])).toEqual([]);
});

test('what begins on a later day is told, each with what it takes to call it off', () => {
  const versions = [
    version(1, '2026-01-01', {}),
    version(2, '2026-04-01', { goods_kind: 'percent', goods_value: 500 }),
    version(3, '2026-05-01', { goods_kind: 'percent', goods_value: 500, default_value: 5000 }),
  ];
  const rates = [rate(1, null, 'cut', 700, '2026-03-11'), rate(2, null, 'cut', 0, '2026-06-01')];
  const commission = deal(versions, rates);
  // Version 3 repeats the goods rule of version 2, so 2026-05-01 isn't listed for these fields.
  expect(plannedRules(commission, ['goods_kind', 'goods_value'])).toMatchObject([
    { from: '2026-04-01', rules: { goods_value: 500 }, before: { goods_kind: 'none', goods_value: 0 } },
  ]);
  // No version names materials_deducted, and that reads as false instead of as a change.
  expect(plannedRules(commission, ['default_value', 'materials_deducted'])).toMatchObject([
    { from: '2026-05-01', before: { default_value: 3000, materials_deducted: false } },
  ]);
  expect(
    plannedRates(commission, null, 'cut').map(({ from, rate, before }) => [from, rate.value, before.value]),
  ).toEqual([
    ['2026-03-11', 700, 0],
    ['2026-06-01', 0, 700],
  ]);
  // Andi was to keep his half, Budi gets something else for it.
  const besides = [
    rate(3, 'andi', null, 5000),
    rate(4, 'andi', 'cut', 5000, '2026-03-11'),
    rate(5, 'budi', 'cut', 900, '2026-03-11'),
  ];
  const none = { item_id: 'cut', kind: 'none', value: 0 };
  // Andi's 5000 for the cut matches his own general rate and goes along with it. Budi's 900
  // matches none of his, so it stays.
  expect(calledOff(deal(versions, [...rates, ...besides]), null, 'cut', '2026-03-11')).toEqual([
    { ...none, staff_id: null },
    { ...none, staff_id: 'andi' },
  ]);
});
