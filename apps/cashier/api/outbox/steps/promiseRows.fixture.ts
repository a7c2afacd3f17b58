/*
 * Supplies, for writes that customers and colleagues count on, a pair of functions: one prepares
 * what the write needs and returns its fields, the other reads from the server's database what
 * came of it. Rows that the write depends on are mostly inserted straight into the database; only
 * an appointment goes through the till's own outbox first. The counts are built so that a write
 * which took effect once reads as 1, even where nothing is left to count: a cleared day gives 1
 * plus an empty list. That is what shows a repeated write that was done twice or not at all.
 */
import { randomUUID } from 'node:crypto';
import { clearedCarts } from '../../../../server/src/bills/clearedCarts';
import { orders, payments } from '../../../../server/src/bills/rows';
import { reservations, serviceBookings, waitlistEntries } from '../../../../server/src/booking/rows';
import { pins, users } from '../../../../server/src/core/identity';
import { feedback } from '../../../../server/src/device/feedback';
import { memberCheckins } from '../../../../server/src/membership/rows';
import { receiptLinks } from '../../../../server/src/payment/receiptLinks';
import { staffPayouts } from '../../../../server/src/service/commissionRows';
import { queueEntries } from '../../../../server/src/service/queueRows';
import { serviceStaff } from '../../../../server/src/service/serviceStaff';
import { floorTables } from '../../../../server/src/tables/tables';
import { titipanStates } from '../../../../server/src/titipan/rows';
import { aBarber, type Place, type PromiseWrites } from './place.fixture';

/**
 * One fixed moment for the rows here. It falls on the business date of the waiting guest below,
 * and a day before the day off that aBarber gives its person.
 */
const at = '2026-03-20T03:00:00.000Z';
/**
 * A UUID without its four dashes has 32 characters, of which the first 22 are kept. It is random,
 * so two links never ask for the same token.
 */
const aToken = () => randomUUID().replaceAll('-', '').slice(0, 22);

/**
 * Puts a guest into the queue directly on the server, since the till's write only calls one who is
 * there already. The count looks for status 'called', so this row adds nothing to it before the
 * write.
 */
const waiting = ({ db, outletId }: Place) =>
  db.insert(queueEntries, {
    outlet_id: outletId,
    business_date: '2026-03-20',
    queue_no: 1,
    wanted_item_ids: [],
    flags: [],
    status: 'waiting' as const,
    joined_at: at,
  }).id;

/**
 * The ids are new on each call, so two bookings in one shop don't collide. The body carries its
 * own event id, which whoever queues it can use for the entry as well. The one line takes 30
 * minutes and starts at the fixed moment.
 */
export const aBooking = ({ outletId, itemId, customerId }: Place) => ({
  id: randomUUID(),
  client_event_id: randomUUID(),
  outlet_id: outletId,
  customer_id: customerId,
  contact_name: 'Ani',
  lines: [{ id: randomUUID(), item_id: itemId, guest_no: 1, starts_at: at, duration_min: 30 }],
});

/** An appointment that the server has. */
async function booked(place: Place) {
  const body = aBooking(place);
  // The entry takes the event id from the body, so both name the same event.
  const written = { clientEventId: body.client_event_id, enqueuedAt: at };
  await place.till.enqueue({ kind: 'serviceBookingCreate', ...written, body });
  // Drained before the row's own write is queued, for two reasons: that write names a booking the
  // server must know, and sendTwice expects exactly one entry in the queue after its lost answer.
  await place.till.drain();
  return body.id;
}

