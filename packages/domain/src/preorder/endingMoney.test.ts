/*
 * Checks the money at the end of a preorder: the fee and refund when one is cancelled, the fees
 * when several of a visit are cancelled together, and what a forfeit keeps of the money paid.
 */
import { expect, test } from 'vitest';
import { cancelPreview, type EndingPreorder, forfeitKeeps, visitCancelPreview } from './endingMoney.ts';

/**
 * The cases start from this and override single fields. Its agreed cap of 50,000 is far enough
 * below the bill of 200,000 to stand.
 */
const ordered: EndingPreorder = {
  paid_minor: 50_000,
  cancel_fee_kind: 'fixed',
  cancel_fee_value: 25_000,
  dp_forfeit_cap_minor: 50_000,
  bill: { grand_total: 200_000, rounding_adjustment: 0 },
  lines: [],
};
/**
 * Ten percent of the usual 200,000 is 20,000, just what this cap allows.
 */
const percent = { cancel_fee_kind: 'percent', cancel_fee_value: 1_000, dp_forfeit_cap_minor: 20_000 };

// After the overrides come the reason, the amount somebody typed or null, then the expected fee,
// refund and `tooHigh`. Ten percent of 155,005 is 15,500.5, so the fee is 15,501 and 34,499 of the
// 50,000 go back. A cap of 199,001 is within 999 of the bill and counts as all of it. Where 3,000
// were made good, 10,000 shrink to 7,000.
test.each<[string, Partial<EndingPreorder>, string, number | null, number, number, boolean]>([
  ['the fee of the shop', {}, 'customer_cancel', null, 25_000, 25_000, false],
  [
    'a share, halves up',
    { ...percent, bill: { grand_total: 155_005, rounding_adjustment: 0 } },
    'other',
    null,
    15_501,
    34_499,
    false,
  ],
  ['nothing without an agreed deposit', { dp_forfeit_cap_minor: null }, 'other', null, 0, 50_000, false],
  ['nothing where all was paid ahead', { dp_forfeit_cap_minor: 199_001 }, 'other', null, 0, 50_000, false],
  ['nothing for goods that can’t be had', {}, 'not_available', 9_000, 0, 50_000, false],
  ['nothing once they are gone', { unavailable_at: '2026-03-01' }, 'other', null, 0, 50_000, false],
  ['what somebody typed', {}, 'other', 10_000, 10_000, 40_000, false],
  ['not more than the fee', {}, 'other', 25_001, 25_000, 25_000, true],
  ['not more than was paid', { paid_minor: 5_000 }, 'other', 6_000, 5_000, 0, true],
  [
    'less where something was made good',
    {
      ...percent,
      bill: { grand_total: 100_000, rounding_adjustment: 0, compensation_total: 3_000 },
    },
    'other',
    9_000,
    7_000,
    43_000,
    false,
  ],
])('takes %s', (_, row, reasonCode, asked, fee, refund, tooHigh) => {
  const preview = cancelPreview({ row: { ...ordered, ...row }, reasonCode, asked });
  expect(preview).toMatchObject({ fee, refund, tooHigh });
});

test('takes a fixed fee once for all that was ordered together', () => {
  const fees = (...rows: EndingPreorder[]) => visitCancelPreview(rows, []).map(({ fee }) => fee);
  expect(fees(ordered, ordered)).toEqual([25_000, 0]);
  // One preorder that says the visit's fee was taken frees the other as well.
  const taken = { ...ordered, preorder: { visit_cancel_fee_taken: true } };
  expect(fees(ordered, taken)).toEqual([0, 0]);
  // A percent fee is still charged after that, as it belongs to each bill; the fixed one beside it
  // stays 0.
  expect(fees({ ...taken, ...percent }, ordered)).toEqual([20_000, 0]);
});

// The lesser of what was paid and what was agreed is kept, but nothing where the agreed amount is
// the whole price.
test.each([
  [130_000, 65_000, 130_000, 65_000],
  [20_000, 65_000, 130_000, 20_000],
  [130_000, 130_000, 130_000, 0],
])('of %i paid, %i agreed and a price of %i, a forfeit keeps %i', (paid, cap, total, kept) => {
  expect(forfeitKeeps(paid, cap, total)).toBe(kept);
});
