import { packageDishes } from '@meradin/domain/rental/bill/packageDishes';
import { isRoundOfDishes } from '@meradin/domain/rental/bill/roundOfDishes';
import { type OrderItemRow, orders } from '../bills/rows.ts';
import type { Db } from '../core/store/store.ts';
import { playRecordOf, pricedRecord } from './playRecord.ts';
import { rentalSessions } from './rows.ts';

/** What food costs that came with a package of time, also on the bill of a guest who pays apart. */
export function shareOfPackage(db: Db, line: OrderItemRow): number[] {
  if (!isRoundOfDishes(line.batch_id)) return [];
  const startedAt = Date.parse(line.batch_sent_at) / 1000;
  return [line.order_id, db.get(orders, line.order_id).split_from]
    .flatMap((order_id) => (order_id ? db.list(rentalSessions, { order_id }) : []))
    .map((session) => pricedRecord(playRecordOf(db, session)))
    .flatMap(({ terms, snapshot }) => packageDishes(terms, snapshot, startedAt))
    .filter(({ item_id }) => item_id === line.item_id)
    .map(({ unit_price_minor }) => unit_price_minor);
}
