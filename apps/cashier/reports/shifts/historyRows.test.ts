/*
 * Checks the pure functions behind the history list without rendering anything: the wording and
 * tone of a drawer, the totals, and the grouping by day. Every case starts from one balanced shift
 * and changes only the fields that matter to it.
 */
import type { ZHistoryRow } from '@meradin/wire/shift/shiftHistory';
import { expect, test } from 'vitest';
import { translate } from '../../i18n/translate';
import { drawerVerdict, historyEntries, totalsOf } from './historyRows';

/**
 * Balanced by default: 90.000 net and 10.000 tax make 100.000, and the count equals what was
 * expected. Overrides are not carried over to related fields, so a changed variance leaves the
 * counted cash as it is. The random id keeps the keys of several shifts apart.
 */
const aShift = (more: Partial<ZHistoryRow> = {}): ZHistoryRow => ({
  shift_id: crypto.randomUUID(),
  outlet_id: '',
  outlet_name: 'Tebet',
  business_date: '2026-12-21',
  opened_at: '2026-12-21T01:00:00.000Z',
  closed_at: '2026-12-21T15:00:00.000Z',
  cashier_user_id: 'sari',
  cashier_display_name: 'Sari',
  closed_by_name: 'Sari',
  total_sales_minor: 100_000,
  received_minor: 100_000,
  net_pretax_minor: 90_000,
  taxes_minor: 10_000,
  tips_minor: 0,
  delivery_fees_minor: 0,
  expected_cash_minor: 50_000,
  counted_cash_minor: 50_000,
  variance_minor: 0,
  auto_closed: false,
  is_eod: true,
  ...more,
});

test.each([
  [{}, 'Cocok', 'green'],
  [{ variance_minor: -2_000 }, 'Kurang Rp 2.000', 'rose'],
  [{ variance_minor: 500 }, 'Lebih Rp 500', 'gold'],
  // Nobody knows whether that cash is missing.
  [{ variance_minor: -50_000, auto_closed: true }, 'Belum dihitung', 'steel'],
])('a drawer with %o', (more, words, tone) => {
  const verdict = drawerVerdict(aShift(more), (key, params) => translate(key, 'ID', params));
  // `\s` also matches a no-break space, so the expected words can be written with a plain one
  // whatever kind the formatter puts in.
  expect({ ...verdict, words: verdict.words.replace(/\s/g, ' ') }).toEqual({ words, tone });
});

test('what is over in one drawer does not hide what another one lacks', () => {
  const variances = [-5_000, 5_000, -1_000, 0];
  const rows = variances.map((variance_minor) => aShift({ variance_minor }));
  // Were this shift counted, `short` would be 56.000 instead of 6.000.
  const uncounted = aShift({ variance_minor: -50_000, auto_closed: true });
  expect(totalsOf([...rows, uncounted])).toMatchObject({ short: 6_000, over: 5_000, uncounted: 1 });
});

test('a day stands once above all its shifts', () => {
  // Sold on account: the days add up to the money above them.
  const [late, early] = [aShift({ total_sales_minor: 130_000 }), aShift()];
  const before = aShift({ business_date: '2026-12-20' });
  // Two shifts with 100.000 received each make 200.000. Adding up sales would give 230.000, so the
  // case tells the two fields apart.
  expect(historyEntries([late, early, before])).toMatchObject([
    { kind: 'day', day: '2026-12-21', count: 2, received: 200_000 },
    { shift: late },
    { shift: early },
    { kind: 'day', day: '2026-12-20', count: 1 },
    { shift: before },
  ]);
});
