import type { DashboardFigures } from '@meradin/wire/reports/dashboard';
import { beforeAll, expect, test } from 'vitest';
import { ensureLangLoaded, translate } from '../i18n/translate';
import { stripFigures } from './stripFigures';

beforeAll(() => ensureLangLoaded('ID'));

const summary = {
  transactions_count: 4,
  guest_count: 6,
  average_ticket_minor: 39_000,
  items_sold: 9,
  net_sales_minor: 120_000,
  refund_count: 1,
  refund_amount_minor: 31_000,
  refund_rounding_minor: 0,
};
/** Lattes for 100.000 that cost 40.000, and a cake for 20.000 of which nobody knows the cost. */
const cost_coverage = {
  uncosted_menu_count: 1,
  partial_menu_count: 0,
  uncosted_revenue_minor: 20_000,
  costed_revenue_minor: 100_000,
  costed_cogs_minor: 40_000,
  costed_cogs_estimated_minor: 0,
  hpp_bps: 4_000,
};
const earlier = {
  summary: {
    ...summary,
    guest_count: 5,
    transactions_count: 3,
    average_ticket_minor: 40_000,
    refund_amount_minor: 0,
  },
};

const previous_coverage = { ...cost_coverage, hpp_bps: 3_500 };

const read = (vertical: 'fnb' | 'retail', seesCosts: boolean, figures: object = {}) =>
  stripFigures(
    {
      summary,
      cost_coverage,
      previous_period: earlier,
      previous_coverage,
      ...figures,
    } as unknown as DashboardFigures,
    {
      vertical,
      seesCosts,
      lang: 'ID',
      t: (key, values) => translate(key, 'ID', values),
    },
  ).map(({ id, value, note, change }) => [id, value, note, change?.text, change?.tone]);

test('a café counts its guests, a shop what each of them leaves', () => {
  expect(read('fnb', true)).toEqual([
    ['transactions', '4', 'rata-rata 39.000', '↑ 33,3% dari 3', 'up'],
    ['guests', '6', '', '↑ 20,0% dari 5', 'up'],
    ['margin', '60,0%', '1 item tanpa modal', '↓ dari 65,0%', 'down'],
    ['refund', 31_000, '1 kali', 'sebelumnya Rp 0', 'down'],
  ]);
  expect(read('retail', true).slice(0, 3)).toEqual([
    ['transactions', '4', '', '↑ 33,3% dari 3', 'up'],
    ['average', 39_000, '', '↓ 2,5% dari Rp 40.000', 'down'],
    ['margin', '—', '1 item tanpa modal', undefined, undefined],
  ]);
});

test('without the right there is no profit, not even in a copy that somebody else has left on the device', () => {
  expect(read('fnb', false)[2]).toEqual(['items', '9', '', 'sama seperti 9', 'flat']);
});
