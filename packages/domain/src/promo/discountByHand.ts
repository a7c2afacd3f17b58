import { type BillLineFacts, lineDiscountGross, lineGross } from '../bill/billLine.ts';
import type { MoneyMinor } from '../money/amounts.ts';
import { computePresetDiscount, type Preset } from './presetDiscount.ts';

/** What was taken off a whole bill, and what from. */
export interface ReducedBill {
  amount: MoneyMinor;
  of: MoneyMinor;
  presetId?: string | undefined;
}

/** A line that guests have divided bears its share of a discount, rounded. */
const ROUNDED = 1;

/**
 * What people took off by their own word. A ready-made discount of the business explains what it would give, wherever
 * it stands; of several different ones on a bill, only the one that gives most.
 */
export function discountByHand(
  lines: readonly BillLineFacts[],
  bill: ReducedBill,
  presets: readonly (Preset & { id: string })[],
): MoneyMinor {
  let amount = 0;
  const offered = new Map<string, MoneyMinor>();
  const add = (off: MoneyMinor, of: MoneyMinor, presetId: string | undefined) => {
    amount += off;
    const preset = presetId && presets.find(({ id }) => id === presetId);
    if (!preset) return;
    const gives = computePresetDiscount(preset, of);
    const explained = gives > 0 && off <= gives + ROUNDED ? off : gives;
    offered.set(preset.id, (offered.get(preset.id) ?? 0) + explained);
  };
  for (const line of lines) {
    const off = lineDiscountGross(line);
    if (off > 0) add(off, lineGross(line), line.lineDiscountPresetId);
  }
  if (bill.amount > 0) add(bill.amount, bill.of, bill.presetId);
  return amount - Math.max(0, ...offered.values());
}
