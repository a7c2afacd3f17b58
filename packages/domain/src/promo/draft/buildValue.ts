/*
 * Turns the typed fields of a draft into the rule value that is stored, with one builder for each
 * kind. Each builder parses its own fields and gives null as soon as one is missing or out of
 * range, so a half-filled draft never yields a partial rule. The optional maximum goes through one
 * shared helper. The preview depends on the same result, so a change in these checks also changes
 * when an example appears.
 */
import type { MoneyMinor } from '../../money/amounts.ts';
import type { PromotionValue } from '../engine/types.ts';
import { bundleUnits, type PromoDraft } from './promoDraft.ts';
import { orderPercent, parsePartialPercent, rp } from './typedFields.ts';

/** The rule to store; null while the draft is incomplete. */
export function buildValue(draft: PromoDraft): PromotionValue | null {
  switch (draft.kind) {
    case 'percent_off':
      return percentFields(draft);
    case 'fixed_off':
      return rp(draft.amountRp) > 0 ? { amount_minor: rp(draft.amountRp) } : null;
    case 'threshold_spend':
      return thresholdValue(draft);
    case 'bxgy':
      return bxgyValue(draft);
    case 'bundle_price':
      return bundleValue(draft);
    case 'play_pay':
      return playPayValue(draft);
    default:
      return null;
  }
}

function percentFields(draft: PromoDraft): PromotionValue | null {
  const percent = orderPercent(draft.percent);
  return percent === null ? null : { percent, ...limit(rp(draft.maxOffRp)) };
}

/**
 * Both halves must be there: a minimum above 0 and a complete discount in the chosen mode. A
 * percentage left over in amount mode is ignored.
 */
function thresholdValue(draft: PromoDraft): PromotionValue | null {
  const minimum = rp(draft.minSubtotalRp);
  const off = draft.thresholdMode === 'percent' ? percentFields(draft) : amountFields(draft);
  return minimum > 0 && off ? { min_subtotal: minimum, ...off } : null;
}

function amountFields(draft: PromoDraft): PromotionValue | null {
  const amount = rp(draft.amountRp);
  // An amount has no limit to fill in: a stored one stays, one typed for a percentage doesn't count.
  const untouched = draft.storedMaxOffRp !== undefined && draft.storedMaxOffRp === draft.maxOffRp;
  return amount > 0 ? { amount_minor: amount, ...limit(untouched ? rp(draft.maxOffRp) : 0) } : null;
}

function bxgyValue(draft: PromoDraft): PromotionValue | null {
  const { buyQty, getQty, products, select } = draft;
  const percent = draft.partial ? parsePartialPercent(draft.partialPercent) : 100;
  // Quantities are numbers rather than typed text, so fractions, zero and NaN have to be refused
  // here.
  if (percent === null || ![buyQty, getQty].every((qty) => Number.isInteger(qty) && qty > 0)) return null;
  const specific = draft.productScope === 'specific';
  if (specific && products.length === 0) return null;
  // The share is kept twice, in hundredths of a percent and in percent: 12.5 gives 1_250 and 12.5.
  // A rule for all products has no item list at all.
  return {
    buy_qty: buyQty,
    get_qty: getQty,
    get_discount_bp: Math.round(percent * 100),
    get_discount_percent: percent,
    ...(specific && { applies_to_item_ids: products.map((product) => product.itemId) }),
    ...(select !== undefined && { select }),
  };
}

function bundleValue(draft: PromoDraft): PromotionValue | null {
  const price = rp(draft.bundlePriceRp);
  if (bundleUnits(draft) < 2 || price < 1) return null;
  // The rule has no quantities, so each id is repeated: three cakes and a tea become four entries.
  // A negative quantity counts as 0, because an array can't have a negative length.
  const itemIds = draft.products.flatMap(({ itemId, qty }) =>
    new Array<string>(Math.max(0, qty)).fill(itemId),
  );
  return { item_ids: itemIds, bundled_price: price };
}

function playPayValue({ playMin = 0, payMin = 0, repeat, maxOffRp }: PromoDraft): PromotionValue | null {
  if (!Number.isInteger(playMin) || !Number.isInteger(payMin)) return null;
  // Play runs from 15 minutes to a whole day of 1_440. Paying for 0 minutes is allowed, paying for
  // as many as are played is not.
  if (playMin < 15 || playMin > 24 * 60 || payMin < 0 || payMin >= playMin) return null;
  return { play_minutes: playMin, pay_minutes: payMin, repeat: repeat === true, ...limit(rp(maxOffRp)) };
}

/**
 * No maximum means no key, rather than a stored 0.
 */
function limit(maxOff: MoneyMinor): { max_off_minor?: MoneyMinor } {
  return maxOff > 0 ? { max_off_minor: maxOff } : {};
}
