/*
 * Checks which coming holidays soonUnchecked still wants confirmed, and for which year it asks for
 * dates because no decree is known. Each case sets the clock and the kept holidays and compares
 * one flat list.
 */
import type { RentalHoliday } from '@meradin/domain/rental/config';
import { aConfig } from '@meradin/domain/rental/config.fixture';
import { describe, expect, test } from 'vitest';
import { soonUnchecked } from './soonUnchecked';

describe('public holidays are to be confirmed', () => {
  const config = aConfig();
  const outlet = config.outlets[0]!;
  // Marks each window of each kelas as a holiday window or as none, then returns the open dates
  // with the year as the last entry. So [null] means that nothing is asked at all.
  const soon = (is_holiday: boolean, now: string, ...holidays: RentalHoliday[]) => {
    const kelas = config.kelas.map((each) => ({
      ...each,
      windows: each.windows.map((window) => ({ ...window, is_holiday })),
    }));
    const unchecked = soonUnchecked({ ...config, kelas, holidays }, outlet, Date.parse(now));
    return [...unchecked.holidays.map(({ date }) => date), unchecked.year];
  };
  // A kept and confirmed holiday, at this outlet unless another id is given.
  const on = (date: string, source: RentalHoliday['source'], outlet_id: string | null = outlet.id) => ({
    id: date,
    outlet_id,
    date,
    name: 'Libur',
    source,
    confirmed_at: '2026-12-20T03:00:00Z',
  });

  test('only where something costs another price on holidays', () => {
    expect(soon(false, '2026-12-30T07:00:00Z')).toEqual([null]);
    expect(soon(true, '2026-12-30T07:00:00Z')).toEqual(['2027-01-01', 2027]);
  });

  test('and those of a year without a decree are asked for, until somebody has added one at this outlet', () => {
    // On 17 December the year 2027 isn't asked for yet; by the 30th it is.
    expect(soon(true, '2026-12-17T07:00:00Z')).toEqual(['2026-12-25', null]);
    // Confirming the national day takes it off the list, but 2027 is still asked for.
    expect(soon(true, '2026-12-30T07:00:00Z', on('2027-01-01', 'national'))).toEqual([2027]);
    // A manual date of 2026 doesn't settle 2027, and neither does one of another outlet. The last
    // case has both the right year and the right outlet.
    expect(soon(true, '2027-06-20T07:00:00Z', on('2026-12-31', 'manual'))).toEqual([2027]);
    expect(soon(true, '2027-06-20T07:00:00Z', on('2027-03-01', 'manual', 'another outlet'))).toEqual([2027]);
    expect(soon(true, '2027-06-20T07:00:00Z', on('2027-03-01', 'manual'))).toEqual([null]);
  });
});
