import { randomUUID } from 'node:crypto';
import { addAmounts } from '@meradin/domain/money/amounts';
import fc from 'fast-check';
import { beforeEach, expect, test, vi } from 'vitest';
import { payments } from '../../../server/src/bills/rows';
import { customers } from '../../../server/src/customers/rows';
import { shiftDevices, shifts } from '../../../server/src/shift/shiftRows';
import { createPowerCutStore } from '../../platform/storage/powerCutStore';
import { startTillServer } from '../../testing/startTillServer';
import type { OutboxEntry } from './queue/entry';
import { openShop, type Till } from './shop.fixture';

const RUNS = Number(process.env.OUTBOX_RUNS ?? 8);

const send = globalThis.fetch;
const server = await startTillServer();
beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
});

/** The power fails when the server has taken so many requests more, before the till hears of the last one. */
async function cutPower(till: Till, requests: number) {
  let left = requests;
  await new Promise<void>((resolve) => {
    vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) => {
      const answer = await send(...request);
      left -= 1;
      if (left > 0) return answer;
      resolve();
      return new Promise(() => {});
    });
    const end = () => resolve();
    till.drain({ sendWhileOffline: true }).then(end, end);
  });
  vi.stubGlobal('fetch', send);
  // What is left of the old run in memory sends nothing more.
  void till.beginSwitchHold(null);
}

/** A day in a shop, and what the server must know of it in the end. */
async function openDay() {
  const shop = await openShop(server);
  const power = createPowerCutStore();
  let till = await shop.startTill(power);
  const made: string[] = [];
  const bills: { id: string; event: string; lines: string[]; isClosed: boolean }[] = [];
  const counted: number[] = [];
  const members: string[] = [];
  let cash = 0;
  const { id: first, opened_at: joined_at } = shop.db.first(shifts, {})!;
  shop.db.insert(shiftDevices, { shift_id: first, device_id: shop.deviceId, joined_at });
  let shiftId = first;

  const isShift = ({ kind }: OutboxEntry) => kind === 'openShift' || kind === 'closeShift';
  /** Neither to a bill nor to a member. */
  const belongsToNone = (entry: OutboxEntry) =>
    isShift(entry) || (entry.kind === 'sale' && !entry.body.customer_id);
  const openBill = (at: number) => {
    const open = bills.filter(({ isClosed }) => !isClosed);
    return open[at % (open.length || 1)];
  };
  async function sell(customerId?: string) {
    const sale = shop.aSale(customerId ? { customer_id: customerId } : {});
    made.push(sale.clientEventId);
    cash += 10_000;
    await till.enqueue(sale);
    return sale;
  }
  const drain = () => till.drain({ sendWhileOffline: true });

  const acts = {
    sale: () => sell(),
    async member() {
      const localCustomerId = `cust-local-${randomUUID()}`;
      const body = { name: localCustomerId, phone: `08120000${1_000 + members.length}` };
      await till.enqueue({ kind: 'createCustomer', ...shop.written(), localCustomerId, body });
      members.push((await sell(localCustomerId)).clientEventId);
    },
    async bill() {
      const entry = shop.aBill();
      made.push(entry.clientEventId);
      bills.push({ id: entry.localOrderId, event: entry.clientEventId, lines: ['round 0'], isClosed: false });
      await till.enqueue(entry);
    },
    async round(at: number) {
      const bill = openBill(at);
      if (!bill) return;
      await till.enqueue(shop.aRound(bill.id, bill.lines.length));
      bill.lines.push(`round ${bill.lines.length}`);
    },
    async close(at: number) {
      const bill = openBill(at);
      if (!bill) return;
      bill.isClosed = true;
      cash += bill.lines.length * 10_000;
      await till.enqueue(shop.aClose(bill.id, bill.lines.length));
    },
    async shift() {
      const localShiftId = `shift-local-${randomUUID()}`;
      await till.enqueue({
        kind: 'closeShift',
        ...shop.written(),
        shiftId,
        countedCash: cash,
        closedByUserId: shop.cashierId,
        carryTabIds: bills.filter(({ isClosed }) => !isClosed).map(({ id }) => id),
      });
      counted.push(cash);
      cash = 0;
      const body = {
        outlet_id: shop.outletId,
        device_id: shop.deviceId,
        cashier_user_id: shop.cashierId,
        opening_float: 0,
      };
      await till.enqueue({ kind: 'openShift', ...shop.written(), localShiftId, body });
      shiftId = localShiftId;
    },
    /** The till has stopped waiting for an answer; now its first try and the queued copy run side by side. */
    async late() {
      await drain();
      if (till.loadLists().queue.length > 0) return;
      // Not in cash: the server dates a live sale itself, long after the counts of this quick day.
      const sale = shop.aSale({ payment: { method: 'qris', amount: 10_000 } });
      made.push(sale.clientEventId);
      till
        .apiFetch('/v1/sales', {
          method: 'POST',
          body: JSON.stringify(sale.body),
          headers: { 'Content-Type': 'application/json' },
        })
        .catch(() => {});
      await till.enqueue(sale);
      drain().catch(() => {});
    },
    drain,
    async cut(at: number) {
      await cutPower(till, at + 1);
      till = await shop.startTill(power);
    },
    async fullDisk(at: number) {
      power.cutAfter(at % 4);
      await drain().catch(() => {});
      power.restore();
    },
    async lostAnswer(at: number) {
      server.fail(/./, { dropAnswer: true }, { times: 1 + (at % 3) });
    },
    async portal(at: number) {
      server.fail(/./, { portal: ([200, 403, 409] as const)[at % 3]! }, { times: 1 + (at % 3) });
    },
    async delay() {
      server.fail(/./, { delay: 5 }, { times: 3 });
    },
    async fault(at: number) {
      server.fail(/./, { status: 503 }, { times: 1 + (at % 3) });
    },
  };

  return {
    acts,
    /** From now on the server fails at one of the writes that wait. */
    async jam(at: number) {
      const { queue } = till.loadLists();
      const jammed = queue[at % (queue.length || 1)];
      vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) =>
        new Headers(request[1]?.headers).get('Idempotency-Key') === jammed?.clientEventId
          ? Response.json({ error: 'internal_error' }, { status: 500 })
          : send(...request),
      );
      for (let tries = 0; tries < 12; tries++) await drain();
      return {
        isShift: jammed !== undefined && isShift(jammed),
        heldUp: () =>
          till
            .loadLists()
            .queue.filter((entry) => entry.clientEventId !== jammed?.clientEventId && belongsToNone(entry)),
      };
    },
    async check(inOrder: boolean, isOnTime = true) {
      for (let tries = 0; till.loadLists().queue.length > 0 && tries < 40; tries++) await drain();
      expect(till.loadLists()).toEqual({ queue: [], quarantine: [] });

      const orders = shop.bills();
      const arrived = orders.map((order) => order.client_event_id);
      expect(inOrder ? arrived : arrived.toSorted()).toEqual(inOrder ? made : made.toSorted());
      for (const { event, lines, isClosed } of bills) {
        const { id, status } = orders.find((order) => order.client_event_id === event)!;
        expect([status, ...shop.linesOf(id)]).toEqual([isClosed ? 'closed' : 'open', ...lines]);
      }
      const owners = orders.filter((order) => order.customer_id).map((order) => order.client_event_id);
      expect(owners.toSorted()).toEqual(members.toSorted());
      expect(shop.db.list(customers)).toHaveLength(members.length);
      // A payment that came twice, or into the wrong shift, would show here.
      const closed = shop.db.list(shifts, {}, { order: 'opened_at' }).filter(({ closed_at }) => closed_at);
      if (isOnTime) return expect(closed.map(({ expected_cash }) => expected_cash)).toEqual(counted);
      const paid = shop.db.list(payments).map(({ amount }) => amount);
      expect([closed.length, addAmounts(paid)]).toEqual([counted.length, addAmounts([...counted, cash])]);
    },
  };
}

