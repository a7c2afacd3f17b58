/*
 * Works out an example bill for a draft and what the promotion would take off it. The draft is
 * first built into the value that would be stored, and the engine's own calculations run on that
 * value, so the example follows the same rules as a sale. Kinds on the whole order use a single
 * amount, while kinds on items need catalogue items to make up a bill. If either the value or the
 * example can't be made, there is no preview.
 */
import type { MoneyMinor } from '../../money/amounts.ts';
import { type ById, lookUp } from '../../money/lookUp.ts';
import { computeBundlePriceTakes, parseBundlePriceRule } from '../engine/bundlePrice.ts';
import { computeBxgyTakes, parseBxgyRule } from '../engine/bxgy.ts';
import type { PromoComboLine } from '../engine/comboLines.ts';
import { computeOrderPromoValueDiscount } from '../engine/orderPromoValue.ts';
import type { PromotionValue } from '../engine/types.ts';
import { buildValue } from './buildValue.ts';
import { isProductKind, type PromoDraft } from './promoDraft.ts';
import { eligibleProducts, isEligible, type PromoItem } from './promoItem.ts';
import { rp } from './typedFields.ts';

/** The example bill of a promotion that names no items. */
export const PREVIEW_BASE: MoneyMinor = 100_000;

export interface PromoPreview {
  /** A bill without items is one row that has only its amount. */
  rows: { itemId?: string; qty: number | null; name: string; amount: MoneyMinor }[];
  off: MoneyMinor;
  /**
   * The sum of the row amounts less what is taken off.
   */
  pay: MoneyMinor;
}

/** What the draft would give on an example bill; null while it is incomplete. */
export function previewFor(
  draft: PromoDraft,
  itemsById: ById<PromoItem>,
  items: readonly PromoItem[],
): PromoPreview | null {
  const value = buildValue(draft);
  // A play_pay draft gets no preview even when it is complete.
  if (!value || draft.kind === 'play_pay') return null;
  if (!isProductKind(draft.kind)) {
    const minimum = draft.kind === 'threshold_spend' ? rp(draft.minSubtotalRp) : 0;
    // The example has to reach the minimum, or it would show no discount: with a minimum of
    // 300_000 the bill is 300_000, not 100_000.
    const amount = Math.max(PREVIEW_BASE, minimum);
    const off = computeOrderPromoValueDiscount(draft.kind, value, amount);
    return { rows: [{ qty: null, name: '', amount }], off, pay: amount - off };
  }
  const example =
    draft.kind === 'bxgy' ? bxgyExample(draft, itemsById, items) : bundleExample(draft, itemsById);
  if (!example) return null;
  const rows = example.map(({ item, qty }) => ({
    itemId: item.id,
    qty,
    name: item.name,
    amount: qty * item.price,
  }));
  const off = comboDiscount(draft.kind, value, example);
  return { rows, off, pay: rows.reduce((sum, row) => sum + row.amount, 0) - off };
}

type Example = { item: PromoItem; qty: number }[];

function bundleExample(draft: PromoDraft, itemsById: ById<PromoItem>): Example | null {
  const example = draft.products.flatMap(({ itemId, qty }) => {
    const item = lookUp(itemsById, itemId);
    return item ? { item, qty } : [];
  });
  // One item that can't be found cancels the example, since the bundle would otherwise be shown
  // without a part of its contents.
  return example.length === draft.products.length ? example : null;
}

function bxgyExample(
  draft: PromoDraft,
  itemsById: ById<PromoItem>,
  items: readonly PromoItem[],
): Example | null {
  const { buyQty, getQty, productScope } = draft;
  // Only the first two items that qualify matter, in the order of the catalogue or of the draft.
  // Weighed and free ones are passed over.
  const [first, second] =
    productScope === 'all' ? items.filter(isEligible) : eligibleProducts(draft, itemsById);
  if (!first) return null;
  // Two different items fit only a group of two. Otherwise one item fills the whole group: buy 2,
  // get 1 with tea at 5_000 makes 3 units for 15_000.
  return second && buyQty === 1 && getQty === 1
    ? [
        { item: first, qty: 1 },
        { item: second, qty: 1 },
      ]
    : [{ item: first, qty: buyQty + getQty }];
}

function comboDiscount(kind: string, value: PromotionValue, example: Example): MoneyMinor {
  // The index serves as line id, so lines stay distinct even if an item comes up twice.
  const lines: PromoComboLine[] = example.map(({ item, qty }, index) => ({
    id: String(index),
    itemId: item.id,
    qty,
    unitPrice: item.price,
    weighed: item.weighed,
  }));
  if (kind === 'bundle_price') {
    const rule = parseBundlePriceRule(value);
    return rule ? computeBundlePriceTakes(rule, lines).amount : 0;
  }
  // The value goes through the parser for stored rules, and one that it refuses takes off 0.
  const rule = parseBxgyRule(value);
  return rule ? computeBxgyTakes(rule, lines).takes.reduce((sum, take) => sum + take.value, 0) : 0;
}
