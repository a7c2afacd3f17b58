/*
 * Lets the players of an open table order, pay, buy tickets and reopen bills in random order.
 * After each step it compares two views: the bills that the board gives for whoever is playing,
 * and the open bills with something on them in the database. They have to be the same set, so no
 * bill is left without a player. Each run builds its own table through `openTable`, whose helpers
 * send the requests, and ends by paying what is owed and closing the table.
 */
import { randomUUID } from 'node:crypto';
import type { RentalSession } from '@meradin/wire/rental/rentalSessions';
import fc from 'fast-check';
import { afterAll, expect, test } from 'vitest';
import { isStanding } from '../bills/lines.ts';
import { isOpen } from '../bills/openOrder.ts';
import { orderItems, orders } from '../bills/rows.ts';
import { floorTables } from '../tables/tables.ts';
import { aClose, aLine, anOrder, openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { rentOut } from './hall.fixture.ts';

const server = await startTestServer();
afterAll(() => server.close());

const now = () => Math.floor(Date.now() / 1000);
const written = () => ({ client_event_id: randomUUID(), device_sent_at: now() });

/** Three players with a ticket each, at a table where everybody pays for themselves. */
async function openTable() {
  const shop = await server.business();
  const { db, outlet } = shop;
  const till = await openTill(shop, 'owner');
  const table_id = db.insert(floorTables, { outlet_id: outlet.id, code: 'M1', cleaning_status: 'clean' }).id;
  const { ticket } = rentOut(db, outlet.id, [table_id]);
  const session_id = randomUUID();
  await till.post('/v1/rental/sessions', {
    ...written(),
    session_id,
    table_id,
    mode: 'open_table',
    terms: {},
    ticket_package_id: ticket.id,
    players: [{ label: 'Dewi' }, { label: 'Eko' }],
    started_at_device: now(),
    bill: { new: { client_event_id: randomUUID() } },
  });
  const post = (path: string, body: object) =>
    till.post(`/v1/rental/sessions/${session_id}/${path}`, { ...written(), ...body });
  // Read through the board's route and not from the database, so that the comparison with `owing`
  // also covers what a till gets to see.
  const players = async () => {
    const { body } = await till.get(`/v1/rental/board?outlet_id=${outlet.id}`);
    const session = (body.sessions as RentalSession[]).find(({ id }) => id === session_id);
    return session?.players.filter(({ status }) => status === 'playing') ?? [];
  };
  const linesOf = (order_id: string) => db.list(orderItems, { order_id }).filter(isStanding);
  return {
    players,
    // An open bill without standing lines doesn't count as owing. A player whose open bill is
    // empty would therefore fail the comparison too.
    owing: () =>
      db
        .list(orders, { outlet_id: outlet.id, table_id })
        .filter((bill) => isOpen(bill) && linesOf(bill.id).length > 0)
        .map(({ id }) => id),
    // With a player the order is placed in their name. Without one it is an order at the till that
    // names only the table.
    order: (player?: string) =>
      till.post('/v1/orders', { ...anOrder(outlet.id), table_id, ...(player && { player }) }),
    addTo: (bill: string) =>
      till.post(`/v1/orders/${bill}/lines`, { client_event_id: randomUUID(), lines: [aLine()] }),
    pay: (bill: string) => {
      // Each standing line is restated at its `line_total`, so what was taken off or added is
      // already in the price. The tax comes from the stored lines, not from a rate.
      const lines = linesOf(bill).map(({ line_total }) => aLine({ unit_price_minor: line_total }));
      const tax_total = linesOf(bill).reduce((sum, line) => sum + (line.tax_amount_fixed ?? 0), 0);
      return till.post(`/v1/orders/${bill}/close-and-pay`, aClose(lines, { tax_total }));
    },
    /** A friend pays the first thing on the bill. */
    payApart: (parent_id: string) => {
      const [line, ...others] = linesOf(parent_id);
      // With a single line there is nothing to split off, as the parent bill would be left empty.
      // The step is then skipped.
      if (!line || others.length === 0) return undefined;
      // A time line is taken with 0 units, anything else with its full quantity.
      const taken = [{ order_item_id: line.id, units: line.line_kind === 'time' ? 0 : line.quantity }];
      const split = { parent_id, client_event_id: randomUUID(), lines: taken };
      const part = [aLine({ unit_price_minor: line.line_total })];
      const paid = aClose(part, { tax_total: line.tax_amount_fixed ?? 0, split });
      // The part gets a new order id in the path; the bill it comes from is named only in `split`.
      return till.post(`/v1/orders/${randomUUID()}/close-and-pay`, paid);
    },
    buy: (id: string) => post('tickets', { player: { id }, package_id: ticket.id, sold_at_device: now() }),
    close: () => post('close-open-table', { stopped_at_device: now() }),
    /** The bill that was paid last was that of others. */
    openAgain: () => {
      const paid = { outlet_id: outlet.id, table_id, status: 'closed' } as const;
      // Newest first, so this is the bill closed last at this table, whoever's it was. Before
      // anything has been paid there is none, and the step does nothing.
      const [last] = db.list(orders, paid, { order: '-closed_at', limit: 1 });
      const wrong = { client_event_id: randomUUID(), reason: 'Salah meja', opens_again: true };
      return last && till.post(`/v1/orders/${last.id}/void`, wrong);
    },
    isOpen: (bill: string) => isOpen(db.get(orders, bill)),
  };
}

/** Somebody without a ticket has ordered again when it turns out that others had paid the first tea. */
const teaPaidByOthers = (['order at the till', 'pay', 'order', 'wrong table'] as const).map((what) => ({
  who: 3,
  what,
}));

test('whatever players buy, eat and pay, each open bill of their table is that of one of them', async () => {
  // `who` runs from 0 to 5 and is taken modulo the number of players, so it stays valid as players
  // join. For the fixed example, 3 picks the first of three players but the fourth of four.
  const step = fc.record({
    who: fc.nat(5),
    what: fc.constantFrom('order', 'pay', 'pay apart', 'buy', 'order at the till', 'wrong table'),
  });
  await fc.assert(
    fc.asyncProperty(fc.array(step, { minLength: 2, maxLength: 8 }), async (steps) => {
      const table = await openTable();
      for (const { who, what } of steps) {
        const players = await table.players();
        const player = players[who % players.length]!;
        const { id, order_id } = player;
        // Looked up before the step, as it decides what ordering means: another line on the
        // player's open bill, or a new bill in their name once the old one is closed.
        const isOwing = table.isOpen(order_id);
        const done = {
          order: () => (isOwing ? table.addTo(order_id) : table.order(id)),
          pay: () => (isOwing ? table.pay(order_id) : undefined),
          'pay apart': () => (isOwing ? table.payApart(order_id) : undefined),
          buy: () => table.buy(id),
          'order at the till': () => table.order(),
          'wrong table': () => table.openAgain(),
        };
        // A step that had nothing to do returns undefined and counts as a success. Unlike a
        // skipped step, a refusal by the server fails the run.
        expect((await done[what]())?.status ?? 200).toBe(200);
        const after = await table.players();
        const bills = after.map((each) => each.order_id).filter(table.isOpen);
        // Both lists are sorted because their order means nothing, but duplicates stay in. Two
        // players who share one open bill would fail here.
        expect(bills.toSorted()).toEqual(table.owing().toSorted());
        // Nobody may drop out through a step: the player has to be found among those playing, and
        // their ticket may only end later or at the same time. No ticket counts as 0.
        const theirs = after.find((each) => each.id === id)!;
        expect(theirs.ticket_end_at ?? 0).toBeGreaterThanOrEqual(player.ticket_end_at ?? 0);
      }
      // The list of bills is taken once, before the first payment. Closing comes last, when
      // nothing should be owed any more.
      for (const bill of table.owing()) expect((await table.pay(bill)).status).toBe(200);
      expect((await table.close()).status).toBe(204);
    }),
    { numRuns: 12, examples: [[teaPaidByOthers]] },
  );
});
