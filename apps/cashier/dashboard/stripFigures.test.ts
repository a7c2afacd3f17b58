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
  summary: { ...summary, guest_count: 5, transactions_count: 3, average_ticket_minor: 40_000 },
};

const read = (vertical: 'fnb' | 'retail', seesCosts: boolean, figures: object = {}) =>
  stripFigures(
    { summary, cost_coverage, previous_period: earlier, ...figures } as unknown as DashboardFigures,
    {
      ...{ vertical, seesCosts, before: 'Rabu lalu', lang: 'ID' },
      t: (key, values) => translate(key, 'ID', values),
    },
  ).map(({ id, value, note }) => [id, value, note]);

test('a café counts its guests, a shop what each of them leaves', () => {
  expect(read('fnb', true)).toEqual([
    ['transactions', 4, 'rata-rata 39.000'],
    ['guests', 6, 'Rabu lalu 5'],
    ['margin', '60,0%', '1 item tanpa modal'],
    ['refund', 31_000, '1 kali'],
  ]);
  expect(read('retail', true).slice(0, 3)).toEqual([
    ['transactions', 4, 'Rabu lalu 3'],
    ['average', 39_000, 'Rabu lalu 40.000'],
    ['margin', '—', '1 item tanpa modal'],
  ]);
});

test('without the right there is no profit, not even in a copy that somebody else has left on the device', () => {
  expect(read('fnb', false)[2]).toEqual(['items', 9, 'Rabu lalu 9']);
});
