import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { InventoryLevel } from '@meradin/wire/stock/inventory';
import { weighedUnitOf } from '../order/weighedUnitOf';

export type StockClass = 'out' | 'low' | 'ok' | 'uncounted';

/** The stock of one size of an item. */
export interface StockRow {
  variantId: string;
  name: string;
  size?: string;
  quantity: number;
  /** Of what is weighed. */
  unit?: string;
  minimum: number;
  class: StockClass;
}

const ORDER: readonly StockClass[] = ['out', 'low', 'uncounted', 'ok'];

function classOf({ never_counted }: InventoryLevel, quantity: number, minimum: number): StockClass {
  if (never_counted) return 'uncounted';
  if (quantity <= 0) return 'out';
  return quantity <= minimum ? 'low' : 'ok';
}

/** What is counted at this outlet, what needs somebody first. */
export function stockRows(
  levels: readonly InventoryLevel[],
  itemsById: ReadonlyMap<string, CatalogItem>,
  locale: string,
): StockRow[] {
  return levels
    .flatMap((level) => {
      const item = itemsById.get(level.item_id);
      if (!item?.is_inventory_tracked) return [];
      const quantity = Number(level.quantity);
      const minimum = level.variant_min_stock ?? level.reorder_threshold ?? 0;
      return {
        variantId: level.item_variant_id,
        name: level.item_name,
        size: level.variant_name,
        quantity,
        unit: weighedUnitOf(item),
        minimum,
        class: classOf(level, quantity, minimum),
      };
    })
    .sort(
      (a, b) =>
        ORDER.indexOf(a.class) - ORDER.indexOf(b.class) ||
        a.name.localeCompare(b.name, locale, { numeric: true }),
    );
}

export type StockIntent = 'count' | 'in' | 'waste';

/** As the server books it; the typed number is always above zero. */
export function movementOf(intent: StockIntent, typed: number) {
  if (intent === 'count') return { movement_type: 'count_correction', count_to: String(typed) } as const;
  if (intent === 'in') return { movement_type: 'adjustment_in', quantity: String(typed) } as const;
  return { movement_type: 'waste', quantity: String(-typed) } as const;
}
