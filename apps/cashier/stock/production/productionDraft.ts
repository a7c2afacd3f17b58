import { recipeUnitChoices, stockQuantity } from '@meradin/domain/costing/units';
import { newClientEventId } from '../../api/write/clientEventId';
import type { Prep } from '../../catalog/editor/recipe/productionRequest';
import { createStore } from '../../platform/createStore';

/** What is being noted as made. It outlives its view: a tablet turns or locks. */
export interface ProductionDraft {
  itemId: string;
  variantId: string;
  /** As typed, in `unit`. */
  text: string;
  unit: string;
  note: string;
  eventId: string;
  /** Sent, and no answer came: it may be booked, so only the very same may be sent again. */
  isUnsure?: boolean;
}

export const productionDraft = createStore<ProductionDraft | null>(null);

/** What is made by the litre or kilogram is noted so: a 5 for five litres must not become five millilitres. */
const batchUnit = ({ base_unit_label: base, recipe_yield_qty }: Prep): string =>
  recipeUnitChoices(base, []).find((unit) => {
    const size = Number(stockQuantity('1', unit, base, []));
    return size >= 1000 && Number(recipe_yield_qty) >= size;
  }) ?? base;

export const startProduction = (prep: Prep): void =>
  productionDraft.set((now) =>
    now?.isUnsure || now?.variantId === prep.variant_id
      ? now
      : {
          itemId: prep.item_id,
          variantId: prep.variant_id,
          unit: batchUnit(prep),
          text: '',
          note: '',
          eventId: newClientEventId(),
        },
  );

export const changeProduction = (part: Partial<ProductionDraft>): void =>
  productionDraft.set((now) => now && { ...now, ...part });
