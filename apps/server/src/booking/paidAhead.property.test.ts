import { randomUUID } from 'node:crypto';
import { dpPaid } from '@meradin/domain/booking/day/types';
import { addAmounts } from '@meradin/domain/money/amounts';
import type { BillLine } from '@meradin/wire/bills/bills';
import type { ActiveOrder } from '@meradin/wire/bills/orders';
import type { BookingAttentionRow, BookingCredit, ServiceBooking } from '@meradin/wire/booking/bookings';
import type { Reservation } from '@meradin/wire/booking/reservations';
import fc from 'fast-check';
import { afterAll, afterEach, expect, test, vi } from 'vitest';
import { overpaidBills } from '../bills/overpaid.ts';
import { items } from '../catalog/itemRows.ts';
import type { TimedCall } from '../core/timer.ts';
import { rentOut } from '../rental/hall.fixture.ts';
import { floorTables } from '../tables/tables.ts';
import { aClose, aLine, anOrder, aSale, openTill } from '../testing/bills.ts';
import type { Client } from '../testing/client.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { endForgottenSeats } from './endForgottenSeats.ts';
import { openSalon } from './salon.fixture.ts';

const server = await startTestServer();
afterAll(() => server.close());
afterEach(() => {
  vi.useRealTimers();
});

const names = ['Ratna', 'Andi', undefined];
const DOES = [
  ...['reserves', 'reserves', 'sits down', 'sits down', 'orders', 'orders', 'pays', 'pays', 'pays offline'],
  ...['pays at once', 'moves', 'joins', 'is cancelled', 'is wiped', 'is told', 'changes', 'plays', 'stops'],
  ...['a night', 'is settled', 'goes offline'],
] as const;
const steps = fc.array(
  fc.record({ does: fc.constantFrom(...DOES), one: fc.nat(11), other: fc.nat(11), many: fc.nat(5) }),
  { minLength: 4, maxLength: 24, size: 'max' },
);

