import { randomUUID } from 'node:crypto';
import type { TestServer } from '@meradin/server/testing';
import { expect } from 'vitest';
import { orderItems, orders } from '../../../../server/src/bills/rows';
import { items, itemVariants } from '../../../../server/src/catalog/itemRows';
import { users } from '../../../../server/src/core/identity';
import { customers } from '../../../../server/src/customers/rows';
import { serviceStaff } from '../../../../server/src/service/serviceStaff';
import { shifts } from '../../../../server/src/shift/shiftRows';
import { floorTables } from '../../../../server/src/tables/tables';
import type { EntryFields, OutboxEntryKind } from '../queue/entry';
import type { Shop } from '../shop.fixture';

/** What a till may write about: a paid order, an open bill with two equal lines, a second bill, and the rest. */
export async function furnish(shop: Shop) {
  const { db, deviceId, deviceToken } = shop;
  const till = await shop.startTill();
  const [sale, bill, other] = [shop.aSale(), shop.aBill(), shop.aBill()];
  for (const entry of [sale, bill, shop.aRound(bill.localOrderId, 0), other]) await till.enqueue(entry);
  await till.drain();
  const idOf = (event: string) => db.first(orders, { client_event_id: event })!.id;
  const billId = idOf(bill.clientEventId);
  const outletId = sale.body.outlet_id as string;
  const item = { name_localized: {}, kind: 'menu_item', unit_price_minor: 1, is_sellable: true };
  const itemId = db.insert(items, item).id;
  return {
    db,
    till,
    deviceId,
    deviceToken,
    outletId,
    billId,
    itemId,
    bundleId: db.insert(items, { ...item, kind: 'bundle' }).id,
    saleId: idOf(sale.clientEventId),
    otherId: idOf(other.clientEventId),
    lineId: db.first(orderItems, { order_id: billId })!.id,
    shiftId: db.first(shifts, {})!.id,
    cashierId: sale.body.cashier_user_id as string,
    managerId: db.insert(users, { display_name: 'Maya', role: 'manager', outlet_ids: [] }).id,
    variantId: db.insert(itemVariants, { item_id: itemId, unit_price_minor: 1 }).id,
    tableId: db.insert(floorTables, { outlet_id: outletId, code: '7', cleaning_status: 'clean' }).id,
    customerId: db.insert(customers, { name: 'Ani', tier: 'reguler', loyalty_points: 0, notes: '' }).id,
  };
}
export type Place = Awaited<ReturnType<typeof furnish>>;

/** A write of each kind, and how often the server has done it. */
export type Writes = {
  [K in OutboxEntryKind]?: [write: (place: Place) => EntryFields[K], count: (place: Place) => unknown];
};

/** Someone who serves customers, and is off on one day. */
export const aBarber = ({ db, outletId }: Place) =>
  db.insert(serviceStaff, {
    outlet_id: outletId,
    name: 'Budi',
    color: 'teal',
    serves: true,
    regular_days_off: [],
    days: [{ business_date: '2026-03-21', status: 'off' }],
    client_updated_at: '2026-03-20T03:00:00.000Z',
  }).id;

/** Queues the write, loses the server's first answer, and sends it again. */
export async function sendTwice(server: TestServer, place: Place, kind: OutboxEntryKind, fields: object) {
  const { till } = place;
  const entry = { kind, clientEventId: randomUUID(), enqueuedAt: new Date().toISOString() };
  await till.enqueue({ ...entry, authoredOffline: true, ...fields } as never);
  const stop = server.fail(/^\/v1/, { dropAnswer: true });
  await till.drain({ sendWhileOffline: true });
  stop();
  expect(till.loadLists().queue).toHaveLength(1);
  await till.drain({ sendWhileOffline: true });
  expect(till.loadLists()).toEqual({ queue: [], quarantine: [] });
}
