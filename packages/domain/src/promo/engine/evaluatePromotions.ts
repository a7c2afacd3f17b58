/*
 * Takes a bill from raw input to the final answer: the bill is read, promotions are gated, the
 * selected ones are settled into a stack, and the net parts are aligned before anything is added
 * up. Reasons from the gate, from unselected candidates and from the stack meet in one map. The
 * answer follows the order of the promotions given, not the order of choice.
 */
import { alignNetToBill } from './alignNetToBill.ts';
import { amountOutcome } from './amountOutcome.ts';
import { type Candidate, type Candidates, gateAll, promotionsById, selectedOf } from './candidates.ts';
import { chooseStack } from './chooseStack.ts';
import { addTaken, type Taken } from './lineViews.ts';
import { readBill } from './readBill.ts';
import { billOutcome, isItemLevel, type Stack } from './stackOf.ts';
import type { PromoEngineInput, PromoEngineResult, PromoReasonCode } from './types.ts';

/** Travels with a sale, to tell which rules its promotions were reckoned by. */
export const PROMO_ENGINE_VERSION = '1';

/** What the selected promotions give on a bill, and why each of the others gives nothing. */
export function evaluatePromotions(input: PromoEngineInput): PromoEngineResult {
  const bill = readBill(input);
  const promotions = promotionsById(input.promotions ?? []);
  const { candidates, reasons } = gateAll(promotions.values(), bill);
  const selected = selectedOf(input.selectedIds ?? [], candidates);
  const stack = chooseStack(selected, bill.force);
  for (const [id, reason] of [...reasonsOfOthers(candidates, selected, stack), ...stack.reasons]) {
    reasons.set(id, reason);
  }

  const units = [...promotions.keys()].flatMap((id) => stack.pieces.get(id) ?? []);
  // The list holds the same piece objects as the stack, so net amounts changed here reach the sums
  // below. Adding up first would miss them.
  alignNetToBill(units, bill.lines);
  const result: PromoEngineResult = { applied: [], units, totalNet: 0, totalGross: 0, reasons: [] };
  for (const promotionId of promotions.keys()) {
    const pieces = stack.pieces.get(promotionId);
    const code = reasons.get(promotionId);
    if (pieces) {
      const amountNet = pieces.reduce((sum, piece) => sum + piece.discountNet, 0);
      const amountGross = pieces.reduce((sum, piece) => sum + piece.discountGross, 0);
      result.applied.push({ promotionId, amountNet, amountGross });
      result.totalNet += amountNet;
      result.totalGross += amountGross;
    } else if (code) {
      // A promotion with neither pieces nor a code is left out: it could apply but wasn't
      // selected.
      result.reasons.push({ promotionId, code });
    }
  }
  return result;
}

/** Tells the cashier what each promotion that isn't selected lacks, on the bill as it stands. */
function* reasonsOfOthers(
  candidates: Candidates,
  selected: readonly Candidate[],
  stack: Stack,
): Generator<[string, PromoReasonCode]> {
  const taken: Taken = new Map();
  for (const candidate of selected) {
    // Only pieces of item-level promotions count as taken, since those are what a promotion on the
    // bill has to reckon with.
    if (isItemLevel(candidate)) addTaken(taken, stack.pieces.get(candidate.promotion.id) ?? []);
  }
  for (const [id, candidate] of candidates) {
    // This compares objects, which works because selectedOf hands on the very candidates of the
    // map.
    if (selected.includes(candidate)) continue;
    // An item-level promotion is judged on its full lines, as if nothing were taken; one on the
    // bill is judged on what the selected item-level ones leave. After a free tea of 10.000 on
    // 20.000, a minimum of 20.000 is therefore reported as missed.
    const outcome = isItemLevel(candidate)
      ? amountOutcome(candidate.promotion, candidate.lines)
      : billOutcome(candidate, taken);
    if (typeof outcome === 'string') yield [id, outcome];
  }
}
