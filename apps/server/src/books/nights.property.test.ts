import { randomUUID } from 'node:crypto';
import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { rightFloat } from '@meradin/domain/shift/openingFloat';
import fc from 'fast-check';
import { afterAll, afterEach, expect, test, vi } from 'vitest';
import { outlets } from '../outlet/outlets.ts';
import { aLine, aSale } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());
afterEach(() => {
  vi.useRealTimers();
});

const RICH = 1_000_000_000;
const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
const morning = new Date(Date.now() - 20 * 24 * HOUR).setUTCHours(3, 0, 0, 0);

const days = fc.array(
  fc.record({
    opens: fc.constantFrom('cashier' as const, 'owner' as const),
    /** What the float says: it was counted, a ready amount was tapped, nothing was typed, or a zero too many. */
    types: fc.constantFrom('counted' as const, 'tapped' as const, 'nothing' as const, 'slipped' as const),
    /** An older till asks nothing. */
    isOld: fc.boolean(),
    /** Somebody has brought half of it to the safe before. */
    isTaken: fc.boolean(),
    /** A second till comes with a drawer of its own. */
    isJoined: fc.boolean(),
    sells: fc.integer({ min: 1, max: 9 }),
    ends: fc.constantFrom('counts' as const, 'sleeps' as const, 'sleeps' as const, 'miscounts' as const),
  }),
  { minLength: 1, maxLength: 6 },
);

/** Two drawers, then a float with a nought too many that nobody counts that night. */
const afterTwoDrawers = [
  { opens: 'owner', types: 'counted', isOld: false, isTaken: true, isJoined: true, sells: 9, ends: 'counts' },
  {
    opens: 'cashier',
    types: 'slipped',
    isOld: true,
    isTaken: false,
    isJoined: false,
    sells: 7,
    ends: 'sleeps',
  },
  { opens: 'owner', types: 'counted', isOld: true, isTaken: false, isJoined: true, sells: 1, ends: 'sleeps' },
  {
    opens: 'cashier',
    types: 'nothing',
    isOld: true,
    isTaken: true,
    isJoined: false,
    sells: 3,
    ends: 'sleeps',
  },
  {
    opens: 'cashier',
    types: 'counted',
    isOld: false,
    isTaken: false,
    isJoined: false,
    sells: 1,
    ends: 'miscounts',
  },
] as const;

test('whoever counts, forgets or mistypes: no rupiah is earned or lost by it', async () => {
  await fc.assert(
    fc.asyncProperty(days, async (nights) => {
      vi.useFakeTimers({ toFake: ['Date'], now: morning });
      const shop = await server.business();
      const { db, outlet } = shop;
      const hours = { opens_at: '08:00', closes_at: '22:00', utc_offset_min: 420 };
      db.update(outlets, outlet.id, hours);
      const tills = [shop.device().deviceId, shop.device().deviceId];
      const is = { drawer: 500_000, safe: RICH, owner: 500_000, sold: RICH };
      let last: 'miscounts' | 'other' | null = null;
      let isFloatWrong = false;

      for (const [day, night] of [...nights, { ...nights[0]!, ends: 'counts' as const }].entries()) {
        vi.setSystemTime(morning + day * 24 * HOUR);
        server.timer.run(new Date().toISOString());
        // An owner who reads how little there should be adds what they find from the safe.
        const person = await shop.staff(isFloatWrong ? 'cashier' : night.opens);
        const send = async (path: string, body: object) => {
          vi.setSystemTime(Date.now() + MINUTE);
          const answer = await person.post(path, { client_event_id: randomUUID(), ...body });
          expect([path, answer.status, answer.body]).toEqual([path, 200, answer.body]);
          return answer.body;
        };
        const read = async (path: string) => (await person.get(path)).body;

        // What somebody takes out of a drawer of which nobody knows what was in it, no books can tell from a slip.
        const isTaken: boolean = night.isTaken && last === 'other' && !isFloatWrong;
        const taken = isTaken ? Math.floor(is.drawer / 2) : 0;
        is.drawer -= taken;
        is.safe += taken;
        const { shift: prior } = await read(`/v1/shifts/prior?outlet_id=${outlet.id}`);
        const typed = {
          counted: is.drawer,
          tapped: prior?.opening_float ?? is.drawer,
          nothing: 0,
          slipped: is.drawer * 10,
        };
        const left = prior?.in_drawer_minor;
        // Who reads how much there had been looks again; so does who has just taken some of it, or says
        // that the last count was wrong. Nobody slips twice in a row.
        const looks =
          left !== undefined ||
          isTaken ||
          last === 'miscounts' ||
          (isFloatWrong && night.types === 'slipped');
        const opening_float: number = looks ? typed.counted : typed[night.types];
        if (day === 0 || night.types === 'slipped') isFloatWrong ||= opening_float !== is.drawer;
        const rest = isTaken ? 'taken' : last === 'miscounts' ? 'miscounted' : prior?.is_hidden && 'there';
        const isTyped = (looks || night.types !== 'tapped') && opening_float > 0 && !night.isOld;
        const { id } = await send('/v1/shifts', {
          outlet_id: outlet.id,
          device_id: tills[0],
          cashier_user_id: person.user.id,
          opening_float,
          ...(rest && (rest === 'miscounted' || isFloatWrong || !night.isOld) && { rest }),
          ...(isTyped && { is_typed: true }),
        });
        const lay = is.drawer;
        if (night.isJoined && !isFloatWrong) {
          await send(`/v1/shifts/${id}/join`, { device_id: tills[1], opening_float: 50_000 });
          is.drawer += 50_000;
          is[day === 0 ? 'owner' : 'safe'] += day === 0 ? 50_000 : -50_000;
        }
        const price = night.sells * 10_000;
        const sell = (amount: number, method: string) =>
          send(
            '/v1/sales',
            aSale(outlet.id, {
              lines: [aLine({ unit_price_minor: amount })],
              payment: { method, amount },
            }),
          );
        await sell(price, 'cash');
        is.drawer += price;
        // Floats that no safe can have held are the owner's.
        is.sold += price;
        if (day === 0) await sell(RICH, 'qris');

        last = night.ends === 'miscounts' ? 'miscounts' : 'other';
        if (night.ends === 'sleeps') continue;
        isFloatWrong = false;
        const report = await read(`/v1/shifts/${id}/x-report`);
        const right = rightFloat({
          opening: report.opening_float,
          before: report.left_before_minor ?? null,
          difference: is.drawer - report.expected_cash,
        });
        if (right === lay) await send(`/v1/shifts/${id}/float`, { opening_float: right });
        await send(`/v1/shifts/${id}/close`, {
          counted_cash: night.ends === 'miscounts' ? is.drawer * 10 : is.drawer,
          closed_by_user_id: person.user.id,
        });
      }

      const today = businessToday(Date.now(), outletClock(hours));
      const { accounts } = (
        await (await shop.staff('owner')).get(`/v1/accounting/trial-balance?as_of=${today}`)
      ).body;
      const stands = accounts.map(
        ({ code, debit, credit }: { code: string; debit: number; credit: number }) => [code, debit - credit],
      );
      const held = Object.fromEntries(stands.filter(([, amount]: [string, number]) => amount !== 0));
      expect(held).toEqual({ 11001: is.drawer, 11002: is.safe, 31001: -is.owner, 41001: -is.sold });
    }),
    { numRuns: Number(process.env.RUNS ?? 12), examples: [[[...afterTwoDrawers]]] },
  );
});
