import { randomUUID } from 'node:crypto';
import { isNotMade } from '@meradin/domain/kitchen/station';
import type { BillLine } from '@meradin/wire/bills/bills';
import type { Names } from '@meradin/wire/catalog/items';
import { items, itemVariants } from '../catalog/itemRows.ts';
import type { Db } from '../core/store/store.ts';
import { thenOf } from '../core/then.ts';
import { stationFinder } from '../kitchen/stationFinder.ts';
import { outlets } from '../outlet/outlets.ts';
import { type OrderItemRow, orderItems, orders } from './rows.ts';
import { type Serving, takeFromStock } from './stock.ts';

/** Lines that come to a bill together. */
export interface Round {
  orderId: string;
  batchId: string;
  sentAt: string;
  /** Whether a kitchen display follows them. Without one they count as served. */
  toDisplay: boolean;
  /** The kitchen has heard of it before the till could send it. */
  wasTold?: boolean;
}

export function addLines(call: Serving, lines: readonly BillLine[], round: Round): OrderItemRow[] {
  const { db } = call;
  // One by one: a list of ids would walk through the whole menu.
  const nameOf = (line: BillLine) => {
    const names = db.find(items, line.item_id)?.name_localized;
    const sold = thenOf(db) && soldAs(db, line);
    // The owner may have used the item for something else since a till sold it without a connection.
    const isRenamed =
      sold && !Object.values(names ?? {}).some((name) => sold === name || sold.startsWith(`${name} — `));
    return isRenamed ? sold : nameIn(names);
  };
  const stationOf = stationFinder(db);
  const { outlet_id } = db.get(orders, round.orderId);
  const had_display = db.get(outlets, outlet_id).uses_kds === true;
  const withIds = lines.map((line) => ({ id: randomUUID() as string, line }));
  const idOf = new Map(withIds.map(({ id, line }) => [line.local_id, id]));
  const added = withIds.map(({ id, line }) => {
    const station = stationOf(line);
    // Whoever sells it hands it over.
    const isCooked = !isNotMade(station);
    return db.insert(orderItems, {
      ...line,
      id,
      stock_line_id: id,
      ordered_quantity: line.quantity,
      order_id: round.orderId,
      name: line.open_name || nameOf(line) || line.kitchen_name || '',
      item_variant_id: line.item_variant_id || null,
      kitchen_station: station,
      kitchen_state: !isCooked
        ? 'served'
        : line.hold_for_later
          ? 'held'
          : round.toDisplay
            ? 'pending'
            : 'served',
      had_display,
      ...(round.wasTold && !line.hold_for_later && { on_paper: true }),
      batch_id: round.batchId,
      batch_sent_at: round.sentAt,
      parent_order_item_id: (line.parent_local_id && idOf.get(line.parent_local_id)) || null,
    });
  });
  const sent = added.filter(({ kitchen_state }) => kitchen_state !== 'held');
  takeFromStock(call, outlet_id, sent, round.sentAt);
  return added;
}

/** As the till has called it, without the size: that stands behind the name wherever it is read. */
function soldAs(db: Db, { kitchen_name = '', item_variant_id }: BillLine): string {
  const size = db.find(itemVariants, item_variant_id);
  const said = Object.values(size?.name_localized ?? {}).map((name) => ` — ${name}`);
  const end = said.find((each) => kitchen_name.endsWith(each)) ?? '';
  return kitchen_name.slice(0, kitchen_name.length - end.length);
}

const nameIn = (names: Names | undefined) => names?.['id-ID'] || Object.values(names ?? {}).find(Boolean);
