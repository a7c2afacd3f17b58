/*
 * Brings money writes to the server under different names, rights and proofs, and checks which of
 * them leave an audit note and whom it names. `openShop` gives a test its own business on the
 * shared server, `writes` builds a set of requests, `deliver` posts one and demands that it is
 * taken, and `notes` reads the audit events back. A set can be delivered once: its bills are
 * closed and its voucher is used by it, so a second round needs a new set.
 */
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
    // Two bills, because the first is closed by its own write while the second has to stay open
    // for the part payment and then the voucher.
    const [bill, part] = [await open(), await open()];
    const code = randomUUID().slice(0, 8).toUpperCase();
    // Put straight into the database under a fresh code, so that `writes` can be called several
    // times in one test.
    shop.db.insert(vouchers, { code, value_minor: 10_000, status: 'unused' });
    const payment = { method: 'cash', amount: 28_000 };
    const expense = {
      category: 'x',
      category_id: expenseCategories[0]!.id,
      note: 'x',
      payment_source: 'drawer',
    };
    // The order counts for the second bill, which takes the part payment before the voucher.
    // Redeeming is the one write here whose body names nobody.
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
  // Tests change roles and permissions themselves, and `rights_changed` would otherwise be counted
  // among the notes about what was delivered.
  const notes = () => shop.db.list(auditEvents).filter(({ event_type }) => event_type !== 'rights_changed');
  return { shop, till, writes, notes };
}

/**
 * The key in the header is read from `sent` and not from the fresh id, so both stay the same even
 * if a body brings its own `client_event_id`. The path stands in the comparison to show which
 * write was refused.
 */
const deliver = async (by: Client, [path, body]: [string, object], headers: Record<string, string> = {}) => {
  const client_event_id = randomUUID();
  const sent = { client_event_id, ...body };
  const answer = await by.post(path, sent, { 'Idempotency-Key': sent.client_event_id, ...headers });
  expect([path, answer.body?.error]).toEqual([path, undefined]);
};

