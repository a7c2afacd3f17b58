/*
 * Finds out which materials the begun work of an order has used, as one line of text for each
 * order line. The recipes are fetched together once, when the component mounts, and the result
 * stays empty until all of them have been answered.
 */
import { recipeLineQty } from '@meradin/domain/costing/recipeLineQty';
import type { TitipanLine } from '@meradin/wire/titipan/titipanRow';
import { useEffect, useState } from 'react';
import { fetchItemRecipe } from '../../api/stock/recipes';
import { useCatalog } from '../../catalog/useCatalog';
import { fmtStock } from '../../kit/format/quantity';
import type { Goods } from '../board/goods';

interface Materials {
  lineId: string;
  /** "Deterjen 80 ml, Pewangi 20 ml" */
  used: string;
}

/** Work that has begun, and may have used something up. */
export const begunWork = ({ status, lines }: Pick<Goods, 'status' | 'lines'>): readonly TitipanLine[] =>
  status === 'received'
    ? []
    : lines.filter(({ item_id, revenue_class }) => item_id && revenue_class !== 'goods');

/** What the recipes of begun work say; nothing for whoever may not read them. */
export function useMaterials(goods: Goods): readonly Materials[] {
  const { knownItemsById } = useCatalog();
  const [found, setFound] = useState<readonly Materials[]>([]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: as the order was when somebody began to cancel it.
  useEffect(() => {
    // Set on unmount, so that recipes which arrive late no longer touch the state.
    let isGone = false;
    const reading = begunWork(goods).map(async (line): Promise<Materials[]> => {
      const { rows, stock_mode } = await fetchItemRecipe(line.item_id, line.variant_id);
      if (stock_mode === 'from_stock' || rows.length === 0) return [];
      const item = knownItemsById.get(line.item_id);
      // Only goods priced per kilo need the weights and the number of bags; the rest, and items
      // that the catalog doesn't know, go by the plain quantity.
      const { measured_grams, charged_grams, bag_grams } = line;
      const { qty } =
        item?.price_basis === 'per_kg'
          ? recipeLineQty(
              item.recipe_qty_basis ?? '',
              ...([line.quantity, measured_grams, charged_grams, bag_grams?.length ?? null] as const),
            )
          : { qty: line.quantity };
      // A recipe row of 20 ml on a quantity of 4 reads as 80 ml.
      const used = rows.map(
        ({ component_name, component_unit_label: unit, uom_code, quantity }) =>
          `${component_name} ${fmtStock(Number(quantity) * Number(qty), unit || uom_code)}`,
      );
      return [{ lineId: line.id, used: used.join(', ') }];
    });
    // One recipe that can't be read leaves out its own line only; with `Promise.all` it would lose
    // the others too.
    void Promise.allSettled(reading).then((all) => {
      if (isGone) return;
      setFound(all.flatMap((read) => (read.status === 'fulfilled' ? read.value : [])));
    });
    return () => {
      isGone = true;
    };
  }, []);
  return found;
}
