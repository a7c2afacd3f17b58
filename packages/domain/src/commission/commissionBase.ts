import { addAmounts } from '../money/amounts.ts';
import { largestRemainder } from '../money/largestRemainder.ts';
import { mulDivHalfUp } from '../money/mulDiv.ts';
import type { CommissionOrderInput, CommissionPart, CommissionUnit } from './commissionOrder.ts';

/** What commission is counted on, after the materials were taken off. */
export interface CommissionBase {
  base: number;
  materials: number;
  materialsEstimated: number;
}

/** The price of every part of every unit, less its share of the order's discounts where those count. */
export function partPrices(order: CommissionOrderInput, afterDiscount: boolean): number[][] {
  if (!afterDiscount) return order.units.map((unit) => unit.parts.map((part) => Math.max(0, part.subtotal)));

  const parts = order.units.flatMap((unit) => unit.parts);
  const prices = parts.map((part) => Math.max(0, part.subtotal - part.own_discount));
  const orderDiscount = order.discount_total - addAmounts(parts.map((part) => part.own_discount));
  const shares = largestRemainder(Math.min(orderDiscount, addAmounts(prices)), prices);
  const reduced = prices.map((price, index) => price - shares[index]!);
  return order.units.map((unit) => reduced.splice(0, unit.parts.length));
}

export function commissionBase(
  unit: CommissionUnit,
  prices: readonly number[],
  deductMaterials: boolean,
): CommissionBase {
  const counted = unit.parts.map((part, index) => remainingOf(part, prices[index]!));
  const value = unit.value_override ?? addAmounts(counted) + (unit.paid_ahead ?? 0);
  if (!deductMaterials) return { base: value, materials: 0, materialsEstimated: 0 };

  const cost = addAmounts(unit.parts.map((part) => remainingOf(part, part.cost_minor ?? 0)));
  const estimated = addAmounts(unit.parts.map((part) => remainingOf(part, part.cost_estimated_minor ?? 0)));
  const materials = Math.min(cost, value);
  // Materials dearer than the service: what is known for certain counts first.
  const known = Math.min(Math.max(0, cost - estimated), materials);
  return { base: value - materials, materials, materialsEstimated: materials - known };
}

/** The part of `amount` that belongs to the quantity not refunded. */
function remainingOf({ qty_micro, remaining_micro }: CommissionPart, amount: number): number {
  return qty_micro > 0 && remaining_micro > 0 ? mulDivHalfUp(amount, remaining_micro, qty_micro) : 0;
}