/** The same for what customers and colleagues count on. */
export const promiseRows: PromiseWrites = {
  receiptLink: [
    ({ saleId }) => ({ token: aToken(), orderId: saleId }),
    ({ db, saleId }) => db.list(receiptLinks, { order_id: saleId }).length,
  ],
  feedback: [
    () => ({ category: 'bug', severity: 'normal', message: 'Struk terpotong', context: { source: 'till' } }),
    ({ db }) => db.list(feedback).length,
  ],
  serviceStaffPut: [
    ({ outletId }) => ({
      staffId: randomUUID(),
      body: {
        outlet_id: outletId,
        name: 'Budi',
        nickname: null,
        role_label: null,
        color: 'teal',
        serves: true,
        regular_days_off: [1],
        client_updated_at: at,
      },
    }),
    ({ db }) => db.list(serviceStaff, { name: 'Budi' }).length,
  ],
  serviceStaffArchive: [
    (place) => ({ staffId: aBarber(place) }),
    ({ db }) => db.list(serviceStaff).filter(({ archived_at }) => archived_at).length,
  ],
  serviceStaffRestore: [
    (place) => {
      const staffId = aBarber(place);
      // aBarber inserts a person who isn't archived, and the count looks for exactly those.
      // Without this step it would read 1 even if the restore never arrived; with it, it goes from
      // 0 to 1.
      place.db.update(serviceStaff, staffId, { archived_at: at });
      return { staffId };
    },
    ({ db }) => db.list(serviceStaff, { archived_at: null }).length,
  ],
  changeOwnPin: [
    ({ cashierId }) => ({ currentPin: '1234', newPin: '4702', actorUserId: cashierId }),
    ({ db, cashierId }) => db.list(pins, { id: cashierId }).length,
  ],
  resetStaffPin: [
    ({ db, cashierId, managerId }) => ({
      staffId: db.insert(users, { display_name: 'Dimas', role: 'cashier', outlet_ids: [] }).id,
      newPin: '3691',
      actorUserId: cashierId,
      managerOverrideUserId: managerId,
    }),
    ({ db }) => db.list(pins, { id: db.first(users, { display_name: 'Dimas' })!.id }).length,
  ],
  serviceStaffDay: [
    (place) => ({ staffId: aBarber(place), businessDate: '2026-03-21', status: 'on' }),
    ({ db }) => db.first(serviceStaff, {})!.days.filter(({ status }) => status === 'on').length,
  ],
  serviceStaffDayClear: [
    (place) => ({ staffId: aBarber(place), businessDate: '2026-03-21' }),
    ({ db }) => 1 + db.first(serviceStaff, {})!.days.length,
  ],
  titipanStatus: [
    ({ dropOffId }) => ({ orderId: dropOffId, to: 'ready' }),
    ({ db }) => db.list(titipanStates, { status: 'ready' }).length,
  ],
  titipanLinesReady: [
    ({ db, dropOffId }) => {
      // furnish drops the goods off as bags, so the order is turned into a preorder on the server
      // before its lines are reported ready. The quantity is a string in the write, and the count
      // matches the same string.
      db.update(orders, dropOffId, { titipan: 'preorder' });
      return { orderId: dropOffId, goodsReadyQty: '1' };
    },
    ({ db }) => db.list(titipanStates, { goods_ready_qty: '1' }).length,
  ],
  titipanPickup: [
    ({ dropOffId }) => ({ orderId: dropOffId, bags: 1 }),
    ({ db }) => db.first(titipanStates, {})!.bags_collected,
  ],
  titipanCollect: [
    ({ dropOffId }) => ({
      orderId: dropOffId,
      amountMinor: 10_000,
      body: { payment: { method: 'cash', amount: 10_000 } },
    }),
    ({ db, dropOffId }) => db.list(payments, { order_id: dropOffId }).length,
  ],
  serviceBookingCreate: [
    (place) => ({ body: aBooking(place) }),
    ({ db }) => db.list(serviceBookings, { authored_offline: true }).length,
  ],
  serviceBookingStatus: [
    async (place) => ({ bookingId: await booked(place), to: 'arrived' }),
    ({ db }) => db.list(serviceBookings, { status: 'arrived' }).length,
  ],
  serviceBookingPay: [
    async (place) => ({
      bookingId: await booked(place),
      outletId: place.outletId,
      payment: { method: 'cash', amount: 15_000 },
    }),
    ({ db }) => db.list(payments, { amount: 15_000 }).length,
  ],
  memberCheckin: [
    ({ customerId, outletId, deviceId }) => ({
      customerId,
      outletId,
      deviceId,
      at,
      decision: 'in',
      shownJudged: 'ok',
    }),
    ({ db }) => db.list(memberCheckins, { kind: 'member' }).length,
  ],
  staffPayout: [
    (place) => ({
      outletId: place.outletId,
      staffId: aBarber(place),
      shiftId: place.shiftId,
      name: 'Budi',
      actorUserId: place.cashierId,
      commissionMinor: 20_000,
      tipsMinor: 0,
      owedSeenMinor: 20_000,
      managerOverrideUserId: place.managerId,
    }),
    ({ db }) => db.list(staffPayouts, { commission_minor: 20_000 }).length,
  ],
  queueWrite: [
    (place) => ({ entryId: waiting(place), op: 'call', outletId: place.outletId, body: {} }),
    ({ db }) => db.list(queueEntries, { status: 'called' }).length,
  ],
  reservationSeat: [
    ({ db, outletId }) => {
      const guests = { contact_name: 'Fitri', party_size: 2, status: 'booked' as const, reserved_for: at };
      const table = db.insert(floorTables, { outlet_id: outletId, code: 'A2', cleaning_status: 'clean' });
      // The reservation already holds the table that the write will name. The table is a new one
      // with its own code, beside the '7' that furnish made, and the status starts as 'booked', so
      // only the write can make it 'seated'.
      const { id } = db.insert(reservations, { outlet_id: outletId, ...guests, table_id: table.id });
      return { reservationId: id, tableId: table.id };
    },
    ({ db }) => db.list(reservations, { status: 'seated', contact_name: 'Fitri' }).length,
  ],
  waitlistSeat: [
    ({ db, outletId }) => {
      const guests = { contact_name: 'Yoga', party_size: 2, status: 'waiting' as const };
      const table = db.insert(floorTables, { outlet_id: outletId, code: 'A3', cleaning_status: 'clean' });
      // Unlike a reservation, a waiting guest has no table yet; the table comes only with the
      // write.
      const { id } = db.insert(waitlistEntries, { outlet_id: outletId, ...guests });
      return { waitlistId: id, tableId: table.id };
    },
    ({ db }) => db.list(waitlistEntries, { status: 'seated', contact_name: 'Yoga' }).length,
  ],
  waitlistCall: [
    ({ db, outletId }) => {
      const guests = { contact_name: 'Ani', party_size: 2, status: 'waiting' as const };
      // Inserted without called_at. The count takes the entries where that is set, so it goes from
      // 0 to 1 when the call arrives, whatever time the server stores.
      const { id } = db.insert(waitlistEntries, { outlet_id: outletId, ...guests });
      return { waitlistId: id, calledAt: at };
    },
    ({ db }) => db.list(waitlistEntries).filter(({ called_at }) => called_at).length,
  ],
  cartCleared: [
    ({ outletId }) => ({ outletId, lineCount: 3, amountMinor: 45_000 }),
    ({ db }) => db.list(clearedCarts, { amount_minor: 45_000 }).length,
  ],
};
