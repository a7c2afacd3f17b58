/*
 * Checks that a write made at a till without a connection still holds after the shop has gone on
 * without it. Each run furnishes a new shop, queues one write, lets something happen at the other
 * till and to the drawer, and then drains the queue three times. A row supplies both halves of the
 * check: `write` builds the fields of the entry, and `count` reads from the database what came of
 * it. At the end the queue must be empty and, if nothing was quarantined, the expected cash of the
 * open shift must equal what lies in the drawer.
 */
import { randomUUID } from 'node:crypto';
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { orderItems, orders } from '../../../../server/src/bills/rows';
import { addItem, itemVariants } from '../../../../server/src/catalog/itemRows';
import { rentOut } from '../../../../server/src/rental/hall.fixture';
import { rentalSessions } from '../../../../server/src/rental/rows';
import { shiftSums } from '../../../../server/src/shift/shiftFigures';
import { shifts } from '../../../../server/src/shift/shiftRows';
import { startTillServer } from '../../../testing/startTillServer';
import { aStartBody } from '../bodies.fixture';
import type { OutboxEntryKind } from '../queue/entry';
import { isOvertaken, isTooLate } from '../queue/kinds';
import { openShop, type Shop } from '../shop.fixture';
import { kindRows } from './kindRows.fixture';
import { DRAWERS, goOn, MEANWHILE, openOwn } from './meanwhile.fixture';
import { furnish, type Place } from './place.fixture';
import { promiseRows } from './promiseRows.fixture';

const server = await startTillServer();

/**
 * `write` may also return a promise, as the class rows do, so its result has to be awaited.
 * `count` has to give exactly 1 once the write has arrived, so a row must leave out whatever the
 * shop had before.
 */
type Row = [write: (place: Place, shop: Shop) => object, count: (place: Place) => unknown];

/** A class of tomorrow, with somebody who wants to come. */
async function aClass({ db, outletId, customerId }: Place, shop: Shop) {
  const owner = await shop.staff('owner');
  const name_localized = { 'id-ID': 'Yoga' };
  const yoga = addItem(db, { name_localized, kind: 'service', is_sellable: true, unit_price_minor: 75_000 });
  db.insert(itemVariants, { item_id: yoga.id, unit_price_minor: 75_000 });
  const template = {
    outlet_id: outletId,
    name: 'Yoga',
    class_item_id: yoga.id,
    instructor_staff_id: null,
    weekdays: [1, 2, 3, 4, 5, 6, 7],
    start_min: 1_380,
    duration_min: 55,
    capacity: 5,
    room_label: '',
    promotes: true,
    late_cancel_min: 0,
    no_show_paket: 'use',
    late_cancel_paket: 'keep',
    trial_allowed: true,
  };
  await owner.post('/v1/class-templates', template);
  // That of today may be over.
  const classSessionId = db.select<{ id: string }>('SELECT id FROM class_sessions')[1]!.id;
  const enrolment = {
    id: randomUUID(),
    customer_id: customerId,
    access: 'drop_in',
    at: new Date().toISOString(),
  };
  const place = { outletId, classSessionId };
  // Enrols at the server directly, so that a cancel or an attendance mark has an enrolment to
  // name. The row for enrolling itself doesn't call this and queues the same enrolment instead.
  const enrol = () =>
    owner.post(`/v1/class-sessions/${classSessionId}/enrolments`, {
      ...enrolment,
      client_event_id: randomUUID(),
    });
  return { place, enrolment, enrol };
}
const inClass =
  (status: string) =>
  ({ db }: Place) =>
    db.select('SELECT id FROM class_enrolments WHERE status = :status', { status }).length;

/** Of kinds that need more than the other tests have. */
const more: Partial<Record<OutboxEntryKind, Row>> = {
  sale: [
    (_, shop) => ({ body: { ...shop.aSale().body, client_created_at: new Date().toISOString() } }),
    ({ db }) => db.list(orders, { device_seq: 2 }).length,
  ],
  openTab: [
    (_, shop) => shop.aBill(),
    ({ db }) => db.list(orders, { source: 'cashier', status: 'open', titipan: null }).length - 2,
  ],
  addLines: [
    ({ billId }, shop) => shop.aRound(billId, 7),
    ({ db }) => db.list(orderItems, { open_name: 'round 7' }).length,
  ],
  closeAndPay: [
    ({ billId, deviceId }, shop) => ({
      localOrderId: billId,
      body: { ...shop.aClose(billId, 2).body, lines_gross_minor: 20_000, device_id: deviceId },
    }),
    ({ db, billId }) => db.list(orders, { id: billId, status: 'closed' }).length,
  ],
  rentalStart: [
    ({ db, outletId, tableId, deviceId }) => {
      rentOut(db, outletId, [tableId]);
      // Whole seconds, not milliseconds: the rental began 3,600 seconds, or one hour, before the
      // device sends it.
      const now = Math.floor(Date.now() / 1000);
      return {
        sessionId: randomUUID(),
        tableId,
        localOrderId: `tab-local-${randomUUID()}`,
        billMode: 'new',
        billClientEventId: randomUUID(),
        body: aStartBody({ started_at_device: now - 3_600, device_sent_at: now, device_id: deviceId }),
      };
    },
    ({ db }) => db.list(rentalSessions).length,
  ],
  kelasEnrolment: [
    async (place, shop) => {
      const { place: where, enrolment } = await aClass(place, shop);
      return { ...where, body: { ...enrolment, client_event_id: randomUUID() } };
    },
    inClass('booked'),
  ],
  kelasEnrolmentCancel: [
    async (place, shop) => {
      const { place: where, enrolment, enrol } = await aClass(place, shop);
      await enrol();
      return { ...where, enrolmentId: enrolment.id, at: new Date().toISOString() };
    },
    inClass('cancelled'),
  ],
  kelasAttendance: [
    async (place, shop) => {
      const { place: where, enrolment, enrol } = await aClass(place, shop);
      await enrol();
      const mark = { enrolment_id: enrolment.id, mark: 'attended', at: new Date().toISOString() };
      return { ...where, mark: { ...mark, client_event_id: randomUUID() } };
    },
    inClass('attended'),
  ],
};
/**
 * Later spreads win, so a row in `more` replaces one of the same kind from the fixtures.
 */
