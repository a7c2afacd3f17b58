import type { DashboardAttention } from '@meradin/wire/reports/dashboard';
import { beforeAll, expect, test } from 'vitest';
import { ensureLangLoaded, translate } from '../i18n/translate';
import { attentionItems } from './attentionItems';
import { dashboardPeriod } from './range';

beforeAll(() => ensureLangLoaded('ID'));

test.each([
  ['2026-12-21', '2026-12-21'],
  ['2026-12-23', '2026-12-21'],
  ['2027-01-03', '2026-12-28'],
])('the week of %s began on %s', (today, from) => {
  expect(dashboardPeriod('week', today)).toMatchObject({ from, to: today });
});

const NOW = Date.parse('2026-12-23T12:00:00Z');
const CALM: DashboardAttention = {
  open_bills: ['2026-12-23T09:01:00Z'],
  stock: { negative: 0, out: 0, low: 0, rows: [] },
  forgotten_shifts: [],
  last_closes: [],
};
const about = (more: Partial<DashboardAttention>, unsent = 0, isOfAll = false) =>
  attentionItems(
    { attention: { ...CALM, ...more }, unsent, now: NOW, locale: 'id-ID', isOfAll },
    (key, values) => translate(key, 'ID', values),
  ).map(({ text, tone, view }) => [text, tone, view]);

const aClose = (variance_minor: number): Partial<DashboardAttention> => ({
  last_closes: [
    { outlet_id: 'a', outlet_name: 'Tebet', closed_at: '', cashier_name: 'Rani', variance_minor },
  ],
});
const aStock = (negative: number, out: number, low: number): Partial<DashboardAttention> => ({
  stock: {
    negative,
    out,
    low,
    rows: [{ outlet_id: 'a', item_variant_id: 'b', item_name: 'Donat', stock: -2 }],
  },
});

test('a calm day has nothing to look after', () => {
  expect(about(aClose(0))).toEqual([]);
});

test.each([
  [aClose(-49_999), 'Kas kurang Rp 49.999', 'warn', undefined],
  [aClose(50_000), 'Kas lebih Rp 50.000', 'danger', undefined],
  [aStock(1, 0, 0), 'Stok Donat di bawah nol', 'danger', 'stok'],
  [aStock(2, 0, 0), '2 stok di bawah nol', 'danger', 'stok'],
  [aStock(0, 0, 3), '3 item hampir habis', 'warn', 'stok'],
  [{ open_bills: ['2026-12-23T09:00:00Z'] }, '1 bon sudah terbuka lebih dari 3 jam', 'warn', 'pesanan-aktif'],
])('%j says "%s"', (more, ...item) => {
  expect(about(more)).toEqual([item]);
});

test('what presses most comes first, and says where it is', () => {
  const shift = {
    outlet_id: 'a',
    outlet_name: 'Tebet',
    opened_at: '2026-12-22T02:00:00Z',
    cashier_name: 'Rani',
  };
  expect(about({ forgotten_shifts: [shift], ...aStock(0, 1, 0) }, 2, true).map(([text]) => text)).toEqual([
    'Tebet: Shift Selasa, 22 Des belum ditutup',
    '2 penjualan belum terkirim',
    '1 item habis',
  ]);
});
