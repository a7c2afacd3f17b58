/*
 * Checks how a batch is written as a line of the spreadsheet, and when the last line carries a
 * sum.
 */
import type { ExpiryRow } from '@meradin/wire/stock/inventory';
import { expect, test } from 'vitest';
import { expiryCsv } from './expiryCsv';

test('the sum stays empty as soon as the cost of one batch is unknown', () => {
  const milk = { item_name: 'Susu', sku: '', batch_code: 'A1', expiry_date: '2026-01-05' } as ExpiryRow;
  const rows = [
    { ...milk, available_qty: '1.125', value_minor: 36_000, days_to_expiry: 3 },
    { ...milk, available_qty: '1', value_minor: 18_000, days_to_expiry: -1 },
  ];
  const last = (of: ExpiryRow[]) =>
    expiryCsv(of, (key) => key, 'ID')
      .split('\r\n')
      .at(-1);
  // Indonesian writes 1.125 with a comma, so that field needs quotes to stay one column.
  expect(expiryCsv(rows, (key) => key, 'ID')).toContain('\r\nSusu,,A1,2026-01-05,"1,125",36000,3\r\n');
  expect(last(rows)).toBe('expiry.total,,,,,54000,');
  // The field is missing, not 0: a 0 would count as known and leave the sum at 54000.
  const { value_minor: _, ...unknown } = rows[0]!;
  expect(last([...rows, unknown])).toBe('expiry.total,,,,,,');
});
