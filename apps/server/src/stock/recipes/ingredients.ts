import { pickName } from '@meradin/domain/catalog/localizedName';
import { RecipeCostError } from '@meradin/domain/costing/recipeCostError';
import { convertToBase, recipeUnitChoices, sameUnitSize, stockQuantity } from '@meradin/domain/costing/units';
import type { RecipeRow } from '@meradin/wire/stock/recipes';
import { type ItemRow, items, itemVariants, type VariantRow } from '../../catalog/itemRows.ts';
import { refuse } from '../../core/refusal.ts';
import type { Db } from '../../core/store/store.ts';

/** A size that goes into recipes. */
export interface Ingredient {
  size: VariantRow;
  item: ItemRow;
}

export const findIngredient = (db: Db, sizeId: string): Ingredient | undefined => {
  const size = db.find(itemVariants, sizeId);
  const item = size && db.find(items, size.item_id);
  return item && { size, item };
};

/** What its stock and its recipe quantities are held in. */
export const stockUnitOf = ({
  base_unit_label,
  kind,
  weight_unit_label,
}: {
  base_unit_label?: string | null;
  kind: string;
  weight_unit_label?: string | null;
}): string => base_unit_label?.trim() || (kind === 'weight' ? weight_unit_label?.trim() || 'gram' : 'pcs');

export const unitChoicesOf = (item: ItemRow): string[] =>
  recipeUnitChoices(stockUnitOf(item), item.alt_units ?? []);

/** "Gelas Kertas 8 oz": the size's name only where it has one. */
export const ingredientName = ({ size, item }: Ingredient): string =>
  [pickName(item, 'id-ID'), pickName(size, 'id-ID')].filter(Boolean).join(' ');

/** An amount as it is stored: in the stock unit, and as it was typed where that was another one. */
export function amountOf({ item }: Ingredient, typed: string, unit: string | undefined) {
  const isOther = unit !== undefined && !sameUnitSize(unit, stockUnitOf(item));
  const quantity = reckoned(() => convertToBase(typed, unit, stockUnitOf(item), item.alt_units ?? []));
  return {
    quantity,
    entry_quantity: isOther ? typed : null,
    entry_unit: isOther ? unit.trim() : null,
  };
}

type Entry = Pick<RecipeRow, 'entry_quantity' | 'entry_unit'>;

/** How an amount was typed, while that still is as much: its tray may have ended since, or hold another number. */
export function entryOf(
  { item }: Ingredient,
  { quantity, entry_quantity, entry_unit }: Entry & Pick<RecipeRow, 'quantity'>,
): Entry {
  if (!entry_quantity || !entry_unit) return {};
  const stock = stockQuantity(entry_quantity, entry_unit, stockUnitOf(item), item.alt_units ?? []);
  return stock !== null && Number(stock) === Number(quantity) ? { entry_quantity, entry_unit } : {};
}

/** Amounts that can't be reckoned with are refused by the name of what is wrong. */
export function reckoned<Result>(work: () => Result): Result {
  try {
    return work();
  } catch (error) {
    if (error instanceof RecipeCostError) refuse(422, error.code);
    throw error;
  }
}
