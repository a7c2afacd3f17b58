/*
 * Renders a handover slip as plain lines and checks two cases: a drawer that was counted and taken
 * over, and one still to be counted. Both start from one base report, over which slipOf lays the
 * changes of the test. Runs of spaces are shortened to two, so that the expected lines don't hang
 * on the width of the paper.
 */
import type { HandoverReport } from '@meradin/wire/shift/shiftReports';
import { expect, test } from 'vitest';
import { slipLines } from '../../printer/shareSlip';
import { renderHandoverSlip } from './renderHandoverSlip';

/**
 * The cash figures fit together: 500.000 float + 835.000 cash sales - 25.000 paid out = 1.310.000
 * expected. The 90.000 by QRIS stay out of it.
 */
const report: HandoverReport = {
  shift_id: '',
  outlet_id: '',
  cashier_name: 'Sari',
  handed_by: 'Sari',
  opened_at: '2026-12-23T01:02:00Z',
  as_of: '2026-12-23T16:30:00Z',
  gross_sales: 0,
  discounts: 0,
  refund_pretax: 0,
  net_sales_pretax: 0,
  taxes: 0,
  tax_by_code: {},
  service_charges: 0,
  rounding: 0,
  tips: 0,
  delivery_fees: 0,
  net_sales: 0,
  payment_breakdown: { cash: 835_000, qris: 90_000 },
  custom_methods: [],
  opening_float: 500_000,
  cash_out: 25_000,
  expected_cash: 1_310_000,
  void_count: 0,
  void_amount: 0,
  refund_count: 0,
  refund_amount: 0,
  cash_drawer_mode: 'counted',
};
const slipOf = (more: Partial<HandoverReport>, hideExpectedCash = false) =>
  slipLines(() =>
    renderHandoverSlip({
      tenantName: 'Kopi Serambi',
      outletName: 'Tebet',
      lang: 'ID',
      hideExpectedCash,
      // In the east of the country the evening is over.
      utcOffset: 540,
      report: { ...report, ...more },
    }),
  ).map(({ text }) => text.replace(/ {2,}/g, '  '));

test('a drawer that was taken over names both people, the difference and who agreed to it', () => {
  // 16:30 UTC plus 540 minutes is 01:30 of the next day, hence the 24th below; 1.250.000 counted
  // less 1.310.000 expected gives -60.000.
  const closed_at = report.as_of;
  const lines = slipOf({ closed_at, taken_by: 'Dimas', approved_by: 'Maya', counted_cash: 1_250_000 });
  for (const line of [
    'Dari  Sari',
    'Kepada  Dimas',
    'Diserahkan  24/12/26 01.30',
    'Kas keluar  -25.000',
    'Seharusnya  1.310.000',
    'Kurang  -60.000',
    'Menerima  Dimas',
    'Menyetujui  Maya',
  ]) {
    expect(lines).toContain(line);
  }
});

test('who has yet to count finds nothing on it that tells the sum', () => {
  const lines = slipOf({}, true);
  expect(lines).toContain('Seharusnya  ***');
  expect(lines).toContain('Menerima  ____________');
  // The cash sales must be missing too, since together with the float they would lead to the sum.
  expect(lines.join()).not.toMatch(/1\.310|835\.000/);
});
