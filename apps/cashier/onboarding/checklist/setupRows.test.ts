import type { Outlet } from '@meradin/wire/outlet/outlets';
import { expect, test } from 'vitest';
import { setupRowsOf } from './setupRows';

test.each([
  ['fnb', false, ['menu', 'pajak', 'qris', 'printer', 'logo', 'brand', 'halal', 'tamu']],
  ['retail', false, ['menu', 'pajak', 'qris', 'printer', 'stok', 'logo', 'brand', 'tamu']],
  [
    'service',
    true,
    ['menu', 'pajak', 'qris', 'printer', 'petugas', 'komisi', 'pbjt', 'logo', 'brand', 'tamu'],
  ],
] as const)('%s has its own list', (vertical, paysHiburan, rows) =>
  expect(setupRowsOf({ vertical } as Outlet, { paysHiburan })).toEqual(rows),
);

test('a place to play begins with what it rents out', () =>
  expect(setupRowsOf({ vertical: 'fnb', business_type: 'billiard' } as Outlet)[0]).toBe('rental'));
