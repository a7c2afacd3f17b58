import { expect, test } from 'vitest';
import { type CustomPaymentLine, splitCustomLines } from './customPaymentLines.ts';

const cash = { method: 'cash', gross_minor: 100_000, count: 4, label: 'Tunai' };
const qris = { method: 'qris', gross_minor: 500_000, count: 10, label: 'QRIS' };

const onQris = (line: Partial<CustomPaymentLine>): CustomPaymentLine => ({
  rail_method: 'qris',
  name: 'QRIS Toko',
  gross_minor: 200_000,
  count: 3,
  ...line,
});

test('takes the custom methods out of their rail and lists them after it', () => {
  const lines = splitCustomLines([qris, cash], [onQris({}), onQris({ name: 'Lain', refunded_minor: 5_000 })]);
  expect(lines).toEqual([
    { ...qris, gross_minor: 100_000, count: 4 },
    cash,
    { method: 'qris', name: 'QRIS Toko', gross_minor: 200_000, count: 3 },
    { method: 'qris', name: 'Lain', gross_minor: 200_000, count: 3, refunded_minor: 5_000 },
  ]);
});

test('drops a rail that only custom methods used', () => {
  const lines = splitCustomLines([qris], [onQris({ gross_minor: 500_000, count: 10 })]);
  expect(lines.map((line) => line.gross_minor)).toEqual([500_000]);
  expect(lines[0]).toHaveProperty('name', 'QRIS Toko');
});

test('leaves out a custom method that only refunded', () => {
  expect(splitCustomLines([qris], [onQris({ gross_minor: 0, refunded_minor: 10_000 })])).toEqual([qris]);
});
