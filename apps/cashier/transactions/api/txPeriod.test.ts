/*
 * Checks the bounds of each period against one fixed moment, so the results don't depend on the
 * day they run.
 */
import { expect, test } from 'vitest';
import { type TxPeriod, txPeriodRange } from './txPeriod';

/**
 * Already 06:30 on 1 January at UTC+7, so today began at 17:00Z on 31 December.
 */
const now = Date.parse('2026-12-31T23:30:00Z');

test.each<[TxPeriod, string | null, string, string]>([
  ['today', null, '2026-12-31T17:00:00.000Z', '2027-01-01T17:00:00.000Z'],
  ['yesterday', null, '2026-12-30T17:00:00.000Z', '2026-12-31T17:00:00.000Z'],
  ['7d', null, '2026-12-25T17:00:00.000Z', '2027-01-01T17:00:00.000Z'],
  ['30d', null, '2026-12-02T17:00:00.000Z', '2027-01-01T17:00:00.000Z'],
  ['shift', null, '2026-12-31T17:00:00.000Z', '2027-01-01T17:00:00.000Z'],
  ['shift', '2026-12-31T12:00:00Z', '2026-12-31T12:00:00Z', '2027-01-01T17:00:00.000Z'],
])('%s since %s', (period, shift, from, to) => {
  expect(txPeriodRange(period, now, shift)).toEqual({ from, to, window: 'settled' });
});

// At UTC-1 it is still 22:30 on 31 December, a day begun at 01:00Z.
test('the day of an outlet turns by its own clocks', () => {
  expect(txPeriodRange('today', now, null, -60)?.from).toBe('2026-12-31T01:00:00.000Z');
  expect(txPeriodRange('ever' as TxPeriod, now)).toBeNull();
});
