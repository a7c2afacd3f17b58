/*
 * Checks the commercial terms that a session is sold on, for open time and for packages. The cases
 * vary the category, the outlet or the package in the fixture's config and read the frozen terms
 * back. Most of the work is on the package price, which is either the list price or worked out
 * from the unit's snapshot at the start. The last cases show how outdated tills hold back the way
 * added time is sold.
 */
import { expect, test } from 'vitest';
import { aCategory, aConfig, anOutlet, aPackage } from '../config.fixture.ts';
import type { RentalCategory, RentalOutlet, RentalPackage } from '../config.ts';
import { aSnapshot, aWindow, wib } from '../session.fixture.ts';
import { buildRentalTerms } from './terms.ts';

const AT = wib('2026-03-07 20:00');
const tea = { unitPrice: 8_000, taxCode: 'PB1', taxBp: 1000, taxInclusive: false, itemId: 'tea' };

/**
 * Asks for the package "two-hours" whatever the override says, so overriding the id makes it
 * impossible to find.
 */
function termsOf(over: Partial<RentalPackage>, snapshot = aSnapshot(), outlet: Partial<RentalOutlet> = {}) {
  const config = aConfig({ packages: [aPackage(over)], outlets: [anOutlet(outlet)] });
  return buildRentalTerms(config, 'T1', 'two-hours', AT, { 'tea-1': tea }, snapshot);
}

// A minimum spend of 0 is still a minimum spend and gives an object; only a missing amount gives
// null. The basis and nett that the category leaves out become an empty string and false.
test('open time carries the category’s commercial rules', () => {
  const category = aCategory({ min_spend_amount: 0, max_pause_minutes: 15, ot_ticket_overtime: true });
  const terms = buildRentalTerms(aConfig({ categories: [category] }), 'T1', null, AT, {});
  expect(terms).toMatchObject({
    mode: 'open',
    package: null,
    minSpend: { amount: 0, basis: '', nett: false },
    maxPauseMinutes: 15,
    ticket: { roundingMinutes: 15, graceMinutes: 0, otTicketOvertime: true },
  });
  // The key itself is left out when the category names no charge, rather than being there without
  // a value.
  expect(terms).not.toHaveProperty('addedTimeCharge');
});

// A quantity of 2 becomes two entries, tea-1:1 and tea-1:2, and the same keys tie the priced list
// to the list of items.
test('a package lists each piece of its food and drink', () => {
  const terms = termsOf({ items: [{ item_variant_id: 'tea-1', qty: 2 }] });
  expect(terms.package).toMatchObject({ price: 50_000, durationMin: 120, salesDays: null });
  expect(terms.package?.items).toMatchObject([{ key: 'tea-1:1', normalAmount: 8_000 }, { key: 'tea-1:2' }]);
  expect(terms.packageItems).toEqual([
    { key: 'tea-1:1', itemVariantId: 'tea-1', itemId: 'tea' },
    { key: 'tea-1:2', itemVariantId: 'tea-1', itemId: 'tea' },
  ]);
});

// A package of kind "ticket" is refused just like an unknown one. The name "constructor" exists on
// every plain object, so the row fails unless the price lookup ignores inherited properties.
test.each<[string, string, Partial<RentalPackage>]>([
  ['unknown_reference', 'package_id', { id: 'other' }],
  ['unknown_reference', 'package_id', { kind: 'ticket' }],
  ['package_other_kelas', 'package_id', { kelas_id: 'vip' }],
  ['package_item_unpriced', 'item_variant_id', { items: [{ item_variant_id: 'constructor', qty: 1 }] }],
])('a package is refused: %s on %s', (reason, field, over) => {
  expect(() => termsOf(over)).toThrow(expect.objectContaining({ reason, field }));
});

test('a package of paid minutes costs those minutes at the start, or its list price where that can’t be told', () => {
  const paid = { price_mode: 'paid_minutes', paid_minutes: 90 };
  const held = { added_time_hold: { tills_behind: 1, min_version: '2.0' } };
  // An hour and a half at 30,000 an hour makes 45,000, in place of the list price of 50,000.
  expect(termsOf(paid)).toMatchObject({ package: { price: 45_000 }, packagePaidMinutes: 90 });
  expect(termsOf(paid, aSnapshot({ windows: [] })).package?.price).toBe(50_000);
  // The snapshot could price the minutes here, but the hold makes the terms fall back on the list
  // price.
  expect(termsOf(paid, aSnapshot(), held).package?.price).toBe(50_000);
});

// 6 March 2026 is a Friday.
test.each([
  ['before opening', '2026-03-06 09:26', 70_000],
  ['after closing', '2026-03-07 02:10', 90_000],
  ['past midnight', '2026-03-07 00:30', 90_000],
  ['before opening at the weekend', '2026-03-07 09:26', 100_000],
])('two paid hours of three cost %s what the hour costs then', (_, start, price) => {
  // Starts outside these hours still get a price: Friday 09:26 pays two hours at 35,000, and
  // Saturday 02:10 still pays the night's 45,000 and not the weekend's 50,000. The hours that are
  // paid count, not the three that are played.
  const windows = [
    aWindow('Siang', 35_000, 10, 17, { days: 31 }),
    aWindow('Malam', 45_000, 17, 2, { days: 31 }),
    aWindow('Akhir pekan', 50_000, 10, 2, { days: 96 }),
  ];
  const sold = aPackage({ duration_min: 180, price_mode: 'paid_minutes', paid_minutes: 120, price: 100_000 });
  const config = aConfig({ packages: [sold] });
  const terms = buildRentalTerms(config, 'T1', sold.id, wib(start), {}, aSnapshot({ windows }));
  expect(terms.package?.price).toBe(price);
});

// One old till turns "upfront" into "played" and marks it as held. Where the category says
// "played" anyway there is nothing to hold back, so the mark stays away.
test.each<[Partial<RentalCategory>, number, object]>([
  [{ added_time_charge: 'upfront' }, 0, { addedTimeCharge: 'upfront' }],
  [
    { added_time_charge: 'upfront' },
    1,
    { addedTimeCharge: 'played', packageExtendMode: 'hourly', addedTimeHeld: true },
  ],
  [{ added_time_charge: 'played' }, 1, { addedTimeCharge: 'played' }],
])('added time of %j with %i old tills', (rules, tills_behind, expected) => {
  const outlets = [anOutlet({ added_time_hold: { tills_behind, min_version: '2.0' } })];
  const terms = buildRentalTerms(aConfig({ categories: [aCategory(rules)], outlets }), 'T1', null, AT, {});
  const { addedTimeCharge, packageExtendMode, addedTimeHeld } = terms;
  // Going through JSON drops the keys without a value, which leaves just the terms that were
  // really set.
  expect(JSON.parse(JSON.stringify({ addedTimeCharge, packageExtendMode, addedTimeHeld }))).toEqual(expected);
});
