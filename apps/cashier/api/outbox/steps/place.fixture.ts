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

/** What a till may write about: a paid order, an open bill with two equal lines, a second bill, goods, and the rest. */
export async function furnish(shop: Shop) {
  const { db, deviceId, deviceToken } = shop;
  const till = await shop.startTill();
  const [sale, bill, other, dropOff] = [shop.aSale(), shop.aBill(), shop.aBill(), shop.aBill()];
  dropOff.body.titipan = {
    device_id: deviceId,
    nota_letter: 'A',
    nota_seq: 1,
    bags: 3,
    pay_timing: 'pickup',
    customer_name: 'Bu Rina',
    ready_at: '2026-03-21T03:00:00.000Z',
  };
  const opened = [sale, bill, shop.aRound(bill.localOrderId, 0), other, dropOff];
  for (const entry of opened) await till.enqueue(entry);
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
    dropOffId: idOf(dropOff.clientEventId),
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

/** Of these kinds a row isn't enough: the tests that send them twice, or why nobody can send one yet. */
const elsewhere = {
  sale: 'drain.faults',
  openTab: 'drain.faults',
  addLines: 'drain.faults',
  closeAndPay: 'drain.faults',
  receiptPhoto: 'files/sideUploads',
  attendancePunch: 'files/sideUploads',
  rentalStart: 'rentals',
  rentalEvent: 'rentals',
  rentalStop: 'rentals',
  rentalTicket: 'rentals',
  rentalOvertime: 'rentals',
  rentalOpenTableClose: 'rentals',
  bookingArrive: 'rentals',
  bookingUnseat: 'rentals',
  kelasEnrolment: 'no classes on the server',
  kelasEnrolmentCancel: 'no classes on the server',
  kelasAttendance: 'no classes on the server',
} satisfies { [K in OutboxEntryKind]?: string };

/** Those of `promiseRows.fixture.ts`; the tests of both run side by side. */
type PromiseKind =
  | ('receiptLink' | 'feedback' | 'changeOwnPin' | 'resetStaffPin' | `serviceStaff${string}`)
  | (`titipan${string}` | `serviceBooking${string}`)
  | (
      | 'memberCheckin'
      | 'staffPayout'
      | 'queueWrite'
      | 'waitlistCall'
      | 'waitlistSeat'
      | 'reservationSeat'
      | 'cartCleared'
    );

/** A write of each kind, and how often the server has done it. A new kind doesn't compile before it has a row. */
type Rows<Kinds extends OutboxEntryKind> = {
  [K in Kinds]: [
    write: (place: Place) => EntryFields[K] | Promise<EntryFields[K]>,
    count: (place: Place) => unknown,
  ];
};
export type PromiseWrites = Rows<Extract<OutboxEntryKind, PromiseKind>>;
export type Writes = Rows<Exclude<OutboxEntryKind, PromiseKind | keyof typeof elsewhere>>;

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
