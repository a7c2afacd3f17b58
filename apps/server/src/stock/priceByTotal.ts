import { MICROS_PER_RUPIAH } from '@meradin/domain/money/amounts';
import { largestRemainder } from '@meradin/domain/money/largestRemainder';
import { isDiscount } from '@meradin/domain/stock/isDiscount';
import type { GoodsPayment } from '@meradin/wire/stock/inventory';
import { itemVariants } from '../catalog/itemRows.ts';
import type { Db } from '../core/store/store.ts';
import type { Goods } from './receiveGoods.ts';

/**
 * Where a bill has a total, and some goods no price, the rest of the total is theirs. Several share it as they cost the
 * last time, else by their order; where nobody knows that, a guess would stand in every later report, so they stay
 * without. Where no total is known, they cost what was ordered.
 */
export function priceByTotal(
  db: Db,
  goods: readonly Goods[],
  payment: GoodsPayment | undefined,
  ordered: ReadonlyMap<string, number> = new Map(),
): Goods[] {
  const all = [...goods];
  const unpriced = all.filter(({ unit_cost_micros }) => unit_cost_micros === null);
  if (!payment) {
    return all.map((each) => ({
      ...each,
      unit_cost_micros: each.unit_cost_micros ?? ordered.get(each.item_variant_id) ?? null,
    }));
  }
  const known = all.reduce(
    (sum, { quantity, unit_cost_micros }) => sum + quantity * (unit_cost_micros ?? 0),
    0,
  );
  if (unpriced.length === 0) return discounted(all, known / MICROS_PER_RUPIAH, payment.total_minor);
  const rest = payment.total_minor - Math.round(known / MICROS_PER_RUPIAH);
  const weights = unpriced.map(({ item_variant_id: id, quantity }) => {
    const cost = db.get(itemVariants, id).unit_cost_minor || (ordered.get(id) ?? 0) / MICROS_PER_RUPIAH;
    return Math.round(quantity * cost);
  });
  if (rest <= 0 || (unpriced.length > 1 && weights.includes(0))) return all;
  const shares = unpriced.length === 1 ? [rest] : largestRemainder(rest, weights);
  return all.map((each) => {
    const share = shares[unpriced.indexOf(each)];
    if (share === undefined) return each;
    return { ...each, unit_cost_micros: Math.round((share * MICROS_PER_RUPIAH) / each.quantity) };
  });
}

/** A supplier who gave something off has sold them for less. */
function discounted(goods: Goods[], price: number, paid: number): Goods[] {
  if (!isDiscount(Math.round(price), paid)) return goods;
  return goods.map((each) => ({
    ...each,
    unit_cost_micros: Math.round((each.unit_cost_micros ?? 0) * (paid / price)),
  }));
}
