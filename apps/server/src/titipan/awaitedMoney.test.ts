/*
 * Checks that a deposit which one till has taken, but whose payment hasn't reached the server yet,
 * already counts against what the order owes. The first test draws random cases: an order is
 * opened through the till's outbox with `follows_minor`, paid and collected from a second device,
 * and the deposit arrives before that, after it or not at all. The second books a deposit and then
 * takes part of it back. Both use one server, and each opens its own laundry on it.
 */
import fc from 'fast-check';
import { afterAll, expect, test } from 'vitest';
import { payments } from '../bills/rows.ts';
import type { Client } from '../testing/client.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { cash, event, openLaundry } from './laundry.fixture.ts';

const server = await startTestServer();
afterAll(() => server.close());

const TOTAL = 72_800;
/**
 * A deposit may be the whole 72,800. Nothing is owed then, and the steps below that need an open
 * rest are skipped.
 */
const taken = fc.record({
  deposit: fc.integer({ min: 1, max: TOTAL / 100 }).map((hundreds) => hundreds * 100),
  /** Whether the other till's money arrives before the goods leave, behind them, or never. */
  arrives: fc.constantFrom('before', 'after', 'never'),
  /** Percent of the rest that is paid here while the goods stay. */
  ahead: fc.constantFrom(0, 0, 30, 100),
});

test('what another till has taken and is still sending is asked for by nobody, and squares the order once it comes', async () => {
  const laundry = await openLaundry(server);
  const { till, anIntake, row, act, db, board } = laundry;
  const here = laundry.device().deviceId;
  await fc.assert(
    fc.asyncProperty(taken, async ({ deposit, arrives, ahead }) => {
      const opened = await till.outbox.post('/v1/orders', anIntake({ follows_minor: deposit }));
      const id = opened.body.titipan.order_id as string;
      const pay = (amount: number, device_id: string, by: Client = till) =>
        by.post(`/v1/orders/${id}/partial-pay`, { ...event(), method: 'cash', amount, device_id });
      const arrive = () => pay(deposit, till.deviceId, till.outbox);
      let owed = TOTAL - deposit;
      expect((await row(id)).balance_minor).toBe(owed);
      expect((await pay(owed + 100, here)).body).toMatchObject({ due_minor: owed });
      // Rounded down to whole hundreds: with 22,800 owed and 30 percent, 68.4 becomes 68 and the
      // part is 6,800. A rest of 300 gives 0, which isn't sent.
      const part = Math.floor((owed * ahead) / 10_000) * 100;
      if (part > 0) expect((await pay(part, here)).status).toBe(200);
      owed -= part;
      expect((await row(id)).balance_minor).toBe(owed);
      if (arrives === 'before') await arrive();
      // The arrival must not lower the balance again, since the deposit came off when the order
      // was opened.
      expect((await row(id)).balance_minor).toBe(owed);
      if (owed > 0) expect((await act(id, 'collect', cash(TOTAL))).body).toMatchObject({ due_minor: owed });
      expect((await act(id, 'collect', cash(owed))).status).toBe(200);
      if (arrives === 'after') await arrive();
      const sum = db.list(payments, { order_id: id }).reduce((all, { amount }) => all + amount, 0);
      // Collecting doesn't wait for the deposit, so if it never comes only the money paid here is
      // booked.
      expect(sum).toBe(arrives === 'never' ? TOTAL - deposit : TOTAL);
      const [gone] = (await board()).filter(({ order_id }) => order_id === id);
      expect(gone).toMatchObject({ status: 'collected', overpaid_kept_minor: 0 });
    }),
    { seed: 3, numRuns: 20 },
  );
});

test('what came of a deposit and was put right afterwards isn’t waited for again', async () => {
  const { till, owner, anIntake, row, db } = await openLaundry(server);
  const opened = await till.outbox.post('/v1/orders', anIntake({ follows_minor: 50_000 }));
  const id = opened.body.titipan.order_id as string;
  const paid = { ...event(), method: 'cash', amount: 50_000, device_id: till.deviceId };
  await till.outbox.post(`/v1/orders/${id}/partial-pay`, paid);
  const [payment] = db.list(payments, { order_id: id });
  const slip = { ...event(), received_minor: 5_000 };
  expect((await owner.post(`/v1/orders/${id}/payments/${payment!.id}/take-back`, slip)).status).toBe(204);
  // 67,800 is left to pay. If the other 45,000 were waited for again, this would be 22,800.
  expect((await row(id)).balance_minor).toBe(TOTAL - 5_000);
});
