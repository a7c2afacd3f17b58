/*
 * Checks that the kitchen ticket of a guest order comes out at one till and only once. The printer
 * is replaced by one that turns the bytes back into text: paper gathers the dish lines of all
 * slips, ticket keeps the whole of the last. order sets up a shop with one guest order, and look
 * does what a till does with the rounds it fetched, then waits for the print queue.
 */
import { randomUUID } from 'node:crypto';
import { beforeEach, expect, test, vi } from 'vitest';
import { openTill } from '../../server/src/testing/bills';
import { fetchGuestRounds } from '../api/guests/guestRounds';
import { linesFromBytes } from '../printer/escposPreview';
import { KITCHEN_STATION } from '../printer/printerDevice';
import { isUnfinished } from '../printer/printJob';
import { getPrintJobs } from '../printer/queue';
import { applyStationChanges } from '../printer/registry';
import { openShop } from '../session/shop.fixture';
import { startTillServer } from '../testing/startTillServer';
import { printGuestTickets } from './printGuestTickets';

const paper: string[] = [];
/** All that stands on the last one. */
let ticket = '';
// Vitest moves this call above the imports. The factory may still name paper and ticket, because
// they are touched only in write, which runs long after both are set.
vi.mock('../printer/openPrinter', () => ({
  canDrive: () => true,
  openPrinter: async () => ({
    write: async (slip: Uint8Array) => {
      const lines = linesFromBytes(slip);
      ticket = lines.map(({ text }) => text).join('\n');
      const dishes = lines.filter(({ text }) => / x /.test(text));
      paper.push(...dishes.map(({ text }) => text));
    },
  }),
}));

const server = await startTillServer();
const event = () => ({ client_event_id: randomUUID() });

/** A guest orders a tea at table 6. */
async function order() {
  const { shop } = await openShop(server, { pay_mode: 'order_first' });
  const outlet_id = shop.outlet.id;
  const other = await openTill(shop);
  const table = await shop.owner.post('/v1/tables', { outlet_id, code: '6' });
  const code = { ...event(), outlet_id, mode: 'self_order', table_id: table.body.id };
  const { token } = (await shop.owner.post('/v1/qr-codes', code)).body.qr_code;
  const tea = { name_localized: { 'id-ID': 'Teh' }, kind: 'menu_item', unit_price_minor: 9_000 };
  const { item } = (await shop.owner.post('/v1/items', tea)).body;
  const line = { item_id: item.id, size_id: item.variants[0].id, option_ids: [], quantity: 2 };
  await server.nobody.post(`/m/qr/${token}`, { ...event(), lines: [line] });
  const look = async () => {
    await printGuestTickets(outlet_id, await fetchGuestRounds(outlet_id));
    // Jobs may still be in the queue when printing was asked for, so paper is worth reading only
    // once none is unfinished.
    await vi.waitFor(() => expect(getPrintJobs().filter(isUnfinished)).toEqual([]));
  };
  return { look, other, outlet_id, line };
}

beforeEach(() => {
  // Emptied in place, since the mocked printer writes into this very array.
  paper.length = 0;
  applyStationChanges([
    { station: KITCHEN_STATION, device: { id: 'dapur', name: 'Dapur', transport: 'log' } },
  ]);
});

test('an order of guests is printed once, also when the answer got lost on its way', async () => {
  const { look } = await order();
  // The server does its work but the answer is dropped, once. The first look fails with nothing
  // printed, the second asks with the same stored event and gets the tickets after all, and the
  // third must add nothing.
  server.fail('/v1/guest-rounds/tickets', { dropAnswer: true }, { times: 1 });
  await expect(look()).rejects.toThrow();
  expect(paper).toEqual([]);
  await look();
  await look();
  expect(paper).toEqual(['2 x Teh']);
});

test('what another till has taken is left to it', async () => {
  const { look, other, outlet_id } = await order();
  // The other till asks with its own event and gets the one ticket, so nothing is left for this
  // one.
  const taken = await other.post('/v1/guest-rounds/tickets', { ...event(), outlet_id });
  expect(taken.body.tickets).toHaveLength(1);
  await look();
  expect(paper).toEqual([]);
});

test('the ticket of an order from the web says who fetches it', async () => {
  const { look, other, outlet_id, line } = await order();
  // Prints the table's order first. That accounts for the first of the two lines on paper, and
  // leaves the web order as the last slip.
  await look();
  await server.nobody.post(`/pesan/${outlet_id}`, {
    ...event(),
    lines: [line],
    name: 'Yulia',
    phone: '081211110001',
  });
  // An order from the web waits as a request until a till accepts it; only then does the next look
  // find a ticket.
  const [{ id }] = (await other.get(`/v1/site-requests?outlet_id=${outlet_id}`)).body.requests;
  await other.post(`/v1/site-requests/${id}/accept-order`, { accept_tap: randomUUID() });
  await look();
  await vi.waitFor(() => expect(paper).toEqual(['2 x Teh', '2 x Teh']));
  expect(ticket).toMatch(/take-away/i);
  expect(ticket).toMatch(/Yulia/i);
});
