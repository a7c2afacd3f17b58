/*
 * Plays random histories of one member against a running test server and checks the periods after
 * each step. `act` turns a step into a request, with the clock set to the day of that step, and
 * the test then reads the table instead of the answers. A refused request is therefore a valid
 * step, as long as what remains has no shared days and no gaps. One server serves the whole run,
 * while each history gets a business of its own.
 */
import { randomUUID } from 'node:crypto';
import { isOneChain } from '@meradin/domain/membership/periods';
import { addDays } from '@meradin/domain/schedule/businessDay';
import fc from 'fast-check';
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { orderItems } from '../bills/rows.ts';
import { aSale, openTill } from '../testing/bills.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';
import { aCustomer, aPlan } from './gym.fixture.ts';
import { type MembershipRecord, memberships } from './rows.ts';

let server: TestServer;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());
// The clock is faked inside each history, so it is put back here even when an expectation fails.
afterEach(() => {
  vi.useRealTimers();
});

const START = '2027-01-06';
/** What happens to a member, and how many days after the one before. */
const step = fc.record({
  days: fc.nat(20),
  what: fc.constantFrom('buy', 'buy two', 'buy unheard', 'leave', 'return', 'refund', 'longer'),
  which: fc.nat(5),
});

test('whatever happens to a member, each day that was paid is one on which they can come', async () => {
  await fc.assert(
    fc.asyncProperty(fc.array(step, { minLength: 3, maxLength: 7 }), async (steps) => {
      // Only `Date` is faked, so that timers and the server's own waiting go on as usual. With an
      // offset of 420 minutes, 02:00 UTC is 09:00 at the outlet, on the same date.
      vi.useFakeTimers({ toFake: ['Date'], now: new Date(`${START}T02:00:00Z`) });
      const gym = await server.business({ outlet: { vertical: 'service', utc_offset_min: 420 } });
      const { deviceId, shiftId } = await openTill(gym);
      // Without `freeze_allowed` each 'leave' would be refused and no freeze would ever be tried.
      const plan = aPlan(gym.db, { freeze_allowed: true });
      const customer_id = aCustomer(gym.db);
      let today = START;
      for (const { days, what, which } of steps) {
        // Zero days is possible, so several things can happen on one day.
        today = addDays(today, days);
        vi.setSystemTime(new Date(`${today}T02:00:00Z`));
        const manager = Object.assign(await gym.staff('manager'), { deviceId, shiftId });
        const standing = gym.db.list(memberships, { customer_id, cancelled: false });
        // Wraps around what there is: 5 with three memberships picks index 2. With none, the
        // remainder is NaN and `one` is undefined, which `act` copes with.
        const one = standing[which % standing.length];
        await act(gym, manager, { what, today, one, customer_id, line: plan.line });
        const after = gym.db.list(memberships, { customer_id, cancelled: false });
        // Checked after each step, so that a later one can't hide a fault. Empty lists are
        // expected, and a failure prints the dates concerned.
        expect(nestedDays(after)).toEqual([]);
        expect(lostDays(after, today)).toEqual([]);
      }
    }),
    { numRuns: 25, seed: 92 },
  );
});

interface Doing {
  what: string;
  today: string;
  one: MembershipRecord | undefined;
  customer_id: string;
  line: ReturnType<typeof aPlan>['line'];
}

async function act(
  gym: TestBusiness,
  manager: Awaited<ReturnType<TestBusiness['staff']>>,
  { what, today, one, customer_id, line }: Doing,
) {
  const client_event_id = randomUUID();
  if (what.startsWith('buy')) {
    // 'buy two' sells two lines in one sale, the second for two periods, so the second line has to
    // follow what the first has just added.
    const lines = what === 'buy two' ? [line(), line({ quantity: 2 })] : [line()];
    // A till that knew nothing of the others has sold the days from today on.
    const member_claim = { starts_on: today, ends_on: addDays(today, 30), renewal: false };
    const isLate = what === 'buy unheard';
    const sold = isLate ? lines.map((each) => ({ ...each, member_claim })) : lines;
    const sale = aSale(gym.outlet.id, { vertical: 'service', customer_id, lines: sold });
    await manager.post('/v1/sales', sale, isLate ? { 'Idempotency-Key': randomUUID() } : undefined);
    return;
  }
  // Everything but buying needs a membership to act on.
  if (!one) return;
  const path = `/v1/memberships/${one.id}`;
  if (what === 'leave') {
    // A freeze before the first day would be refused, so one that hasn't begun is paused from its
    // start. Six days further makes seven, as both ends count.
    const from = one.starts_on > today ? one.starts_on : today;
    await manager.post(`${path}/freeze`, { client_event_id, from, until: addDays(from, 6) });
  }
  if (what === 'return') await manager.post(`${path}/unfreeze`, { client_event_id, from: today });
  if (what === 'longer') {
    await manager.post(`${path}/change`, {
      client_event_id,
      ends_on: addDays(one.ends_on, 5),
      reason: 'Sakit',
    });
  }
  // Gives back one unit of the line: a membership of two periods keeps one, and one with a single
  // period is cancelled.
  if (what === 'refund') {
    const { order_id } = gym.db.get(orderItems, one.order_item_id!);
    const lines = [{ order_item_id: one.order_item_id!, quantity: '1' }];
    await manager.post(`/v1/orders/${order_id}/refund`, { client_event_id, reason: 'Salah', lines });
  }
}

const said = ({ starts_on, ends_on }: MembershipRecord) => `${starts_on} to ${ends_on}`;

/** Periods that share a day. */
const nestedDays = (periods: readonly MembershipRecord[]): string[] =>
  periods.flatMap((one, at) =>
    periods
      .slice(at + 1)
      .filter((other) => isOneChain(one, other))
      .filter((other) => one.starts_on <= other.ends_on && other.starts_on <= one.ends_on)
      .map((other) => `${said(one)} and ${said(other)}`),
  );

/** Those that begin later than on the day after another one, although somebody waits for them. */
const lostDays = (periods: readonly MembershipRecord[], today: string): string[] =>
  periods
    .filter(({ starts_on }) => starts_on > today)
    .filter(({ starts_on }) => !periods.some(({ ends_on }) => addDays(ends_on, 1) === starts_on))
    .map(said);
