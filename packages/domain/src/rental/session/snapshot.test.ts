/*
 * Checks the pricing terms that a unit is frozen with at the start of a session. Each case changes
 * a part of the fixture's config, builds the snapshot of T1 at one fixed instant and looks at the
 * fields that part decides. The refusals at the top follow the order in which the unit's
 * references are looked up, and the last case covers the snapshot for a move.
 */
import { expect, test } from 'vitest';
import { aCategory, aConfig, aKelas, anOutlet } from '../config.fixture.ts';
import type { RentalConfig, RentalHoliday } from '../config.ts';
import { wib } from '../session.fixture.ts';
import { buildRentalMoveSnapshot, buildRentalSnapshot } from './snapshot.ts';

const AT = wib('2026-08-16 20:00');
const taxed = { settings: { pajak_hiburan_collect: true } };

// Each row breaks one link in the chain from unit to class, category and outlet. The last row
// leaves the chain whole but collects a tax for which the category has no rate.
test.each<[string, string, Partial<RentalConfig>]>([
  ['unit_not_rental', 'table_id', { units: [] }],
  ['unknown_reference', 'kelas_id', { kelas: [] }],
  ['unknown_reference', 'category_id', { categories: [] }],
  ['not_fnb_outlet', 'outlet_id', { outlets: [anOutlet({ vertical: 'retail' })] }],
  ['pajak_hiburan_missing', 'pajak_hiburan_bp', { outlets: [anOutlet(taxed)] }],
])('a unit that can’t be priced is refused: %s on %s', (reason, field, over) => {
  expect(() => buildRentalSnapshot(aConfig(over), 'T1', AT)).toThrow(
    expect.objectContaining({ name: 'RentalConfigError', code: 'rental_config_invalid', reason, field }),
  );
});

// T1 is listed twice here, and the second entry, with the class vip, decides. A lookup from the
// front would return the first one's class.
test('of several entries with one id the last one prices the unit', () => {
  const { units } = aConfig();
  const config = aConfig({
    units: [...units, { ...units[0]!, kelas_id: 'vip' }],
    kelas: [aKelas(), aKelas({ id: 'vip' })],
  });
  expect(buildRentalSnapshot(config, 'T1', AT).kelasId).toBe('vip');
});

test('the entertainment tax is that of the category, where the outlet collects it', () => {
  const tax = [{ category_id: 'billiard', pajak_hiburan_bp: 1000, bapenda_confirmed_at: null }];
  // The rate of 1000 is on file in both calls. Only the settings differ, so the 0 shows that a
  // rate alone isn't enough to charge it.
  const rateOf = (outlet: object) =>
    buildRentalSnapshot(aConfig({ outlets: [anOutlet({ tax, ...outlet })] }), 'T1', AT).pajakHiburanBp;
  expect([rateOf(taxed), rateOf({})]).toEqual([1000, 0]);
});

// The first two rows set the business the other way round from the category, to show that the
// category wins. Only "tenant" takes the answer from the business.
test.each([
  ['include', false, true],
  ['exclude', true, false],
  ['tenant', true, true],
])('prices that say "%s" in a business of %s', (prices_include_tax, tenant_prices_include_tax, expected) => {
  const config = aConfig({ categories: [aCategory({ prices_include_tax })], tenant_prices_include_tax });
  expect(buildRentalSnapshot(config, 'T1', AT).pricesIncludeTax).toBe(expected);
});

test('a snapshot keeps the confirmed holidays near its start', () => {
  const holiday = (date: string, over: Partial<RentalHoliday> = {}): RentalHoliday => ({
    id: date,
    outlet_id: null,
    date,
    name: '',
    source: 'national',
    confirmed_at: '2026-01-01T00:00:00.000Z',
    ...over,
  });
  // For a start on 16 August, the days from the 15th to the 19th count. The 19th is the last that
  // fits and the 22nd is too late, the 18th isn't confirmed, the 16th belongs to another outlet,
  // and the two entries for the 17th become one.
  const holidays = [
    holiday('2026-08-19'),
    holiday('2026-08-17'),
    holiday('2026-08-17', { outlet_id: 'jakarta' }),
    holiday('2026-08-18', { confirmed_at: null }),
    holiday('2026-08-16', { outlet_id: 'bandung' }),
    holiday('2026-08-22'),
  ];
  expect(buildRentalSnapshot(aConfig({ holidays }), 'T1', AT).holidays).toEqual(['2026-08-17', '2026-08-19']);
});

test('a class without prices of its own is charged like the class it follows', () => {
  const kelas = [
    aKelas({ id: 'leader' }),
    aKelas({ windows: [], follows_kelas_id: 'leader', follows_offset: 5_000 }),
  ];
  const { windows } = buildRentalSnapshot(aConfig({ kelas }), 'T1', AT);
  // The 35,000 already contains the offset of 5,000 on top of the leader's price.
  expect(windows).toMatchObject([{ name: 'Normal', pricePerHour: 35_000, memberPricePerHour: null }]);
});

test('a move never shifts the business day of a session', () => {
  // The session runs with 300 while the outlet's config now says 60. The move has to keep the 300.
  const current = { ...buildRentalSnapshot(aConfig(), 'T1', AT), dayCutoffMin: 300 };
  const config = aConfig({ outlets: [anOutlet({ day_cutoff_min: 60 })] });
  expect(buildRentalMoveSnapshot(config, 'T1', AT, current).dayCutoffMin).toBe(300);
});
