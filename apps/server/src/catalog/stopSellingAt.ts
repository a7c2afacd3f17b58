import { ALL_OUTLET_CHANNELS } from '@meradin/domain/catalog/offered';
import type { Db } from '../core/store/store.ts';
import { outletChannels } from './itemRows.ts';

/** An outlet sells an item from now on as if nobody had said anything about it there: it does. */
export function sellAgainAt(db: Db, outlet_id: string, item_id: string): void {
  for (const { id } of db.list(outletChannels, { item_id, outlet_id })) db.remove(outletChannels, id);
}

/** In no way, whatever was said before. */
export function stopSellingAt(db: Db, outlet_id: string, item_id: string): void {
  sellAgainAt(db, outlet_id, item_id);
  for (const channel of ALL_OUTLET_CHANNELS)
    db.insert(outletChannels, { item_id, outlet_id, channel, is_active: false });
}
