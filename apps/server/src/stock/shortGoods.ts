import { isSoldAtOutlet } from '@meradin/domain/catalog/offered';
import { piecesLeft } from '@meradin/domain/stock/dualUnit';
import { snapshotAfterOpenBills } from '@meradin/domain/stock/openBills';
import { stockClass } from '@meradin/domain/stock/stockClass';
import { type FreeStock, levelsToStockMap } from '@meradin/domain/stock/stockSnapshot';
import { productStatusReason, productTotal, sizeFactsOf } from '@meradin/domain/stock/stockStatus';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { outletChannels } from '../catalog/itemRows.ts';
import { groups } from '../core/groups.ts';
import type { Db } from '../core/store/store.ts';
import { levelsOfItems } from './levels.ts';
import { IS_DERIVED } from './recipes/derivedLevels.ts';
import { IS_UNKNOWN } from './unknownShelves.ts';

/** An item that the stock of an outlet calls out or low. */
export interface ShortGoods {
  item_id: string;
  names: string;
  /** Which sizes are short; all of them where it is the item as a whole. */
  sizes: readonly string[];
  /** Of these together, in the unit that the stock is kept in; never above 0 where one has run out. */
  quantity: number;
  /** The same as people count it: in pieces, where there are some. */
  left: number;
  unit: string | undefined;
}

interface Doubtful {
  item_id: string;
  names: string;
  is_sellable: 0 | 1;
  base_unit_label: string | null;
}

/**
 * What may be short, and little else: of 20,000 goods nobody reads the stock while tills wait. Whether it is, says
 * `stockClass`, as on the till. So this has to find all that can be: what customers have ordered lies on no shelf for others.
 */
const doubtfulAt = (db: Db, outlet: string): Doubtful[] =>
  db.select(
    `WITH doubtful AS (
       SELECT items.id FROM stock_levels level
         CROSS JOIN item_variants size ON size.id = level.item_variant_id
         CROSS JOIN items ON items.id = size.item_id
       WHERE level.outlet_id = :outlet
         -- Most shelves are beyond every minimum, which nobody has to look up then.
         AND CAST(level.quantity AS REAL) <= MAX(0, COALESCE(level.variant_min_stock, 0), (SELECT COALESCE(MAX(reorder_threshold), 0) FROM items))
         AND CAST(level.quantity AS REAL) <= MAX(0, COALESCE(level.variant_min_stock, 0), COALESCE(items.reorder_threshold, 0))
         AND NOT ${IS_UNKNOWN}
       UNION SELECT id FROM items WHERE dual_unit IS NOT NULL
       UNION SELECT line.item_id FROM orders
         CROSS JOIN order_items line ON line.order_id = orders.id AND line.kitchen_state = 'held'
       WHERE orders.outlet_id = :outlet AND orders.status IN ('open', 'partial_paid')
     )
     SELECT items.id AS item_id, items.name_localized AS names, items.is_sellable, items.base_unit_label
     FROM doubtful CROSS JOIN items USING (id)
     WHERE items.archived_at IS NULL AND items.is_inventory_tracked AND NOT (${IS_DERIVED})`,
    { outlet },
  );

export function shortGoodsAt(db: Db, outlet: Outlet, now: string): ShortGoods[] {
  const doubtful = doubtfulAt(db, outlet.id);
  const ids = doubtful.map(({ item_id }) => item_id);
  const stock = levelsToStockMap(levelsOfItems(db, outlet.id, ids));
  const switches = new Map(groups(db.list(outletChannels, { item_id: ids }), ({ item_id }) => item_id));
  return doubtful.flatMap(({ item_id, names, is_sellable, base_unit_label }) => {
    const known = stock.get(item_id);
    if (!known) return [];
    const free = snapshotAfterOpenBills(known, item_id, null);
    const about = {
      isIngredient: !is_sellable && !!base_unit_label,
      isSold: isSoldAtOutlet({ outlet_channels: switches.get(item_id) }, outlet),
    };
    const kind = stockClass(free, about, Date.parse(now));
    if (kind !== 'out' && kind !== 'low') return [];
    const unit = base_unit_label || undefined;
    return { item_id, names, ...(kind === 'out' ? outOf(free, unit) : fewOf(free, unit)) };
  });
}

/** Below zero where more was sold than had been counted; what is kept for customers is there. */
function outOf(stock: FreeStock, unit: string | undefined) {
  const shelves = [...stock.byVariant].map(([id, free]) => free + (stock.putAside?.get(id) ?? 0));
  const quantity = Math.min(0, ...shelves);
  return { sizes: [...stock.byVariant.keys()], quantity, left: quantity, unit };
}

function fewOf(stock: FreeStock, unit: string | undefined) {
  const ids = [...stock.byVariant.keys()];
  const facts = sizeFactsOf(stock).map((size, at) => ({ ...size, label: ids[at]! }));
  const sizes = productStatusReason(stock.reorderThreshold, facts)?.labels ?? ids;
  const quantity = productTotal(facts.filter(({ label }) => sizes.includes(label)));
  const pieces = piecesLeft(sizes.flatMap((id) => stock.dual?.get(id) ?? []));
  return pieces && pieces.pieces > 0
    ? { sizes, quantity, left: pieces.pieces, unit: pieces.label }
    : { sizes, quantity, left: quantity, unit };
}