const rows = { ...kindRows, ...promiseRows, ...more } as Record<string, Row>;

/** These can wait for whoever holds the right by now. */
const SET_UP = /^(item|area|set.*Schedule|.*Availability|.*Bundle|createStaff|resetStaff|serviceStaff)/;
/** They are about the shift itself. */
const SHIFTS = ['openShift', 'closeShift'];

/** What each has brought to the drawer, or taken out of it, before the server hears of it. */
const CASH: Partial<Record<string, number>> = {
  sale: 10_000,
  closeAndPay: 20_000,
  partialPayment: 4_200,
  topUp: 100_000,
  refundOrder: -4_000,
  voidOrder: -10_000,
  tillMovement: -5_000,
  titipanCollect: 10_000,
  serviceBookingPay: 15_000,
  staffPayout: -20_000,
};

/**
 * A kind that is new in the rows is tested here unless SET_UP or SHIFTS names it. If it moves cash
 * it needs an amount in CASH as well, or the sum at the end is wrong.
 */
const happened = Object.keys(rows).filter((kind) => !SET_UP.test(kind) && !SHIFTS.includes(kind));

const late = fc.record({ what: fc.constantFrom(...MEANWHILE), drawer: fc.constantFrom(...DRAWERS) });

test.each(happened)('%s holds, whatever the shop has done since', async (kind) => {
  // The fixed seed makes the choices repeatable. Kinds with an amount in CASH get six runs and
  // others two, unless LATE_RUNS is set, and the examples are tried before generated values.
  await fc.assert(
    fc.asyncProperty(late, async ({ what, drawer }) => {
      const shop = await openShop(server);
      const place = await furnish(shop);
      const { till, db } = place;
      const [write, count] = rows[kind]!;
      // Has to come before `write`, because rows may take the shift from `place`. The write then
      // names the local shift, whose opening already stands ahead of it in the queue.
      if (drawer === 'is opened twice') place.shiftId = await openOwn(place);
      const fields = await write(place, shop);
      const clientCreatedAt = new Date().toISOString();
      // Stamped before the shop goes on, so the write is older than all that happens in `goOn`.
      // The fields of the row are spread over these values and may replace them, but `kind` comes
      // last and can't be replaced.
      const entry = { clientEventId: randomUUID(), enqueuedAt: clientCreatedAt, clientCreatedAt };
      await till.enqueue({
        ...entry,
        authoredOffline: true,
        deviceId: place.deviceId,
        ...fields,
        kind,
      } as never);
      const cash = CASH[kind] ?? 0;
      // The cash is in the drawer although the server hasn't heard of it. For a sale of 10,000
      // while 3,000 of a bill is paid and the drawer runs on, `lies` is 10,000 + 10,000 + 3,000 =
      // 23,000.
      const { lies, openNext } = await goOn(shop, place, { what, drawer, cash });

      // The first answer is lost, so it is sent twice.
      const stop = server.fail(/^\/v1/, { dropAnswer: true });
      await till.drain({ sendWhileOffline: true });
      stop();
      await till.drain({ sendWhileOffline: true });
      // Opens a shift only if the drawer waits for tomorrow, and does nothing otherwise. The drain
      // after it gives entries that had to wait for an open shift their chance.
      openNext();
      await till.drain({ sendWhileOffline: true });

      const { queue, quarantine } = till.loadLists();
      expect(queue).toEqual([]);
      // Nothing is refused but what somebody has decided otherwise, which the till says. Money that was taken never is.
      const isLate = (one: (typeof quarantine)[number]) => cash <= 0 && isTooLate(one);
      // An overtaken entry may stay in quarantine whatever its kind, but one that is too late only
      // if it brought no cash in. So a late refund of 4,000 passes, while a late partial payment
      // of 4,200 fails the test.
      expect(quarantine.filter((one) => !isOvertaken(one) && !isLate(one))).toEqual([]);
      // Only here is the count certain, since other events may change the very records it looks
      // at.
      if (what === 'nothing else happens') expect([quarantine, count(place)]).toEqual([[], 1]);
      const { expected_cash } = shiftSums(db, db.first(shifts, { closed_at: null })!);
      // Skipped when something is in quarantine, because `lies` includes cash that the server then
      // may not have booked.
      if (quarantine.length === 0) expect(expected_cash).toBe(lies);
    }),
    {
      seed: 89,
      numRuns: Number(process.env.LATE_RUNS ?? (kind in CASH ? 6 : 2)),
      examples: DRAWERS.map((drawer) => [{ what: 'nothing else happens', drawer }]),
    },
  );
});