type Act = keyof Awaited<ReturnType<typeof openDay>>['acts'];

type Steps = { act: Act; at: number }[];
const step = (...acts: Act[]) => fc.record({ act: fc.constantFrom(...acts), at: fc.nat(11) });
const work = step('sale', 'sale', 'sale', 'member', 'bill', 'round', 'round', 'close', 'shift');
const trouble: Act[] = ['drain', 'late', 'cut', 'cut', 'fullDisk', 'lostAnswer', 'portal', 'delay'];

test.each([
  ['in order', true, step(...trouble)],
  // Others may pass an entry at which the server fails, but not what belongs to it.
  ['also when the server itself fails', false, step(...trouble, 'fault', 'fault')],
])(
  'whatever happens on the way, everything arrives once: %s',
  { timeout: RUNS * 75_000 },
  async (_name, inOrder, mishap) => {
    const day = fc.array(fc.oneof({ weight: 4, arbitrary: work }, { weight: 1, arbitrary: mishap }), {
      minLength: 40,
      maxLength: 80,
    });
    const live = async (steps: Steps) => {
      const { acts, check } = await openDay();
      for (const { act, at } of steps) await acts[act](at);
      await check(inOrder);
    };
    await fc.assert(fc.asyncProperty(day, live), { numRuns: RUNS, endOnFailure: true });
  },
);

test('a write at which the server always fails holds up only what belongs to it, and comes once in the end', {
  timeout: RUNS * 75_000,
}, async () => {
  const day = fc.array(fc.oneof({ weight: 6, arbitrary: work }, { weight: 1, arbitrary: step('drain') }), {
    minLength: 5,
    maxLength: 30,
  });
  const live = async (before: Steps, at: number, after: Steps) => {
    const { acts, jam, check } = await openDay();
    for (const { act, at } of before) await acts[act](at);
    const { isShift, heldUp } = await jam(at);
    for (const { act, at } of after) await acts[act](at);
    await acts.drain();
    if (!isShift) expect(heldUp()).toEqual([]);
    vi.stubGlobal('fetch', send);
    // All that is sold in a shift waits for its opening, and what comes next for its count.
    await check(false, isShift);
  };
  await fc.assert(fc.asyncProperty(day, fc.nat(30), day, live), { numRuns: RUNS, endOnFailure: true });
});
