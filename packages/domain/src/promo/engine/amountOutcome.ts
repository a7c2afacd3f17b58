/*
 * Turns one promotion and its lines into discount pieces, or into a code that says why there are
 * none. "bxgy" and "bundle_price" work on the units they take, while the other kinds arrive at one
 * amount that is capped and spread over the lines. An empty list of pieces is replaced by a
 * reason, so a returned list has at least one piece.
 */
import type { MoneyMinor } from '../../money/amounts.ts';
import { largestRemainder } from '../../money/largestRemainder.ts';
import { mulDivFloor } from '../../money/mulDiv.ts';
import { computeBundlePriceTakes, parseBundlePriceRule } from './bundlePrice.ts';
import { computeBxgyTakes, parseBxgyRule } from './bxgy.ts';
import { comboLines } from './comboLines.ts';
import { amountOff, decodeOrderPromoValue } from './orderPromoValue.ts';
import { FULL_DISCOUNT_BP, percentBpOf } from './percentBpOf.ts';
import type { BillLine } from './readBill.ts';
import { fromTakes, spreadGross } from './spread.ts';
import { wholeNumber } from './storedFields.ts';
import type { EnginePromotion, PromoEngineLine, PromoReasonCode, PromoUnit } from './types.ts';

/** What a promotion gives on these lines, or why it gives nothing. */
export type Outcome = PromoUnit[] | PromoReasonCode;

type Lines = readonly BillLine[];

/** What the minimum of a "threshold_spend" promotion is compared with. */
export function thresholdBase(lines: readonly Pick<PromoEngineLine, 'lineGross'>[]): MoneyMinor {
  return lines.reduce((sum, line) => sum + wholeNumber(line.lineGross), 0);
}

export function amountOutcome(promotion: EnginePromotion, lines: Lines): Outcome {
  if (promotion.kind === 'bxgy') return bxgyOutcome(promotion, lines);
  if (promotion.kind === 'bundle_price') return bundleOutcome(promotion, lines);

  const value = decodeOrderPromoValue(promotion.kind, promotion.value);
  if (!value) return 'nothing_to_discount';
  // The 0 passed as cap means no limit, so a fixed amount is bounded only by the lines.
  if (promotion.kind === 'fixed_off') return grossOutcome(promotion, lines, amountOff(value), 0);
  const isThreshold = promotion.kind === 'threshold_spend';
  // A total equal to the minimum qualifies.
  if (isThreshold && thresholdBase(lines) < (value.min_subtotal ?? 0)) return 'min_subtotal_not_met';
  const bp = percentBpOf(promotion.value);
  const cap = value.max_off_minor ?? 0;
  // A percentage goes before an amount when both are stored. Without one, only "threshold_spend"
  // falls back to its amount.
  if (bp > 0) return percentOutcome(promotion, lines, bp, cap);
  return isThreshold ? grossOutcome(promotion, lines, amountOff(value), cap) : 'nothing_to_discount';
}

function percentOutcome(promotion: EnginePromotion, lines: Lines, bp: number, cap: MoneyMinor): Outcome {
  // Rounds down, so 25 % of 10,001 gives 2,500.
  return grossOutcome(promotion, lines, mulDivFloor(thresholdBase(lines), bp, FULL_DISCOUNT_BP), cap);
}

function grossOutcome(
  promotion: EnginePromotion,
  lines: Lines,
  amount: MoneyMinor,
  cap: MoneyMinor,
): Outcome {
  // The smallest of the three wins: an amount of 50,000 with a cap of 30,000 on lines worth 20,000
  // gives 20,000.
  const capped = Math.min(amount, cap > 0 ? cap : amount, thresholdBase(lines));
  return orReason(spreadGross(promotion, capped, lines), 'nothing_to_discount');
}

function bxgyOutcome(promotion: EnginePromotion, lines: Lines): Outcome {
  const rule = parseBxgyRule(promotion.value);
  // A discount of 0 gets the same answer as a rule that cannot be read.
  if (!rule || rule.getDiscountBp === 0) return 'bxgy_threshold_not_met';
  const { takes } = computeBxgyTakes(rule, comboLines(lines));
  const free = rule.getDiscountBp === FULL_DISCOUNT_BP;
  const grosses = takes.map((take) => take.value);
  return orReason(fromTakes(promotion, takes, grosses, free, lines), 'bxgy_threshold_not_met');
}

function bundleOutcome(promotion: EnginePromotion, lines: Lines): Outcome {
  const rule = parseBundlePriceRule(promotion.value);
  if (!rule) return 'bundle_not_completed';
  const { amount, takes } = computeBundlePriceTakes(rule, comboLines(lines));
  // A bundle has one saving for all its takes, so it is shared out by their normal prices: 5,000
  // over takes of 30,000 and 20,000 becomes 3,000 and 2,000. In "bxgy" each take already carries
  // its own discount.
  const grosses = largestRemainder(
    amount,
    takes.map((take) => take.value),
  );
  return orReason(fromTakes(promotion, takes, grosses, false, lines), 'bundle_not_completed');
}

function orReason(pieces: PromoUnit[], reason: PromoReasonCode): Outcome {
  return pieces.length > 0 ? pieces : reason;
}
