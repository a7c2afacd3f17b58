/*
 * Checks how an outlet's tax status follows from its collect setting, its tax entries and the
 * categories it rents out. The fixtures give the outlet jakarta one unit in each of two
 * categories, so both need an entry before the status can settle. The table runs each case through
 * the status and through the question whether someone must act.
 */
import { expect, test } from 'vitest';
import { aCategory, aConfig, aKelas, anOutlet } from '../config.fixture.ts';
import type { RentalConfig } from '../config.ts';
import { rentalPajakNeedsAction, rentalPajakStatus, rentalRentedCategoryIds } from './pajakStatus.ts';

const categories = [aCategory(), aCategory({ id: 'karaoke' })];
const kelas = [aKelas(), aKelas({ id: 'room', category_id: 'karaoke' })];
const units = ['regular', 'room'].map((kelas_id) => {
  return { table_id: kelas_id, outlet_id: 'jakarta', code: '', kelas_id, maintenance_at: null };
});

/**
 * Confirmed unless null is passed; only a collecting outlet needs the confirmation.
 */
const entry = (
  category_id: string,
  pajak_hiburan_bp: number,
  bapenda_confirmed_at: string | null = '2026-01-02',
) => {
  return { category_id, pajak_hiburan_bp, bapenda_confirmed_at };
};

function statusOf(pajak_hiburan_collect: boolean, tax: RentalConfig['outlets'][number]['tax']) {
  const outlet = anOutlet({ settings: { pajak_hiburan_collect }, tax });
  return rentalPajakStatus(aConfig({ categories, kelas, units, outlets: [outlet] }), 'jakarta');
}

// The spa entry is ignored because no unit belongs to that category, so the highest rate is 4,000
// and not 9,000. Without collecting, an unconfirmed entry of 0 is answer enough, but a category
// with no entry still leaves the outlet unsettled.
test.each([
  [
    'rates for all',
    true,
    [entry('billiard', 1_000), entry('karaoke', 4_000), entry('spa', 9_000)],
    { kind: 'collecting', minBp: 1_000, maxBp: 4_000 },
  ],
  ['a rate is missing', true, [entry('billiard', 1_000, null)], { kind: 'broken', categoryIds: ['karaoke'] }],
  [
    'a rate isn’t confirmed',
    true,
    [entry('billiard', 1_000), entry('karaoke', 4_000, null)],
    { kind: 'unsettled' },
  ],
  [
    'not collecting',
    false,
    [entry('billiard', 0, null), entry('karaoke', 0, null)],
    { kind: 'notCollecting' },
  ],
  ['not asked about karaoke', false, [entry('billiard', 0, null)], { kind: 'unsettled' }],
])('%s', (_, collects, tax, status) => {
  expect(statusOf(collects, tax)).toEqual(status);
  expect(rentalPajakNeedsAction(statusOf(collects, tax))).toBe(['broken', 'unsettled'].includes(status.kind));
});

// The first unit alone is in the class regular, which leaves billiard; bandung has no units and
// gets both categories.
test('an outlet without units answers for every category', () => {
  const config = aConfig({ categories, kelas, units });
  expect(rentalRentedCategoryIds({ ...config, units: units.slice(0, 1) }, 'jakarta')).toEqual(['billiard']);
  expect(rentalRentedCategoryIds(config, 'bandung')).toEqual(['billiard', 'karaoke']);
  expect(rentalPajakStatus(config, 'bandung')).toEqual({ kind: 'unsettled' });
});