test('what somebody sends without having the right is taken, and one note names them', async () => {
  const { shop, writes, notes } = await openShop();
  const depok = shop.db.insert(outlets, { name: 'Depok', vertical: 'fnb' }).id;
  // The first two lack the right by their role. The third is a cashier, but works only at Depok
  // while the writes belong to the shop's first outlet.
  const senders = [
    await shop.staff('waiter'),
    await shop.staff('kitchen'),
    await shop.staff('cashier', { outlet_ids: [depok] }),
  ];
  for (const sender of senders) {
    // Taken from a set of its own, since the close in the owner's set uses up its bill. That makes
    // six deliveries for each sender, and each has to leave exactly one note.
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
  // The token proves the cashier as author. That is enough for `hearUnproven`, whose `isTrusted`
  // holds with a known author even when the waiter who delivers has no such right.
  const proof = { 'X-Queued-By': till.token!, 'X-Queued-At': new Date().toISOString() };
  for (const write of await writes(till.user.id)) await deliver(waiter, write, proof);
  expect(notes()).toEqual([]);
});

test('whoever came in without the server has done it, not the owner whose account brings it', async () => {
  const { shop, writes, notes } = await openShop();
  const { owner } = shop;
  const ratna = await shop.staff('cashier');
  const hasLeft = await shop.staff('cashier');
  await owner.post(`/v1/users/${hasLeft.user.id}/archive`, {});
  const cart = { outlet_id: shop.outlet.id, amount_minor: 45_000, line_count: 1 };
  // Clearing a cart leaves an audit event of its own. `hearUnproven` therefore corrects the actor
  // on that event, and has no need to add a `sent_unproven` one.
  const clear = (): [string, object] => [
    '/v1/till/cart-cleared',
    { ...cart, client_created_at: new Date().toISOString() },
  ];
  // A bare user id is a claim, so the note names that person as unproven, also when they are
  // archived. A token is a proof. An id that belongs to nobody leaves the act with the owner who
  // brought it.
  for (const [by, noted] of [
    [ratna.user.id, { actor_user_id: ratna.user.id, is_unproven: true }],
    [hasLeft.user.id, { actor_user_id: hasLeft.user.id, is_unproven: true }],
    [ratna.token!, { actor_user_id: ratna.user.id, is_unproven: false }],
    [randomUUID(), { actor_user_id: owner.user.id, is_unproven: false }],
  ] as const) {
    await deliver(owner, clear(), { 'X-Queued-By': by });
    expect(notes().at(-1)).toMatchObject({ event_type: 'cart_cleared', ...noted });
  }
  // A colleague's PIN may bring it later, or somebody who names her for their own doing.
  const sari = await shop.staff('cashier');
  // Sari comes as staff and not with the owner's account, so the note also keeps her as
  // `sender_user_id`.
  await deliver(sari, clear(), { 'X-Queued-By': ratna.user.id });
  expect(notes().at(-1)).toMatchObject({ actor_user_id: ratna.user.id, sender_user_id: sari.user.id });

  // What was sold during an outage leaves no line.
  const before = notes().length;
  const [bill, part] = await writes(ratna.user.id);
  // The owner may do both, and neither write records an audit event that could be given another
  // actor. So naming Ratna adds nothing.
  for (const sold of [bill!, part!]) await deliver(owner, sold, { 'X-Queued-By': ratna.user.id });
  expect(notes()).toHaveLength(before);
});

test.each([
  ['another role', 'role'],
  ['a role that may no longer take money', 'right'],
] as const)(
  'a morning’s work is booked as it was though its cashier has %s by noon',
  async (_now, change) => {
    const { shop, till, writes, notes } = await openShop();
    // Built before the rights change, because the till itself opens the two bills and could be
    // refused afterwards.
    const all = await writes(till.user.id);
    // The change may come within the same millisecond.
    const proof = { 'X-Queued-By': till.token!, 'X-Queued-At': new Date(Date.now() - 1).toISOString() };
    const noMoney = ['sales.payment.take', 'sales.order.create', 'cash.pay_out'].map((capability) => ({
      role: 'cashier',
      capability,
      mode: 'deny',
    }));
    if (change === 'right') await shop.owner.patch('/v1/role-permissions', { changes: noMoney });
    else await shop.owner.patch(`/v1/users/${till.user.id}`, { role: 'waiter' });
    for (const write of all) {
      const before = notes().length;
      await deliver(till, write, proof);
      expect([write[0], notes().length - before]).toEqual([write[0], 0]);
    }
    // On the spot, and for what is set up, today's right counts.
    expect((await till.post('/v1/sales', aSale(shop.outlet.id))).status).toBe(403);
  },
);

test('whatever a manager agreed to is booked after they have left', async () => {
  const { shop, till, notes } = await openShop();
  const manager = await shop.staff('manager');
  // Sold while everything is in order, to have a bill for the refund further down.
  const { order_id } = (await till.post('/v1/sales', aSale(shop.outlet.id))).body;
  const agreed = {
    reason: 'x',
    actor_user_id: till.user.id,
    manager_override_user_id: manager.user.id,
    actor_authenticated_offline: true,
    client_created_at: new Date().toISOString(),
  };
  await shop.owner.post(`/v1/users/${manager.user.id}/archive`, {});
  for (const type of ['pay_out', 'drop']) {
    const movement = { ...agreed, type, amount: 200_000 };
    await deliver(till, [`/v1/shifts/${till.shiftId}/till-movements`, movement]);
  }
  await deliver(till, [`/v1/orders/${order_id}/refund`, { ...agreed, amount: 5_000 }]);
  // Closing a shift names its actor `closed_by_user_id` and takes no reason here, while the
  // manager's agreement and the time go along unchanged.
  const { reason: _reason, actor_user_id: closed_by_user_id, ...word } = agreed;
  const close = { ...word, counted_cash: 5_000, closed_by_user_id };
  await deliver(till, [`/v1/shifts/${till.shiftId}/close`, close]);
  const by = { approver_user_id: manager.user.id, is_unproven: true };
  // One note each for the pay-out, the drop, the refund and the closing, in which the archived
  // manager still stands as approver.
  expect(notes()).toMatchObject([by, by, by, by]);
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
  // The sale was closed 12 days ago. A refund said to be 40 days old would come before it and is
  // booked at the moment of the sale; one from 11 days ago comes after it and keeps its time.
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
