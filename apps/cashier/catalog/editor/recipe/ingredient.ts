import { recipeUnitChoices, sameUnitSize, stockQuantity } from '@meradin/domain/costing/units';
import { MICROS_PER_RUPIAH, type MoneyMinor } from '@meradin/domain/money/amounts';
import { formatIDRMicros } from '@meradin/domain/money/formatIDR';
import type { RecipeComponent, RecipeRow } from '@meradin/wire/stock/recipes';
import type { Translate } from '../../../i18n/translate';
import { fmtIDR } from '../../../kit/format/money';
import { fmtQty, fmtStock } from '../../../kit/format/quantity';
import { itemNamed } from './ingredientNames';

/** Something that goes into recipes, as its amount is being typed. */
export interface Ingredient {
  variantId: string;
  itemId: string;
  name: string;
  stockUnit: string;
  /** What an amount may be typed in, the stock unit first. */
  units: readonly string[];
  altUnits: readonly { label: string; factor: number }[];
  /** Of one stock unit; null when nobody has said, undefined for those who may not know. */
  costMicros: number | null | undefined;
}

type Cost = Pick<RecipeRow, 'unit_cost_minor' | 'unit_cost_micros'>;
export const costMicrosOf = ({ unit_cost_minor, unit_cost_micros }: Cost): Ingredient['costMicros'] =>
  unit_cost_micros ??
  (typeof unit_cost_minor === 'number' ? unit_cost_minor * MICROS_PER_RUPIAH : unit_cost_minor);

export const ingredientOf = (component: RecipeComponent, name: string): Ingredient => ({
  variantId: component.variant_id,
  itemId: component.item_id,
  name,
  stockUnit: component.base_unit_label,
  units: component.unit_choices,
  altUnits: component.alt_units,
  costMicros: costMicrosOf(component),
});

/** Its units stand in the menu that every till keeps. */
export function ingredientOfRow(row: RecipeRow, name: string): Ingredient {
  const altUnits = itemNamed(row.component_item_id)?.alt_units ?? [];
  return {
    variantId: row.component_item_variant_id,
    itemId: row.component_item_id,
    name,
    stockUnit: row.component_unit_label,
    units: recipeUnitChoices(row.component_unit_label, altUnits),
    altUnits,
    costMicros: costMicrosOf(row),
  };
}

const SHORT: Record<string, string> = { gram: 'g', liter: 'L' };
export const shortUnit = (unit: string): string => SHORT[unit.trim().toLowerCase()] ?? unit.trim();

/** "18 g"; as it was typed where that was another unit: "2 sak". */
export const amountText = (
  quantity: string,
  unit: string,
  typed: { entry_quantity?: string; entry_unit?: string } = {},
): string =>
  typed.entry_unit && typed.entry_quantity
    ? `${fmtQty(Number(typed.entry_quantity))} ${shortUnit(typed.entry_unit)}`
    : fmtStock(Number(quantity), unit);

export const unitPriceText = (t: Translate, micros: number, unit: string): string =>
  t('recipe.perUnitTpl', { price: formatIDRMicros(micros), unit: shortUnit(unit) });

/** What an amount costs; `usable` is the percentage of it that is left after trimming. */
export const amountCost = (stockAmount: number, costMicros: number, usable: number): MoneyMinor =>
  Math.round((stockAmount * costMicros * 100) / usable / MICROS_PER_RUPIAH);

/** Runs along with what is typed: what it costs, and how much that is in the stock unit. */
export function amountLine(
  t: Translate,
  { stockUnit, altUnits, costMicros }: Ingredient,
  typed: { quantity: string; unit: string; usable: number },
): string {
  const stock = stockQuantity(typed.quantity, typed.unit, stockUnit, altUnits);
  if (stock === null) return '';
  const isOther = !sameUnitSize(typed.unit, stockUnit);
  return [
    costMicros && fmtIDR(amountCost(Number(stock), costMicros, typed.usable)),
    costMicros && !isOther && unitPriceText(t, costMicros, stockUnit),
    isOther && `${fmtQty(Number(stock))} ${shortUnit(stockUnit)}`,
    costMicros === null && t('recipe.noPrice'),
  ]
    .filter(Boolean)
    .join(' · ');
}
