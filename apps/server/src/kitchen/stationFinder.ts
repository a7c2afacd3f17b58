import { resolveStation, stationKey } from '@meradin/domain/kitchen/station';
import type { BillLine } from '@meradin/wire/bills/bills';
import { items } from '../catalog/itemRows.ts';
import type { Db } from '../core/store/store.ts';
import { categoryTree, stationNames } from './kitchenStations.ts';

/** Where lines are made, spelled as the list of stations has it, or `NOT_MADE`. Undefined for the main kitchen. */
export function stationFinder(db: Db): (line: BillLine) => string | undefined {
  const names = new Map(stationNames(db).map((name) => [stationKey(name), name]));
  const tree = categoryTree(db);
  return (line) => {
    const item = db.find(items, line.item_id);
    const own = line.kitchen_station?.trim() || item?.kitchen_station;
    const station = resolveStation(own, item?.category_id ?? line.open_category_id, tree);
    return names.get(stationKey(station)) || station || undefined;
  };
}
