/*
 * Checks which decreed holidays are proposed to a business, and when a setting is reported as held
 * back by old tills.
 */
import { expect, test } from 'vitest';
import { rentalAddedTimeHoldNote } from './choices.ts';
import { rentalHolidayProposals, rentalHolidaysOf } from './holidays.ts';

test('proposes the holidays that the business doesn’t have for all its outlets', () => {
  const ids = ['a', 'b', 'c'][Symbol.iterator]();
  const newId = () => ids.next().value ?? 'later';
  // A null outlet means all outlets. The Christmas row belongs to one outlet only, so that date is
  // still proposed.
  const independence = { date: '2026-08-17', outlet_id: null };
  const proposals = rentalHolidayProposals(
    [independence, { date: '2026-12-25', outlet_id: 'o1' }],
    2026,
    newId,
  );
  // 25 days are listed for 2026, less the one already known.
  expect(proposals).toHaveLength(24);
  expect(proposals.map(({ date }) => date)).not.toContain('2026-08-17');
  // The third proposal has the third id: ids are drawn in date order, one for each day proposed.
  expect(proposals[2]).toEqual({
    id: 'c',
    outlet_id: null,
    date: '2026-02-16',
    name: 'Cuti bersama Tahun Baru Imlek',
    source: 'cuti_bersama',
    confirmed_at: null,
  });
  // Without a decree nothing is proposed, even though the fixed dates are known.
  expect(rentalHolidayProposals([], 2027, newId)).toEqual([]);
  // Nobody has to wait for the decree to know when New Year is.
  expect(rentalHolidaysOf(2027)[0]).toMatchObject({ date: '2027-01-01', source: 'national' });
});

test.each([
  ['added_time_charge', undefined, 2, true],
  ['added_time_charge', 'upfront', 2, true],
  ['added_time_charge', 'played', 2, false],
  ['package_extend_mode', 'choose', 2, true],
  ['package_extend_mode', 'hourly', 2, false],
  ['rounding_minutes', undefined, 2, false],
  ['added_time_charge', undefined, 0, false],
])('%s %s with %i old tills is held back: %s', (key, value, tills_behind, held) => {
  const note = rentalAddedTimeHoldNote({ tills_behind, min_version: '5.2' }, key, value);
  expect(note).toEqual(held ? { version: '5.2', n: tills_behind } : null);
});