test('however a visit ends, what was paid ahead for it was used, kept or given back, or is still shown', async () => {
  await fc.assert(
    fc.asyncProperty(steps, async (all) => {
      vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-07-15T05:00:00Z') });
      const shop = await server.business();
      const { db, outlet } = shop;
      const { shiftId } = await openTill(shop, 'owner');
      let till = shop.owner as Client;
      const places = ['1', '2', '3', 'M1'].map(
        (code) => db.insert(floorTables, { outlet_id: outlet.id, code, cleaning_status: 'clean' }).id,
      );
      rentOut(db, outlet.id, [places[3]!]);
      const event = () => ({ client_event_id: randomUUID() });
      const now = () => Math.floor(Date.now() / 1000);
      const shown = async () => {
        const query = `outlet_id=${outlet.id}&from=${new Date().toISOString()}`;
        return (await till.get(`/v1/reservations?${query}`)).body.reservations as Reservation[];
      };
      const open = async () =>
        (await till.get(`/v1/orders/active?outlet_id=${outlet.id}`)).body.orders as ActiveOrder[];
      const known: string[] = [];
      const away = new Map<string, ActiveOrder>();
      for (const { does, one, other, many } of all) {
        vi.setSystemTime(Date.now() + 5 * 60_000);
        const [table_id, to] = [places[one % 4]!, places[other % 4]!];
        const customer_name = names[many % 3];
        const lines = [aLine({ unit_price_minor: many % 2 ? 80_000 : 20_000 })];
        const guests = `/v1/reservations/${known[other % (known.length || 1)]}`;
        const bills = await open();
        const current = bills[one % (bills.length || 1)];
        if (does === 'goes offline') {
          for (const each of bills) away.set(each.id, each);
          continue;
        }
        // A till without a connection knows what it has heard.
        const old = [...away.values()][one % (away.size || 1)];
        const bill = (does === 'pays offline' && old) || current;
        const send = async (): Promise<Awaited<ReturnType<Client['get']>> | undefined> => {
          if (does === 'reserves') {
            const saved = await till.post('/v1/reservations', {
              ...event(),
              outlet_id: outlet.id,
              contact_name: customer_name ?? 'Ratna',
              party_size: 2,
              reserved_for: new Date(Date.now() + many * 600_000).toISOString(),
              table_id,
              ...(one % 4 === 3 ? { hold_minutes: 60 } : one > 7 && { more_table_ids: [to] }),
              shares_table: true,
              payment: { method: 'cash', amount: 50_000 },
            });
            if (saved.status < 300) known.push(saved.body.id);
            return saved;
          }
          if (does === 'orders')
            return till.post('/v1/orders', anOrder(outlet.id, { table_id, customer_name, lines }));
          if (does === 'pays at once')
            return till.post('/v1/sales', aSale(outlet.id, { table_id, customer_name, lines }));
          if (does === 'is wiped')
            return till.patch(`/v1/tables/${table_id}/cleaning`, { status: one > 5 ? 'dirty' : 'clean' });
          if (does === 'a night') {
            vi.setSystemTime(Date.now() + 13 * 3_600_000);
            till = shop.ownerElsewhere();
            endForgottenSeats.run({
              db,
              now: new Date().toISOString(),
              publish() {},
            } as unknown as TimedCall);
            return;
          }
          if (known.length > 0) {
            if (does === 'sits down')
              return till.post(`${guests}/status`, {
                ...event(),
                status: 'seated',
                seated_table_id: table_id,
              });
            if (does === 'changes')
              return till.patch(guests, {
                ...event(),
                shares_table: true,
                table_id,
                ...(one % 4 === 3 && { hold_minutes: 60 }),
              });
            if (does === 'is told') {
              const status = ['completed', 'cancelled', 'no_show', 'booked'][many % 4];
              const deposit = ['return', 'keep', undefined][one % 3];
              return till.post(`${guests}/status`, { ...event(), status, deposit });
            }
            if (does === 'plays') {
              const times = { session_id: randomUUID(), started_at_device: now(), device_sent_at: now() };
              return till.post(`${guests}/arrive`, { ...event(), ...times, mode: 'open', start_at: 'now' });
            }
            if (does === 'is settled') {
              const how = [{ deposit: 'return' }, { deposit: 'keep' }, { order_id: bill?.id }][many % 3];
              return till.post(`${guests}/deposit`, { ...event(), ...how });
            }
          }
          if (!bill) return;
          const path = `/v1/orders/${bill.id}`;
          if (does === 'moves') return till.patch(`${path}/table`, { ...event(), table_id: to });
          if (does === 'joins') {
            const source_order_id = bills[other % bills.length]!.id;
            return till.post(`${path}/absorb`, { ...event(), source_order_id });
          }
          if (does === 'is cancelled') return till.post(`${path}/void`, { ...event(), reason: 'Salah' });
          const [session] = (await till.get(`/v1/rental/board?outlet_id=${outlet.id}`)).body.sessions;
          if (does === 'stops' && session) {
            const stop = { ...event(), stopped_at_device: now(), device_sent_at: now() };
            return till.post(`/v1/rental/sessions/${session.id}/stop`, stop);
          }
          const standing = bill.lines.filter(({ kitchen_state }) => kitchen_state !== 'cancelled');
          const tax_total = addAmounts(standing.map((line) => line.line_total - line.line_subtotal));
          const paid = aClose(standing as object[] as BillLine[], { tax_total });
          if (does === 'pays offline') {
            // One that has never heard of the deposit asks for all of it.
            const ahead = old ? Math.min(old.paid_to_date_minor, paid.grand_total) : 0;
            const payment = { method: 'cash', amount: paid.grand_total - ahead };
            return till.outbox.post(`${path}/close-and-pay`, { ...paid, payment, queued: true });
          }
          const over = bill.paid_to_date_minor - paid.grand_total;
          return till.post(`${path}/close-and-pay`, {
            ...paid,
            payment: { method: 'cash', amount: Math.max(0, -over) },
            ...(over > 0 && { dp_change_method: 'cash', hand_back_cash_minor: over }),
          });
        };
        const answer = await send();
        expect(answer?.status ?? 200, `${does}: ${JSON.stringify(answer?.body)}`).toBeLessThan(500);
      }
      const report = (await till.get(`/v1/shifts/${shiftId}/x-report`)).body;
      const waiting = (await shown()).filter((row) => row.dp_waits).map((row) => row.dp_paid ?? 0);
      const onBills = (await open()).map((bill) => bill.paid_to_date_minor);
      const tooMuch = db.list(overpaidBills, { returned_at: null }).map(({ amount }) => amount);
      expect(report.expected_cash - report.net_sales).toBe(addAmounts([...waiting, ...onBills, ...tooMuch]));
    }),
    { numRuns: 30 },
  );
});

const VISIT = [
  ...[
    'books',
    'books',
    'comes',
    'comes',
    'pays',
    'pays',
    'pays',
    'pays offline',
    'goes offline',
    'buys for later',
    'is told',
  ],
  ...['cancels', 'comes after all', 'pays more ahead', 'books with it', 'a night'],
] as const;
const visits = fc.array(fc.record({ does: fc.constantFrom(...VISIT), one: fc.nat(11), many: fc.nat(5) }), {
  minLength: 3,
  maxLength: 20,
  size: 'max',
});

