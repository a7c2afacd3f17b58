/*
 * Reads a stored promotion back into the editor's fields, the reverse of building its value. It
 * starts from an empty draft of the same kind and lays over it whatever the rule parsers can make
 * out, so a field that isn't understood keeps its default. Older ways to store a percentage or an
 * amount are brought to one form on the way. Saving an untouched draft has to give the same rule
 * again, which is why a limit that the editor can't show is remembered separately.
 */
import { parseBundlePriceRule } from '../engine/bundlePrice.ts';
import { parseBxgyRule } from '../engine/bxgy.ts';
import { amountOff, decodeOrderPromoValue } from '../engine/orderPromoValue.ts';
import { FULL_DISCOUNT_BP, limitBp, promoPercentToBp } from '../engine/percentBpOf.ts';
import { finiteNumber, recordOf, wholeNumber } from '../engine/storedFields.ts';
import { PROMO_SCOPE_RENTAL_TIME } from '../orderPromotions.ts';
import { emptyDraft, type PromoDraft } from './promoDraft.ts';
import { type StoredRentalTarget, targetsFromStored } from './rentalTargets.ts';
import { grouped, percentText } from './typedFields.ts';

export interface StoredPromotion {
  kind: string;
  value?: unknown;
  name: string;
  scope?: string | null;
  targets?: readonly StoredRentalTarget[] | null;
}

/** Opens a stored promotion for editing. A rule that can't be read leaves its fields empty. */
export function draftFromPromotion({ kind, value, name, scope, targets }: StoredPromotion): PromoDraft {
  const isRental = scope === PROMO_SCOPE_RENTAL_TIME;
  // The order of the spreads matters: rule fields come last and replace the defaults. The name
  // counts as touched, so that the automatic one doesn't replace what was stored.
  return {
    ...emptyDraft(kind, isRental ? 'rental_time' : 'order'),
    ...(isRental && { rentalTargets: targetsFromStored(targets ?? []) }),
    name,
    nameTouched: true,
    ...ruleFields(kind, recordOf(value) ?? {}),
  };
}

/**
 * A kind without a case of its own, even an unknown one, is read as a discount on the order.
 */
function ruleFields(kind: string, value: Readonly<Record<string, unknown>>): Partial<PromoDraft> {
  switch (kind) {
    case 'play_pay':
      return playPayFields(value);
    case 'bxgy':
      return bxgyFields(value);
    case 'bundle_price':
      return bundleFields(value);
    default:
      return orderFields(kind, value);
  }
}

function playPayFields(value: Readonly<Record<string, unknown>>): Partial<PromoDraft> {
  const { play_minutes: playMin, pay_minutes: payMin } = value;
  // Number.isFinite converts nothing, so a missing value or a text leaves the defaults of 180 and
  // 120 minutes in place.
  return {
    ...(Number.isFinite(playMin) && { playMin: playMin as number }),
    ...(Number.isFinite(payMin) && { payMin: payMin as number }),
    repeat: value['repeat'] === true,
    maxOffRp: grouped(wholeNumber(value['max_off_minor'])),
  };
}

function bxgyFields(value: Readonly<Record<string, unknown>>): Partial<PromoDraft> {
  const rule = parseBxgyRule(value);
  if (!rule) return {};
  // The stored hundredths of a percent come first. When they are missing or 0 the parsed rule
  // decides, so a bare get_discount_percent of 50 still opens as a partial discount of "50".
  const bp = limitBp(finiteNumber(value['get_discount_bp'])) || rule.getDiscountBp;
  const partial = bp < FULL_DISCOUNT_BP;
  return {
    partial,
    partialPercent: partial ? percentText(bp) : '',
    buyQty: rule.buyQty,
    getQty: rule.getQty,
    productScope: rule.restricted ? 'specific' : 'all',
    products: [...new Set(rule.itemIds)].map((itemId) => ({ itemId, qty: 1 })),
    ...(rule.select !== 'cheapest' && { select: rule.select }),
  };
}

function bundleFields(value: Readonly<Record<string, unknown>>): Partial<PromoDraft> {
  const rule = parseBundlePriceRule(value);
  if (!rule) return {};
  // Folds repeated ids back into quantities: cake, cake, cake, tea becomes 3 and 1. The Set keeps
  // the order in which the items first appear.
  const products = [...new Set(rule.itemIds)].map((itemId) => ({
    itemId,
    qty: rule.itemIds.filter((id) => id === itemId).length,
  }));
  return { products, bundlePriceRp: grouped(rule.bundledPrice) };
}

function orderFields(kind: string, value: Readonly<Record<string, unknown>>): Partial<PromoDraft> {
  const decoded = decodeOrderPromoValue(kind, value) ?? {};
  // percent_bp overrules percent: 1_500 beside a percent of 10 opens as "15".
  const bp = limitBp(finiteNumber(value['percent_bp'])) || promoPercentToBp(decoded.percent);
  const amount = amountOff(decoded);
  // With both an amount and a percentage stored, the percentage wins.
  const thresholdMode = amount > 0 && bp === 0 ? 'amount' : 'percent';
  const maxOffRp = grouped(decoded.max_off_minor ?? 0);
  // The amount mode has no input for a limit. The copy lets buildValue see that maxOffRp is still
  // the stored one and keep it; once the two differ, the limit is dropped.
  const hidesLimit = kind === 'threshold_spend' && thresholdMode === 'amount' && maxOffRp !== '';
  return {
    percent: percentText(bp),
    amountRp: grouped(amount),
    minSubtotalRp: grouped(decoded.min_subtotal ?? 0),
    maxOffRp,
    thresholdMode,
    ...(hidesLimit && { storedMaxOffRp: maxOffRp }),
  };
}
