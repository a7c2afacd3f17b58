import type { MoneyMinor } from '../../money/amounts.ts';
import { amountOutcome, type Outcome, thresholdBase } from './amountOutcome.ts';
import type { Candidate } from './candidates.ts';
import { addTaken, billView, clampTo, itemView, type Taken } from './lineViews.ts';
import { decodeOrderPromoValue } from './orderPromoValue.ts';
import { parseRfc3339Ms } from './parseRfc3339Ms.ts';
import { promoLevel } from './promoLevel.ts';
import type { BillLine } from './readBill.ts';
import type { EnginePromotion, PromoReasonCode, PromoUnit } from './types.ts';

/** What several promotions give together, by promotion id. */
export interface Stack {
  pieces: Map<string, PromoUnit[]>;
  reasons: Map<string, PromoReasonCode>;
}

/** Combines the selected promotions: those on units first, then the bill on what they leave. */
export function stackOf(selected: readonly Candidate[], force: boolean): Stack {
  const stack: Stack = { pieces: new Map(), reasons: new Map() };
  const taken: Taken = new Map();

  for (const { candidate, alone } of bestFirst(selected.filter(isItemLevel), stack.reasons)) {
    const { promotion, lines } = candidate;
    const view = itemView(lines, taken);
    const outcome = taken.size === 0 ? alone : amountOutcome(promotion, view);
    if (typeof outcome === 'string') {
      stack.reasons.set(promotion.id, 'stack_replaced');
      continue;
    }
    const pieces = clampTo(outcome, view);
    stack.pieces.set(promotion.id, pieces);
    addTaken(taken, pieces);
  }

  const onBill = selected.filter((candidate) => !isItemLevel(candidate));
  const replaced = force ? [] : onBill.slice(0, -1);
  for (const { promotion } of replaced) stack.reasons.set(promotion.id, 'stack_replaced');
  for (const candidate of onBill.slice(replaced.length)) {
    const outcome = billOutcome(candidate, taken);
    if (typeof outcome === 'string') {
      stack.reasons.set(candidate.promotion.id, outcome);
    } else {
      stack.pieces.set(candidate.promotion.id, outcome);
      addTaken(taken, outcome);
    }
  }
  return stack;
}

/** A promotion on the bill, after what others have taken. */
export function billOutcome({ promotion, lines }: Candidate, taken: Taken): Outcome {
  const outcome = amountOutcome(promotion, billView(lines, taken));
  return outcome === 'min_subtotal_not_met' && belowAfterItems(promotion, lines)
    ? 'below_min_after_items'
    : outcome;
}

export function isItemLevel({ promotion }: Candidate): boolean {
  return promoLevel(promotion.kind) === 'item';
}

export function stackGross(stack: Stack): MoneyMinor {
  let sum = 0;
  for (const pieces of stack.pieces.values()) sum += grossOf(pieces);
  return sum;
}

/** For `sort`: the promotion created earlier first. Without a readable time it counts as the newest. */
export function byCreation(a: Candidate, b: Candidate): number {
  const [first, second] = [a, b].map(({ promotion }) => parseRfc3339Ms(promotion.createdAt) ?? Infinity);
  return first === second ? 0 : first! - second!;
}

/** Those that give something on their own, the most generous first; the others get their reason. */
function bestFirst(
  candidates: readonly Candidate[],
  reasons: Stack['reasons'],
): { candidate: Candidate; alone: PromoUnit[] }[] {
  const giving = candidates.flatMap((candidate) => {
    const alone = amountOutcome(candidate.promotion, candidate.lines);
    if (typeof alone !== 'string') return { candidate, alone, gross: grossOf(alone) };
    reasons.set(candidate.promotion.id, alone);
    return [];
  });
  return giving.sort((a, b) => b.gross - a.gross || byCreation(a.candidate, b.candidate));
}

/** The bill did reach the minimum before other promotions lowered it. */
function belowAfterItems(promotion: EnginePromotion, lines: readonly BillLine[]): boolean {
  const minimum = decodeOrderPromoValue(promotion.kind, promotion.value)?.min_subtotal ?? 0;
  return thresholdBase(lines) >= minimum;
}

function grossOf(pieces: readonly PromoUnit[]): MoneyMinor {
  return pieces.reduce((sum, piece) => sum + piece.discountGross, 0);
}
