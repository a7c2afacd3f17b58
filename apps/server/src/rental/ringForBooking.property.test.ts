import { randomUUID } from 'node:crypto';
import { rentalAlarmState } from '@meradin/domain/rental/session/alarmState';
import { rentalSessionInput } from '@meradin/domain/rental/session/sessionInput';
import fc from 'fast-check';
import { afterAll, afterEach, expect, test, vi } from 'vitest';
import { floorTables } from '../tables/tables.ts';
import { openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { rentOut } from './hall.fixture.ts';

const server = await startTestServer();
afterAll(() => server.close());
afterEach(() => {
  vi.useRealTimers();
});

const steps = fc.array(
  fc.record({
    does: fc.constantFrom(
      ...(['book', 'book', 'book', 'cancel', 'wait', 'move', 'pause', 'resume', 'play on'] as const),
    ),
    /** The unit that is booked: the one on which they play, or the other. */
    isHere: fc.boolean(),
    ahead: fc.integer({ min: 1, max: 30 }),
    after: fc.integer({ min: 0, max: 9 }),
  }),
  { minLength: 2, maxLength: 10, size: 'max' },
);

test('whoever plays without an end hears at the hour of the next guests, whatever happens until then', async () => {
  await fc.assert(
    fc.asyncProperty(steps, fc.boolean(), async (all, hadBooked) => {
      vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-07-15T12:00:00Z') });
      const shop = await server.business();
      const till = await openTill(shop);
      const { db, outlet } = shop;
      const units = ['M1', 'M2'].map(
        (code) => db.insert(floorTables, { outlet_id: outlet.id, code, cleaning_status: 'clean' }).id,
      );
      rentOut(db, outlet.id, units);
      const now = () => Math.floor(Date.now() / 1000);
      const event = () => ({ client_event_id: randomUUID() });
      let booked: { id: string; unit: string; at: number }[] = [];
      const book = async (unit: string, at: number) => {
        const { status, body } = await till.post('/v1/reservations', {
          ...event(),
          outlet_id: outlet.id,
          contact_name: 'Ratna',
          party_size: 2,
          reserved_for: new Date(at * 1000).toISOString(),
          table_id: unit,
          hold_minutes: 15,
        });
        if (status === 200) booked = [...booked, { id: body.id, unit, at }].sort((a, b) => a.at - b.at);
      };

      let unit = units[0]!;
      let isPaused = false;
      const session_id = randomUUID();
      const start = {
        ...event(),
        session_id,
        mode: 'open',
        started_at_device: now(),
        device_sent_at: now(),
      };
      if (hadBooked) {
        await book(unit, now());
        const { status } = await till.post(`/v1/reservations/${booked[0]!.id}/arrive`, {
          ...start,
          start_at: 'now',
        });
        expect(status).toBe(200);
        booked = [];
      } else {
        const bill = { new: event() };
        await till.post('/v1/rental/sessions', { ...start, table_id: unit, terms: {}, bill });
      }
      /** Guests of earlier hours concern nobody who plays. */
      let since = now();
      const tell = (type: string, more: object = {}) =>
        till.post(`/v1/rental/sessions/${session_id}/events`, {
          ...event(),
          type,
          device_time: now(),
          device_sent_at: now(),
          ...more,
        });
      const alarm = async () => {
        const { sessions } = (await till.get(`/v1/rental/board?outlet_id=${outlet.id}`)).body;
        const { record } = sessions.find(({ id }: { id: string }) => id === session_id);
        const { events = [] } = rentalSessionInput(record, now(), true);
        return rentalAlarmState({ startedAt: record.startedAt, now: now(), events });
      };

      for (const { does, isHere, ahead, after } of all) {
        vi.setSystemTime(Date.now() + after * 60_000);
        const other = units.find((id) => id !== unit)!;
        const [first] = booked;
        if (does === 'book') await book(isHere ? unit : other, now() + ahead * 60);
        if ((does === 'cancel' || does === 'wait') && first) {
          const status = does === 'cancel' ? 'cancelled' : 'seated';
          const answer = await till.post(`/v1/reservations/${first.id}/status`, { ...event(), status });
          // Whoever waits there already isn't called off.
          if (does === 'cancel' && answer.status === 200) booked = booked.filter(({ id }) => id !== first.id);
        }
        if (does === 'move') {
          await tell('move', { target_table_id: other });
          unit = other;
          since = now();
        }
        if (does === 'pause' && !isPaused) await tell('pause', { auto_resume_min: null });
        if (does === 'resume' && isPaused) await tell('resume');
        if (does === 'pause' || does === 'resume') isPaused = does === 'pause';
        if (isPaused) continue;
        if (does === 'play on' && (await alarm()).ringing) {
          await tell('ack');
          since = now();
        }
        const next = booked.find((each) => each.unit === unit && each.at > since);
        const { ringAt, ringing } = await alarm();
        expect(ringing).toBe(next !== undefined && next.at <= now());
        if (!ringing) expect(ringAt).toBe(next?.at ?? null);
      }
    }),
    { numRuns: 25 },
  );
});
