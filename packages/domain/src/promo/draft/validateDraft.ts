/*
 * Finds the wrong fields of a promotion draft and returns their names as a set, empty when nothing
 * is wrong. The general checks and the rental checks are separate calls with separate sets, and
 * neither includes the other's errors.
 */
import { buildValue } from './buildValue.ts';
import { bundleUnits, PROMO_RENTAL_KINDS, type PromoDraft } from './promoDraft.ts';
import { orderPercent, parsePartialPercent, rp } from './typedFields.ts';

export type PromoDraftError =
  | 'name'
  | 'percent'
  | 'amount'
  | 'minSubtotal'
  | 'playPay'
  | 'partial'
  | 'products'
  | 'bundleItems'
  | 'bundlePrice';

export function validateDraft(draft: PromoDraft): Set<PromoDraftError> {
  const { kind, thresholdMode } = draft;
  const isThreshold = kind === 'threshold_spend';
  const givesPercent = kind === 'percent_off' || (isThreshold && thresholdMode === 'percent');
  const givesAmount = kind === 'fixed_off' || (isThreshold && thresholdMode === 'amount');
  const isBxgy = kind === 'bxgy';
  const isBundle = kind === 'bundle_price';
  // Each check is tied to the kind that uses the field, so text left over from another kind raises
  // no error. The record type demands an entry for every error name, so a new name without a check
  // does not compile.
  const wrong: Record<PromoDraftError, boolean> = {
    name: draft.name.trim() === '',
    percent: givesPercent && orderPercent(draft.percent) === null,
    amount: givesAmount && rp(draft.amountRp) <= 0,
    minSubtotal: isThreshold && rp(draft.minSubtotalRp) <= 0,
    playPay: kind === 'play_pay' && !buildValue(draft),
    partial: isBxgy && draft.partial && parsePartialPercent(draft.partialPercent) === null,
    products: isBxgy && draft.productScope === 'specific' && draft.products.length === 0,
    bundleItems: isBundle && bundleUnits(draft) < 2,
    bundlePrice: isBundle && rp(draft.bundlePriceRp) < 1,
  };
  return new Set((Object.keys(wrong) as PromoDraftError[]).filter((field) => wrong[field]));
}

export function validateRentalDraft(draft: PromoDraft): Set<'kind' | 'rentalTargets'> {
  const errors = new Set<'kind' | 'rentalTargets'>();
  if (draft.target !== 'rental_time') return errors;
  if (!PROMO_RENTAL_KINDS.includes(draft.kind)) errors.add('kind');
  const targets = draft.rentalTargets;
  // Only "all" may come without ids; this error and the one for the kind can be reported together.
  if (!targets || (targets.kind !== 'all' && targets.ids.length === 0)) errors.add('rentalTargets');
  return errors;
}
