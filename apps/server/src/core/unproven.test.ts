import { randomUUID } from 'node:crypto';
import { afterAll, expect, test } from 'vitest';
import { orders, refunds } from '../bills/rows.ts';
import { vouchers } from '../customers/vouchers.ts';
import { outlets } from '../outlet/outlets.ts';
import { expenseCategories } from '../shift/expenseCategories.ts';
import { aClose, aLine, anOrder, aSale, openTill } from '../testing/bills.ts';
import type { Client } from '../testing/client.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { auditEvents } from './audit.ts';

const server = await startTestServer();
afterAll(() => server.close());

const DAY_MS = 86_400_000;
const ago = (days: number) => new Date(Date.now() - days * DAY_MS).toISOString();

async function openShop() {
  const shop = await server.business();
  const till = await openTill(shop);
  const outlet_id = shop.outlet.id;
  const open = async (): Promise<string> =>
    (await till.post('/v1/orders', anOrder(outlet_id, { lines: [aLine()] }))).body.order_id;

  /** What a queue may bring in somebody else's name, each with money in it. */
  async function writes(named: string): Promise<[string, object][]> {
    const [bill, part] = [await open(), await open()];
    const code = randomUUID().slice(0, 8).toUpperCase();
    shop.db.insert(vouchers, { code, value_minor: 10_000, status: 'unused' });
    const payment = { method: 'cash', amount: 28_000 };
    const expense = {
      category: 'x',
      category_id: expenseCategories[0]!.id,
      note: 'x',
      payment_source: 'drawer',
    };
    return [
      [`/v1/orders/${bill}/close-and-pay`, aClose([aLine()], { cashier_user_id: named, payment })],
      [`/v1/orders/${part}/partial-pay`, { method: 'cash', amount: 10_000, actor_user_id: named }],
      [
        `/v1/shifts/${till.shiftId}/till-movements`,
        { type: 'drop', amount: 50_000, reason: 'x', actor_user_id: named },
      ],
      ['/v1/expenses', { ...expense, outlet_id, amount_minor: 300_000, actor_user_id: named }],
      [`/v1/vouchers/${code}/redeem`, { order_id: part }],
    ];
  }
  const notes = () => shop.db.list(auditEvents);
  return { shop, till, writes, notes };
}

const deliver = async (by: Client, [path, body]: [string, object], headers: Record<string, string> = {}) => {
  const client_event_id = randomUUID();
  const sent = { client_event_id, ...body };
  const answer = await by.post(path, sent, { 'Idempotency-Key': sent.client_event_id, ...headers });
  expect([path, answer.body?.error]).toEqual([path, undefined]);
};

test('what somebody sends without having the right is taken, and one note names them', async () => {
  const { shop, writes, notes } = await openShop();
  const depok = shop.db.insert(outlets, { name: 'Depok', vertical: 'fnb' }).id;
  const senders = [
    await shop.staff('waiter'),
    await shop.staff('kitchen'),
    await shop.staff('cashier', { outlet_ids: [depok] }),
  ];
  for (const sender of senders) {
    const [nameless] = await writes('');
    for (const write of [...(await writes(shop.owner.user.id)), nameless!]) {
      const before = notes().length;
      await deliver(sender, write);
      const since = notes().slice(before);
      const note = { is_unproven: true, sender_user_id: sender.user.id, outlet_id: shop.outlet.id };
      expect([write[0], since]).toMatchObject([write[0], [note]]);
      expect(since).toHaveLength(1);
    }
  }
});

test('a cashier’s own queue leaves no note, weeks later and whoever delivers it', async () => {
  const { shop, till, writes, notes } = await openShop();
  const waiter = await shop.staff('waiter');
  for (const write of await writes(till.user.id)) await deliver(till, write);
  const proof = { 'X-Queued-By': till.token!, 'X-Queued-At': new Date().toISOString() };
  for (const write of await writes(till.user.id)) await deliver(waiter, write, proof);
  expect(notes()).toEqual([]);
});

test('a time that can’t be moves to the first possible moment, an honest one stays', async () => {
  const { shop, till } = await openShop();
  const sell = async (client_created_at: string) => {
    const sale = aSale(shop.outlet.id, { queued: true, client_created_at });
    return shop.db.get(orders, (await till.outbox.post('/v1/sales', sale)).body.order_id);
  };
  const { closed_at } = await sell('2019-01-01T00:00:00.000Z');
  expect(Date.now() - Date.parse(closed_at!)).toBeLessThan(DAY_MS);

  const honest = ago(12);
  const sale = await sell(honest);
  expect(sale.closed_at).toBe(honest);
  for (const [claimed, booked] of [
    [ago(40), honest],
    [ago(11), undefined],
  ] as const) {
    const refund = {
      reason: 'Tumpah',
      amount: 1_000,
      actor_user_id: shop.owner.user.id,
      client_created_at: claimed,
    };
    await deliver(till, [`/v1/orders/${sale.id}/refund`, refund]);
    expect(shop.db.list(refunds, { order_id: sale.id }).at(-1)?.created_at).toBe(booked ?? claimed);
  }
});
