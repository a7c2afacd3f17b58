import { randomUUID } from 'node:crypto';
import fc from 'fast-check';
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { aCustomer, aPlan } from '../membership/gym.fixture.ts';
import { memberships } from '../membership/rows.ts';
import { outlets } from '../outlet/outlets.ts';
import { aPackage } from '../packs/packages.fixture.ts';
import { paketLots } from '../packs/rows.ts';
import { stampBalance } from '../packs/stamps.ts';
import { aSale, openTill } from '../testing/bills.ts';
import { startTestServer, type TestServer } from '../testing/startTestServer.ts';
import { classEnrolments, classSessions } from './rows.ts';

let server: TestServer;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());
afterEach(() => {
  vi.useRealTimers();
});

const step = fc.record({
  what: fc.constantFrom('door', 'tick', 'off', 'use', 'pay', 'sell', 'month', 'enrol'),
  who: fc.nat(4),
});

test('whatever is taken back at a studio leaves places, visits, sessions and stamps as they were', async () => {
  await fc.assert(
    fc.asyncProperty(fc.array(step, { minLength: 2, maxLength: 6 }), async (steps) => {
      // Half an hour before the class.
      vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-01-05T23:30:00Z') });
      const studio = await server.business({ outlet: { vertical: 'service', utc_offset_min: 420 } });
      const { db, outlet, owner } = studio;
      db.update(outlets, outlet.id, { modules: ['kartu_stempel', 'paket_sesi'] });
      const till = await openTill(studio, 'manager');
      const { training, thePackage, aUse, of } = aPackage(db);
      const plan = aPlan(db, { visits_per_cycle: 8, class_access: 'all' });
      const people = ['Ani', 'Budi', 'Cici', 'Dodi', 'Eka'].map((name) => aCustomer(db, name));
      const about = () => ({ client_event_id: randomUUID(), at: new Date().toISOString() });
      const sell = async (customer_id: string, line: ReturnType<typeof of>) =>
        (await till.post('/v1/sales', aSale(outlet.id, { vertical: 'service', customer_id, lines: [line] })))
          .body.order_id as string | undefined;
      const gymOnly = aPlan(db, { visits_per_cycle: 8, class_access: 'none' });
      // Each pays in another way, Cici in both, Dodi and Eka for each time. Budi's month opens the gym alone.
      await sell(people[1]!, gymOnly.line());
      for (const at of [0, 2]) await sell(people[at]!, plan.line());
      for (const at of [1, 2]) await sell(people[at]!, thePackage());
      await owner.post('/v1/class-templates', {
        outlet_id: outlet.id,
        name: 'Senam',
        class_item_id: training,
        instructor_staff_id: null,
        weekdays: [3],
        start_min: 420,
        duration_min: 60,
        capacity: 3,
        room_label: '',
        promotes: false,
        late_cancel_min: 120,
        no_show_paket: 'use',
        late_cancel_paket: 'keep',
        trial_allowed: false,
      });
      const { id } = db.first(classSessions, { date: '2027-01-06' })!;
      const path = `/v1/class-sessions/${id}`;
      const enrol = async (customer_id: string, waitlist: boolean) => {
        const body = { ...about(), id: randomUUID(), customer_id, access: 'drop_in', waitlist };
        await owner.post(`${path}/enrolments`, body);
      };
      for (const [at, person] of people.slice(0, 4).entries()) await enrol(person, at === 2);

      const now = () => ({
        places: db
          .list(classEnrolments, { class_session_id: id })
          .filter(({ status }) => status !== 'cancelled' && status !== 'late_cancelled')
          .map(({ customer_id, status, access }) => [customer_id, status, status === 'attended' && access]),
        visits: db.list(memberships, { cancelled: false }).map(({ visits_used }) => visits_used),
        sessions: db
          .list(paketLots, { status: 'active' })
          .map(({ contents }) =>
            contents.map(({ sessions_left, value_left_minor }) => [sessions_left, value_left_minor]),
          ),
        stamps: people.map((person) => stampBalance(db, person)),
      });

      /** Does it, and answers how it is taken back; undefined where it can't be done now. */
      const act = async (
        what: string,
        who: string,
      ): Promise<(() => Promise<{ status: number }>) | undefined> => {
        const place = db.first(classEnrolments, { class_session_id: id, customer_id: who });
        const mark = (as: string) =>
          owner.post(`${path}/attendance`, { ...about(), enrolment_id: place?.id, mark: as });
        if (what === 'tick') {
          if (place?.status !== 'booked' || (await mark('attended')).status >= 300) return undefined;
          return () => mark('booked');
        }
        if (what === 'off') {
          if (db.get(classSessions, id).status !== 'scheduled') return undefined;
          await owner.post(`${path}/call-off`);
          return () => owner.post(`${path}/call-on`);
        }
        if (what === 'enrol') {
          if (place || db.get(classSessions, id).status !== 'scheduled') return undefined;
          await enrol(who, false);
          const made = db.first(classEnrolments, { class_session_id: id, customer_id: who })!;
          return () => owner.post(`${path}/enrolments/${made.id}/cancel`, about());
        }
        if (what === 'door') {
          const checkin = { ...about(), id: randomUUID(), outlet_id: outlet.id, customer_id: who };
          const { client_event_id: _, ...body } = {
            ...checkin,
            device_id: till.deviceId,
            kind: 'member',
            decision: 'in',
          };
          const { status } = await till.post('/v1/member-checkins', { checkins: [body] });
          return status < 300 ? () => till.post(`/v1/member-checkins/${checkin.id}/undo`) : undefined;
        }
        const lot = db.first(paketLots, { customer_id: who, status: 'active' });
        const use = () => lot && aUse({ lot_id: lot.id });
        const visit = () => ({
          ...of(training, { unit_price_minor: 125_000 }),
          ...(place && { class_session_id: id, class_enrolment_id: place.id }),
        });
        const lines = { sell: thePackage, month: plan.line, pay: visit, use };
        const line = lines[what as keyof typeof lines]();
        const order = line && (await sell(who, line));
        return order
          ? () => till.post(`/v1/orders/${order}/void`, { client_event_id: randomUUID(), reason: 'Salah' })
          : undefined;
      };

      const ways: { before: ReturnType<typeof now>; back: () => Promise<{ status: number }> }[] = [];
      for (const { what, who } of steps) {
        vi.setSystemTime(Date.now() + 60_000);
        const before = now();
        const back = await act(what, people[who]!);
        if (back) ways.push({ before, back });
      }
      for (const { before, back } of ways.reverse()) {
        vi.setSystemTime(Date.now() + 60_000);
        expect((await back()).status).toBeLessThan(300);
        expect(now()).toEqual(before);
      }
    }),
    { numRuns: 60, seed: 9 },
  );
});
