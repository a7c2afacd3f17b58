import { randomUUID } from 'node:crypto';
import { dpPaid } from '@meradin/domain/booking/day/types';
import fc from 'fast-check';
import { afterAll, afterEach, expect, test, vi } from 'vitest';
import { floorTables } from '../tables/tables.ts';
import { aClose, aLine, anOrder, aSale } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { reservations } from './rows.ts';
import { openSalon } from './salon.fixture.ts';

const server = await startTestServer();
afterAll(() => server.close());
afterEach(() => {
  vi.useRealTimers();
});

const PRICE = 65_000;
const PAID = 40_000;
const steps = fc.array(
  fc.record({
    does: fc.constantFrom(
      ...(['calls off', 'calls off', 'misses', 'customer calls off', 'is brought back'] as const),
      ...(['is brought back', 'shift ends', 'shift begins'] as const),
    ),
    choice: fc.constantFrom('refund' as const, 'forfeit' as const, 'credit' as const, 'ask' as const),
  }),
  { minLength: 1, maxLength: 9, size: 'max' },
);

test('whoever is brought back has what they had paid ahead, unless it is with them or was earned before', async () => {
  await fc.assert(
    fc.asyncProperty(steps, fc.boolean(), async (all, isTable) => {
      vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-07-15T02:55:00Z') });
      const { shop, cut, bodyFor, till } = await openSalon(server);
      const { owner, db, outlet } = shop;
      const event = () => ({ client_event_id: randomUUID() });
      const payment = { method: 'cash', amount: PAID };
      const table_id = db.insert(floorTables, {
        outlet_id: outlet.id,
        code: '1',
        cleaning_status: 'clean',
      }).id;
      const reserved = { outlet_id: outlet.id, contact_name: 'Rina', party_size: 2, table_id };
      const { body: promise } = isTable
        ? await owner.post('/v1/reservations', {
            ...event(),
            ...reserved,
            reserved_for: new Date(Date.now() + 300_000).toISOString(),
            payment,
          })
        : await owner.post('/v1/bookings', bodyFor('2026-07-15 10:00', { payment }));
      const path = `/v1/${isTable ? 'reservations' : 'bookings'}/${promise.id}`;
      const send = async (action: string, body: object) =>
        (await owner.post(`${path}/${action}`, { ...event(), ...body })).status === 200;
      const { body: link } = isTable ? { body: null } : await owner.post(`${path}/link`, { rotate: false });

      let shift: string | null = till.shiftId;
      // Where their money is: here, with the house, or with them.
      let money: 'here' | 'back' | { kept: string | null } = 'here';
      /** What an earlier shift has earned. */
      let lost = 0;
      let isExpected = true;
      const back = async () => {
        if (isExpected) return;
        const isDone = isTable ? await send('status', { status: 'booked' }) : await send('restore', {});
        expect(isDone).toBe(true);
        isExpected = true;
        if (typeof money !== 'object') return;
        const isHere = money.kept === shift || !money.kept;
        if (!isHere) lost = PAID;
        money = isHere ? 'here' : 'back';
      };
      const begin = async () => {
        const begun = { outlet_id: outlet.id, device_id: till.deviceId, opening_float: 0 };
        shift = (await owner.post('/v1/shifts', { ...event(), ...begun, cashier_user_id: owner.user.id }))
          .body.id;
        if (typeof money === 'object') money.kept ??= shift;
      };
      vi.setSystemTime(Date.now() + 40 * 60_000);
      for (const { does, choice } of all) {
        vi.setSystemTime(Date.now() + 60_000);
        if (does === 'is brought back') await back();
        else if (does === 'shift begins') {
          if (!shift) await begin();
        } else if (does === 'shift ends') {
          const count = { ...event(), counted_cash: 0, closed_by_user_id: owner.user.id };
          if (shift) await owner.post(`/v1/shifts/${shift}/close`, count);
          shift = null;
        } else if (isExpected) {
          const isMissed = does === 'misses';
          const [keeps, returns] = [choice === 'forfeit', choice === 'refund'];
          const status = isMissed ? 'no_show' : 'cancelled';
          if (isTable) {
            isExpected = !(await send('status', { status, deposit: returns ? 'return' : 'keep' }));
            if (!isExpected && money === 'here') money = returns ? 'back' : { kept: shift };
          } else {
            if (isMissed) await send('status', { to: 'no_show' });
            else if (does === 'customer calls off') {
              const form = new FormData();
              form.set('act', 'cancel');
              await fetch(server.url + new URL(link.url).pathname, { method: 'POST', body: form });
            }
            const isSettled = await send('cancel', { choice });
            isExpected = (await owner.get(path)).body.booking.status === 'booked';
            if (isSettled && money === 'here' && (keeps || returns))
              money = returns ? 'back' : { kept: shift };
          }
        }
      }

      if (!shift) await begin();
      await back();
      const ahead = money === 'here' ? PAID : 0;
      const due = { method: 'cash', amount: PRICE - ahead };
      if (isTable) {
        expect(await send('status', { status: 'seated', seated_table_id: table_id })).toBe(true);
        expect(db.get(reservations, promise.id).dp_forfeited ?? 0).toBe(lost);
        const lines = [aLine({ unit_price_minor: PRICE })];
        const { body: bill } = await owner.post('/v1/orders', anOrder(outlet.id, { table_id, lines }));
        const paid = await owner.post(`/v1/orders/${bill.order_id}/close-and-pay`, {
          ...aClose(lines),
          payment: due,
        });
        expect([paid.status, paid.body.error]).toEqual([200, undefined]);
      } else {
        expect(await send('arrive', {})).toBe(true);
        const { booking } = (await owner.get(path)).body;
        expect([booking.dp_outcome, dpPaid(booking)]).toEqual([null, ahead]);
        const line = { item_id: cut, is_open_item: undefined, open_name: undefined, unit_price_minor: PRICE };
        const lines = [aLine({ ...line, booking_line_id: booking.lines[0].id })];
        const sale = aSale(outlet.id, { vertical: 'service', lines, booking_id: booking.id, payment: due });
        const paid = await owner.post('/v1/sales', sale);
        expect([paid.status, paid.body.error]).toEqual([200, undefined]);
      }
    }),
    { numRuns: 40 },
  );
});
