import { enteredCost } from '@meradin/domain/costing/enteredCost';
import { recipeUnitChoices } from '@meradin/domain/costing/units';
import { MICROS_PER_RUPIAH } from '@meradin/domain/money/amounts';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { NewItem } from '@meradin/wire/catalog/itemWrites';
import type { Ingredient } from './ingredient';
import type { NewIngredient } from './useIngredientForm';

export const NEW_UNITS = ['gram', 'ml', 'pcs', 'kg', 'liter'] as const;

/** Recipes go by grams and millilitres: what is bought by the kilogram is kept in grams. */
const LARGER: Record<string, { stockUnit: string; alt: { label: string; factor: number } }> = {
  kg: { stockUnit: 'gram', alt: { label: 'kg', factor: 1000 } },
  liter: { stockUnit: 'ml', alt: { label: 'liter', factor: 1000 } },
};

/** What a price is asked for: nobody knows what a gram costs. */
export const pricedUnit = (unit: string): string => ({ gram: 'kg', ml: 'liter' })[unit] ?? unit;

export function newIngredientBody(
  { name, unit, price, eventId }: NewIngredient,
  seesCosts: boolean,
): NewItem {
  const { stockUnit = unit, alt } = LARGER[unit] ?? {};
  const cost = seesCosts && price ? enteredCost(Number(price), pricedUnit(unit), stockUnit, []) : null;
  return {
    name_localized: { 'id-ID': name.trim() },
    kind: 'good',
    unit_price_minor: 0,
    is_sellable: false,
    is_inventory_tracked: true,
    base_unit_label: stockUnit,
    ...(alt && { alt_units: [alt] }),
    ...cost,
    client_event_id: eventId,
  };
}

export function ingredientMade(item: CatalogItem, name: string): Ingredient | undefined {
  const variantId = item.sole_variant_id;
  const stockUnit = item.base_unit_label ?? 'pcs';
  const altUnits = item.alt_units ?? [];
  return variantId === undefined
    ? undefined
    : {
        variantId,
        itemId: item.id,
        name,
        stockUnit,
        altUnits,
        units: recipeUnitChoices(stockUnit, altUnits),
        costMicros: item.cost_hidden
          ? undefined
          : (item.unit_cost_micros ?? (item.unit_cost_minor ?? 0) * MICROS_PER_RUPIAH) || null,
      };
}
