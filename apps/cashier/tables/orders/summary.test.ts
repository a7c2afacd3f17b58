/*
 * Tests grouping and printing together: bills go through ordersByTable and buildSummaryBytes, and
 * the bytes are read back as text lines. Every bill owes 25,000, so four of them must add up to
 * 100,000.
 */
import { expect, test } from 'vitest';
import type { ActiveTab } from '../../api/bills/tabsView';
import { translate } from '../../i18n/translate';
import { linesFromBytes } from '../../printer/escposPreview';
import { buildSummaryBytes } from './buildSummaryBytes';
import { ordersByTable } from './ordersByTable';

/**
 * Months count from 0, so 11 is December, and the time is local.
 */
const now = new Date(2026, 11, 23, 19, 5);
const minutesAgo = (minutes: number) => new Date(now.getTime() - minutes * 60_000).toISOString();
/**
 * The defaults come first, so a test can override the age of five minutes or the empty lines.
 */
const aBill = (order_number: string, more: Partial<ActiveTab> = {}) =>
  ({ order_number, opened_at: minutesAgo(5), lines: [], ...more }) as unknown as ActiveTab;
const aLine = (quantity: string, kitchen_state = 'served') => ({
  id: quantity + kitchen_state,
  name: 'Teh',
  quantity,
  unit_price: 1_000,
  line_total: 1_000,
  kitchen_state,
  modifiers: [],
});

/**
 * Both names are the same to show that the slip prints them once. Blank lines become empty arrays,
 * which flatMap drops.
 */
const print = (bills: readonly ActiveTab[]) =>
  linesFromBytes(
    buildSummaryBytes({
      tenantName: 'Kopi Serambi',
      outletName: 'Kopi Serambi',
      tables: ordersByTable(bills, () => 25_000),
      printedAt: now,
      t: (key, params) => translate(key, 'ID', params),
      lang: 'ID',
    }),
  ).flatMap(({ text }) => text || []);

// T2 must precede T10, which plain text order would reverse, and its older bill sets the age.
test('open bills stand on paper table by table, those without one last', () => {
  // 2 served and 1 held make the 3 items expected; the 4 cancelled don't count. The held line also
  // brings the tag into the heading.
  const lines = [aLine('2'), aLine('1', 'held'), aLine('4', 'cancelled')] as unknown as ActiveTab['lines'];
  expect(
    print([
      aBill('0004'),
      aBill('0003', { table_code: 'T10' }),
      aBill('0002', { table_code: 't2', customer_name: 'Budi', lines }),
      aBill('0001', { table_code: 't2', opened_at: minutesAgo(65) }),
    ]),
  ).toEqual([
    'Ringkasan belum dibayar',
    'Kopi Serambi',
    '23/12/26 19.05',
    '--------------------------------',
    'MEJA T2 (1 j 5 mnt) ADA DITAHAN',
    '0001 · 0 item          Rp 25.000',
    '0002 · 3 item · Budi   Rp 25.000',
    'MEJA T10 (5 mnt)',
    '0003 · 0 item          Rp 25.000',
    'TANPA MEJA (5 mnt)',
    '0004 · 0 item          Rp 25.000',
    '--------------------------------',
    '4 bon                 Rp 100.000',
    'Bukan bukti pembayaran',
  ]);
});
