/*
 * Works out the least a service comes to on the bill, and whether it can cost more. Totals are
 * prepared once for the whole list; the function returned then answers for one service at a time.
 */
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { totalsOfPromised } from '../bills/workedOut.ts';
import type { Db } from '../core/store/store.ts';

interface VisitPrice {
  lowest: number;
  costsMore: boolean;
}

/** What services come to on the bill. Nobody is promised a price that only short hair pays. */
export function visitPrices(
  db: Db,
  outlet: Outlet,
  services: readonly CatalogItem[],
): (service: CatalogItem) => VisitPrice {
  const ids = services.map(({ id: item_id }) => ({ item_id }));
  const totalOf = totalsOfPromised(db, outlet.id, ids);
  return ({ id, variants: sizes = [], unit_price_minor, price_is_minimum }) => {
    // Two or more sizes replace the service's own price: 50 and 80 give 50 as the lowest, and
    // costsMore is true.
    const prices = sizes.length > 1 ? sizes.map((size) => size.unit_price_minor) : [unit_price_minor];
    const price_snapshot_minor = Math.min(...prices);
    return {
      lowest: totalOf([{ id, item_id: id, price_snapshot_minor }]),
      costsMore: price_is_minimum === true || prices.some((price) => price > price_snapshot_minor),
    };
  };
}
