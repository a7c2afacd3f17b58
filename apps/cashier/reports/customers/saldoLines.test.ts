/*
 * Pins the licence bar at its edges and proves that the lines of a month add up to its closing
 * balance.
 */
import { expect, test } from 'vitest';
import { biBar, monthLines } from './saldoLines';

// The percentage is floored before the tone is chosen: 799,999,999 of 1,000,000,000 reads 79 and
// stays ok. Totals outside the scale are clamped to 0 and 100.
test.each([
  [-5, 0, 'ok'],
  [799_999_999, 79, 'ok'],
  [800_000_000, 80, 'warn'],
  [3_000_000_000, 100, 'warn'],
] as const)('Rp %i of members are %i%% of what needs no licence', (total, percent, tone) => {
  expect(biBar(total)).toEqual({ percent, tone });
});

test('the lines of a month lead from its first balance to its last', () => {
  const month = {
    month: '2026-11',
    opening_face: 100,
    opening_paid: 90,
    closing_face: 160,
    closing_paid: 140,
    topups_by_method: [{ method: 'cash', paid: 100, bonus: 10 }],
    topup_bonus: 10,
    spent: 70,
    spent_paid: 62,
    refunded_to_saldo: 20,
    refunded_paid: 12,
    voided_topups: 0,
    voided_paid: 0,
    cashed_out: 0,
    cashed_out_paid: 0,
    adjusted: 0,
    adjusted_paid: 0,
    ledger_gap: 0,
    expired: 0,
    ledger_22002: 160,
  };
  const lines = monthLines(
    month,
    (key) => key,
    (method) => method,
  );
  expect(lines.map(({ key }) => key)).toEqual([
    ...['opening', 'topup:cash', 'bonus', 'spent', 'refunded', 'closing'],
  ]);
  // The closing line is cut off because it is the expected sum: face 100 + 100 + 10 - 70 + 20 =
  // 160, paid 90 + 100 + 0 - 62 + 12 = 140.
  const sumOf = (of: 'face' | 'paid') => lines.slice(0, -1).reduce((sum, line) => sum + line[of], 0);
  expect([sumOf('face'), sumOf('paid')]).toEqual([month.closing_face, month.closing_paid]);
});