test('the same holds for customers who come by appointment', async () => {
  await fc.assert(
    fc.asyncProperty(visits, async (all) => {
      vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-07-15T03:00:00Z') });
      const { shop, till: first, bodyFor, cut, andi, budi } = await openSalon(server);
      const { db, outlet } = shop;
      const later = db.insert(items, {
        kind: 'paket',
        is_sellable: true,
        name_localized: { 'id-ID': 'Paket' },
        unit_price_minor: 40_000,
        updated_at: new Date().toISOString(),
      }).id;
      let till = shop.owner as Client;
      const event = () => ({ client_event_id: randomUUID() });
      const payment = { method: 'cash', amount: 30_000 };
      const known: string[] = [];
      const away = new Map<string, ServiceBooking>();
      for (const { does, one, many } of all) {
        vi.setSystemTime(Date.now() + 20 * 60_000);
        const id = known[one % (known.length || 1)];
        const act = (action: string, body: object) =>
          till.post(`/v1/bookings/${id}/${action}`, { ...event(), ...body });
        const send = async (): Promise<Awaited<ReturnType<Client['get']>> | undefined> => {
          if (does === 'a night') {
            vi.setSystemTime(Date.now() + 23 * 3_600_000);
            till = shop.ownerElsewhere();
            return;
          }
          if (does === 'books' || does === 'books with it') {
            const starts_at = new Date(Date.now() + many * 3_600_000).toISOString();
            const line = (guest_no: number) => ({
              id: randomUUID(),
              item_id: cut,
              staff_id: [andi, budi][guest_no - 1]!,
              guest_no,
              starts_at,
              duration_min: 45,
            });
            const saved = await till.outbox.post('/v1/bookings', {
              ...bodyFor('2026-07-15 10:00'),
              ...(does === 'books' ? { payment } : { credit_from_booking_id: id }),
              lines: many % 2 ? [line(1), line(2)] : [line(1)],
            });
            if (saved.status < 300) known.push(saved.body.id);
            return saved;
          }
          if (!id) return;
          if (does === 'comes') return act('arrive', { force: many > 2 });
          if (does === 'comes after all') return act('restore', {});
          if (does === 'pays more ahead') return act('pay', { payment: { ...payment, amount: 5_000 } });
          if (does === 'is told')
            return act('status', { to: ['done', 'no_show', 'booked', 'cancelled'][many % 4] });
          if (does === 'cancels') {
            const choice = ['ask', 'refund', 'forfeit', 'credit', undefined, undefined][many];
            return act('cancel', { choice });
          }
          const { booking: now } = (await till.get(`/v1/bookings/${id}`)).body as { booking: ServiceBooking };
          const isOffline = does === 'pays offline' || (does === 'buys for later' && many > 2);
          if (does === 'goes offline') return void away.set(id, now);
          // A till without a connection knows what it has heard.
          const booking = (isOffline && away.get(id)) || now;
          const guest = many % 3;
          const lines =
            does === 'buys for later'
              ? [aLine({ ...named, item_id: later, unit_price_minor: 40_000 })]
              : booking.lines
                  .filter(({ guest_no }) => guest === 0 || guest === guest_no)
                  .map((line) =>
                    aLine({ ...named, item_id: cut, unit_price_minor: 65_000, booking_line_id: line.id }),
                  );
          if (lines.length === 0) return;
          const total = 65_000 * lines.length;
          const sale = (ahead: number) => {
            const due = addAmounts(lines.map((line) => line.line_total)) - ahead;
            const more = due < 0 ? { dp_change_method: 'cash' as const, hand_back_cash_minor: -due } : {};
            return aSale(outlet.id, {
              vertical: 'service',
              lines,
              booking_id: id,
              ...more,
              payment: { method: 'cash', amount: Math.max(0, due) },
            });
          };
          if (isOffline) {
            const ahead = away.has(id) ? Math.min(dpPaid(booking), total) : 0;
            return till.outbox.post('/v1/sales', { ...sale(ahead), queued: true });
          }
          const rest = await till.post('/v1/sales', sale(Math.min(dpPaid(booking), total)));
          return rest.status === 200 ? rest : till.post('/v1/sales', sale(0));
        };
        const answer = await send();
        expect(answer?.status ?? 200, `${does}: ${JSON.stringify(answer?.body)}`).toBeLessThan(500);
      }
      const report = (await till.get(`/v1/shifts/${first.shiftId}/x-report`)).body;
      const matters = (await till.get(`/v1/bookings/attention?outlet=${outlet.id}`)).body;
      const days = `outlet=${outlet.id}&from=2026-07-14&to=2026-08-10`;
      const board = (await till.get(`/v1/bookings?${days}`)).body.bookings as ServiceBooking[];
      const shown = new Map<string, number>([
        ...board
          .filter(({ status }) => ['pending_dp', 'booked', 'arrived'].includes(status))
          .map((booking) => [booking.id, dpPaid(booking)] as const),
        ...matters.rows
          .filter(({ kind }: BookingAttentionRow) => MONEY.test(kind))
          .map((row: BookingAttentionRow) => [row.booking_id, row.amount]),
        ...matters.credits.map((credit: BookingCredit) => [credit.booking_id, credit.amount]),
      ]);
      const tooMuch = db.list(overpaidBills, { returned_at: null }).map(({ amount }) => amount);
      const { orders: bills } = (await till.get(`/v1/orders/active?outlet_id=${outlet.id}`)).body;
      const onBills = bills.map((bill: ActiveOrder) => bill.paid_to_date_minor);
      expect(report.expected_cash - report.net_sales).toBe(
        addAmounts([...shown.values(), ...onBills, ...tooMuch]),
      );
    }),
    { numRuns: 30 },
  );
});

const named = { is_open_item: undefined, open_name: undefined };
/** What asks for a word about money. */
const MONEY = /_ask$|^dp_after_cancel$|^forgotten$|^credit_|^forfeit_/;
