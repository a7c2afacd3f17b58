import type { Outlet } from '@meradin/wire/outlet/outlets';
import { expect, test, vi } from 'vitest';
import { translate } from '../../../i18n/translate';
import { compareBill, type TaxChange, taxChangePatch, taxConfirmContent } from './taxChange';

const prices = vi.hoisted(() => ({ holdTaxes: true }));
vi.mock('../../../api/session/taxInclusiveDefault', () => ({
  taxInclusiveDefault: () => prices.holdTaxes,
}));

const t = (key: string, params?: Record<string, string | number>) => translate(key, 'ID', params);
const cafe = {
  id: '1',
  name: 'Kopi',
  vertical: 'fnb',
  ppn_rate: '11.00',
  pb1_rate: '10.00',
  default_service_charge_pct: '5.00',
  pb1_off_order_types: ['delivery', 'takeaway'],
  service_off_order_types: ['takeaway'],
  pb1_off_platforms: ['grabfood'],
  rounding_strategy: 'none',
} as Outlet;

test.each<[TaxChange, object, string]>([
  [{ kind: 'rate', field: 'ppn_rate', to: 12 }, { ppn_rate: '12' }, 'PPN dari 11% menjadi 12%?'],
  [{ kind: 'rate', field: 'pb1_rate', to: 0 }, { pb1_rate: '0' }, 'Hentikan PB1 10%?'],
  [
    { kind: 'rate', field: 'ppn_bm_rate', to: 10.456 },
    { ppn_bm_rate: '10.46' },
    'PPnBM dari 0% menjadi 10,46%?',
  ],
  [
    { kind: 'type', charge: 'pb1', orderType: 'takeaway', on: true },
    { pb1_off_order_types: ['delivery'] },
    'Kenakan PB1 untuk Bawa pulang?',
  ],
  [
    { kind: 'type', charge: 'service', orderType: 'delivery', on: false },
    { service_off_order_types: ['delivery', 'takeaway'] },
    'Jangan kenakan Biaya layanan untuk Antar?',
  ],
  [
    { kind: 'type', charge: 'pb1', orderType: 'gofood', on: false },
    { pb1_off_platforms: ['gofood', 'grabfood'] },
    'Jangan kenakan PB1 untuk GoFood?',
  ],
  [
    { kind: 'type', charge: 'service', orderType: 'gofood', on: true },
    { service_on_platforms: ['gofood'] },
    'Kenakan Biaya layanan untuk GoFood?',
  ],
])('%j saves only what it changes and says what it is', (change, patch, title) => {
  expect(taxChangePatch(cafe, change)).toEqual(patch);
  expect(taxConfirmContent(t, cafe, change).title).toBe(title);
});

test.each([
  { holdTaxes: true, subtotal: 90_909, tax: 9_091 },
  { holdTaxes: false, subtotal: 100_000, tax: 10_000 },
])(
  'the sample bill is that of the order type which changes, at prices as the business has them: $holdTaxes',
  (row) => {
    prices.holdTaxes = row.holdTaxes;
    const plain = { ...cafe, ppn_rate: '0', default_service_charge_pct: '0' };
    const { type, rows } = compareBill(t, plain, {
      kind: 'type',
      charge: 'pb1',
      orderType: 'takeaway',
      on: true,
    });
    expect(type).toBe('takeaway');
    expect(rows).toEqual([
      { label: 'Subtotal', now: 100_000, next: row.subtotal },
      { label: 'PB1', now: 0, next: row.tax },
    ]);
  },
);

test('PPN beside PB1 leaves the dishes alone, and says so', () => {
  const onlyPb1 = { ...cafe, ppn_rate: '0' };
  const change: TaxChange = { kind: 'rate', field: 'ppn_rate', to: 11 };
  expect(compareBill(t, onlyPb1, change)).toMatchObject({ totalNow: 115_000, totalNext: 115_000 });
  expect(taxConfirmContent(t, onlyPb1, change).remarks[0]).toBe(t('taxEdit.confirm.eitherTax'));
});
