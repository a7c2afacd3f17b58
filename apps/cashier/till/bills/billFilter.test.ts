/*
 * Checks the order of the filter rules and both sides of the one-hour limit against a fixed time.
 */
import type { OrderLine } from '@meradin/wire/bills/orders';
import { expect, test } from 'vitest';
import { billFilterOf } from './billFilter';

const NOW = Date.parse('2026-05-04T12:00:00Z');
const lines = [{ kitchen_state: 'served' } as OrderLine];

// 59 minutes is not yet long, and 61 minutes is long even with a printed bill. An unreadable time
// parses to NaN, which is never greater than the limit.
test.each([
  ['2026-05-04T11:01:00Z', undefined, 'open'],
  ['2026-05-04T11:01:00Z', '2026-05-04T11:50:00Z', 'printed'],
  ['2026-05-04T10:59:00Z', '2026-05-04T11:50:00Z', 'long'],
  ['no time', undefined, 'open'],
])('a bill of %s, printed %s, is “%s”', (opened_at, bill_check_printed_at, filter) => {
  expect(billFilterOf({ opened_at, lines, bill_check_printed_at }, NOW)).toBe(filter);
});
