import { randomUUID } from 'node:crypto';
import type { KitchenPrintJob } from '@meradin/wire/kitchen/kitchenPrints';
import type { KitchenTicketRow } from '@meradin/wire/kitchen/kitchenTickets';
import fc from 'fast-check';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { isStanding } from '../bills/lines.ts';
import { OPEN } from '../bills/openOrder.ts';
import { billOfParty } from '../bills/party.ts';
import { type OrderItemRow, type OrderRow, orderItems, orders } from '../bills/rows.ts';
import { attempts } from '../core/attempts.ts';
import { devices } from '../core/identity.ts';
import { siteRequests } from '../guests/siteRows.ts';
import { outlets } from '../outlet/outlets.ts';
import { floorTables } from '../tables/tables.ts';
import { aClose, aLine, anOrder, openTill } from '../testing/bills.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';
import { leftToMake } from './leftToMake.ts';

let server: TestServer;
let shop: TestBusiness;
let till: Awaited<ReturnType<typeof openTill>>;
let tablet: ReturnType<TestBusiness['device']>;
let tea: { id: string; size: string };
/** Where people sit, each with the page of its code. */
let places: { id: string; code: string; page: string }[];

beforeAll(async () => {
  server = await startTestServer();
  shop = await server.business();
  till = await openTill(shop);
  tablet = shop.device('kds');
  shop.db.update(devices, tablet.deviceId, { print_capable: true });
  const dish = { name_localized: { 'id-ID': 'Teh' }, kind: 'menu_item', unit_price_minor: 28_000 };
  const { item } = (await shop.owner.post('/v1/items', dish)).body;
  tea = { id: item.id, size: item.variants[0].id };
  const { id: outlet_id } = shop.outlet;
  places = [];
  for (const code of ['A', 'B', 'C']) {
    const { id } = (await shop.owner.post('/v1/tables', { outlet_id, code })).body;
    const asked = { client_event_id: randomUUID(), outlet_id, mode: 'self_order', table_id: id };
    const { token } = (await shop.owner.post('/v1/qr-codes', asked)).body.qr_code;
    places.push({ id, code, page: `/m/qr/${token}` });
  }
});
afterAll(() => server.close());

const event = () => ({ client_event_id: randomUUID() });
const openBills = () => shop.db.list(orders, { outlet_id: shop.outlet.id, status: OPEN });
const sent = () =>
  openBills().flatMap(({ id }) =>
    shop.db
      .list(orderItems, { order_id: id })
      .filter((line) => isStanding(line) && line.kitchen_state !== 'held' && !line.parent_order_item_id),
  );
const tableOf = ({ table_id }: Pick<OrderRow, 'table_id'>) =>
  (table_id && shop.db.get(floorTables, table_id).code) || '';

const numbersOf = ({ order_number, joined_numbers = [] }: OrderRow) =>
  [order_number, ...joined_numbers].join(', ');

/** What the cooks believe who go by paper: each dish has a note of its own. */
class Paper {
  private readonly dishes = new Map<string, { quantity: number; number: string; table: string }>();

  order(lines: readonly { note?: string | undefined; quantity: number }[], number: string, table: string) {
    for (const { note = '', quantity } of lines) {
      const known = this.dishes.get(note)?.quantity ?? 0;
      this.dishes.set(note, { quantity: known + quantity, number, table });
    }
  }
  cancel(lines: readonly { note?: string | undefined; quantity: number }[]) {
    for (const { note = '', quantity } of lines) {
      const known = this.dishes.get(note);
      if (known) known.quantity = Math.max(0, known.quantity - quantity);
    }
  }
  move({ order_number, from, to }: NonNullable<KitchenPrintJob['moved']>) {
    for (const dish of this.dishes.values())
      if (order_number.split(', ').includes(dish.number) && dish.table === from) dish.table = to;
  }
  read(job: KitchenPrintJob) {
    const lines = job.lines.map(({ note, quantity }) => ({ note, quantity: Number(quantity) }));
    if (job.moved) this.move(job.moved);
    else if (job.cancelled) this.cancel(lines);
    else this.order(lines, job.order_number, job.table_code ?? '');
  }
  of = (note: string) => this.dishes.get(note);
}

const by = fc.constantFrom<'till' | 'phone'>('till', 'phone');
const at = fc.nat({ max: 2 });
const which = fc.nat({ max: 20 });
const step = fc.oneof(
  {
    weight: 4,
    arbitrary: fc.record({
      does: fc.constant('order' as const),
      by,
      at,
      quantity: fc.integer({ min: 1, max: 3 }),
      isPackage: fc.boolean(),
      isLent: fc.boolean(),
    }),
  },
  {
    weight: 4,
    arbitrary: fc.record({
      does: fc.constant('guest' as const),
      at,
      quantity: fc.integer({ min: 1, max: 3 }),
    }),
  },
  fc.record({ does: fc.constant('web' as const) }),
  {
    weight: 3,
    arbitrary: fc.record({ does: fc.constant('cancel' as const), by, which, isWhole: fc.boolean() }),
  },
  fc.record({ does: fc.constant('void' as const), by, which }),
  { weight: 2, arbitrary: fc.record({ does: fc.constant('move' as const), by, which, at }) },
  fc.record({ does: fc.constant('join' as const), by, which, to: which }),
  fc.record({ does: fc.constant('pay' as const), which }),
  {
    weight: 2,
    arbitrary: fc.record({ does: fc.constant('payApart' as const), which, isWhole: fc.boolean() }),
  },
  fc.record({ does: fc.constant('refund' as const), which }),
  fc.record({ does: fc.constant('callUnpaid' as const), which }),
  { weight: 3, arbitrary: fc.record({ does: fc.constant('print' as const) }) },
);
type Step = typeof step extends fc.Arbitrary<infer S> ? S : never;

async function evening(steps: readonly Step[], { kitchenPrints }: { kitchenPrints: boolean }) {
  const { db, outlet, owner } = shop;
  const paper = new Paper();
  let dishes = 0;
  const note = () => `dish ${++dishes}`;
  const ok = <A extends { status: number; body: unknown }>(answer: A): A => {
    expect([answer.status < 300, answer.body]).toEqual([true, answer.body]);
    return answer;
  };
  const mode = kitchenPrints ? ('kitchen_device' as const) : ('cashier' as const);
  const saidBy = (who: 'till' | 'phone') => (who === 'phone' ? { kitchen_needs_printer: true } : {});
  const roundBy = (who: 'till' | 'phone') => ({
    ...event(),
    kitchen_print_client_mode: mode,
    ...(who === 'phone' ? saidBy(who) : { kitchen_till_prints: true }),
  });
  const toldByTill = (who: 'till' | 'phone') => who === 'till' && !kitchenPrints;
  const asSlip = (lines: readonly OrderItemRow[]) => {
    const packages = new Set(lines.map(({ parent_order_item_id }) => parent_order_item_id));
    return lines.filter(({ id }) => !packages.has(id));
  };

  const print = async () => {
    if (kitchenPrints) {
      const { jobs } = ok(await tablet.post('/v1/kitchen/print/claim', { limit: 50 })).body;
      for (const job of jobs) paper.read(job);
      if (jobs.length > 0) {
        const job_ids = jobs.map(({ id }: KitchenPrintJob) => id);
        ok(await tablet.post('/v1/kitchen/print/confirm', { job_ids }));
      }
      return;
    }
    const device_id = till.deviceId;
    const query = `outlet_id=${outlet.id}&device_id=${device_id}&prints=1`;
    const { jobs } = ok(await till.get(`/v1/kitchen/print/overdue?${query}`)).body;
    for (const { id: job_id } of jobs) {
      const { job } = ok(await till.post('/v1/kitchen/print/fallback-claim', { job_id, device_id })).body;
      if (!job) continue;
      paper.read(job);
      ok(await till.post('/v1/kitchen/print/confirm', { job_ids: [job_id], device_id }));
    }
  };

  const run = async (now: Step) => {
    // No phone asks as often as a test.
    for (const { id } of server.store.server.list(attempts)) server.store.server.remove(attempts, id);
    const pick = <T>(list: readonly T[]): T | undefined =>
      'which' in now && list.length > 0 ? list[now.which % list.length] : undefined;
    switch (now.does) {
      case 'order': {
        const place = places[now.at]!;
        const bill = openBills().find(({ table_id }) => table_id === place.id);
        const own = aLine({ quantity: now.quantity, note: note(), local_id: 'package' });
        const part = { parent_local_id: 'package', unit_price_minor: 0, quantity: now.quantity };
        const lines = now.isPackage
          ? [{ ...own, note: '' }, aLine({ ...part, note: note() }), aLine({ ...part, note: note() })]
          : [own];
        // On a till that was lent to them, guests pay first where others do.
        const isHeld = now.isLent && db.get(outlets, outlet.id).pay_mode === 'pay_first';
        const keyed = isHeld ? lines.map((line) => ({ ...line, hold_for_later: true })) : lines;
        const round = { ...roundBy(now.by), by_guests: now.isLent, lines: keyed };
        const { body } = ok(
          bill
            ? await till.post(`/v1/orders/${bill.id}/lines`, round)
            : await till.post('/v1/orders', anOrder(outlet.id, { ...round, table_id: place.id })),
        );
        if (!isHeld && now.by === 'till' && body.kitchen_print_owner === 'cashier') {
          const cooked = now.isPackage ? lines.slice(1) : lines;
          paper.order(cooked, bill?.order_number ?? body.order_number, place.code);
        }
        return;
      }
      case 'guest': {
        const line = { item_id: tea.id, size_id: tea.size, option_ids: [], quantity: now.quantity };
        const { page } = places[now.at]!;
        ok(await server.nobody.post(page, { ...event(), lines: [{ ...line, note: note() }] }));
        return;
      }
      case 'web': {
        const line = { item_id: tea.id, size_id: tea.size, option_ids: [], quantity: 1, note: note() };
        const order = { ...event(), lines: [line], name: 'Sari', phone: `0812${30_000_000 + dishes}` };
        expect(ok(await server.nobody.post(`/pesan/${outlet.id}`, order)).body).toMatchObject({
          state: 'open',
        });
        const { id } = db.first(siteRequests, { client_event_id: order.client_event_id })!;
        const press = { accept_tap: randomUUID(), kitchen_print_client_mode: mode };
        ok(await till.post(`/v1/site-requests/${id}/accept-order`, press));
        return;
      }
      case 'cancel': {
        const line = pick(sent());
        if (!line) return;
        const isWhole = now.isWhole || line.quantity === 1;
        const parts = db.list(orderItems, { parent_order_item_id: line.id }).filter(isStanding);
        const change = { ...event(), ...saidBy(now.by), reason: 'Salah' };
        ok(
          isWhole
            ? await owner.patch(`/v1/order-items/${line.id}/kitchen-state`, { ...change, state: 'cancelled' })
            : await owner.post(`/v1/order-items/${line.id}/split-cancel`, { ...change, cancel_qty: 1 }),
        );
        const gone = asSlip([line, ...parts]);
        if (toldByTill(now.by))
          paper.cancel(gone.map((each) => ({ note: each.note, quantity: isWhole ? each.quantity : 1 })));
        return;
      }
      case 'void': {
        const bill = pick(openBills().filter(({ status }) => status === 'open'));
        if (!bill) return;
        const lines = db.list(orderItems, { order_id: bill.id });
        const gone = asSlip(lines.filter((line) => isStanding(line) && line.kitchen_state !== 'held'));
        ok(
          await owner.post(`/v1/orders/${bill.id}/void`, { ...event(), ...saidBy(now.by), reason: 'Pergi' }),
        );
        if (toldByTill(now.by)) paper.cancel(gone);
        return;
      }
      case 'move': {
        const bill = pick(openBills().filter(({ table_id }) => table_id));
        const to = places[now.at]!;
        if (!bill || openBills().some(({ table_id }) => table_id === to.id)) return;
        const from = tableOf(bill);
        ok(
          await owner.patch(`/v1/orders/${bill.id}/table`, {
            ...event(),
            ...saidBy(now.by),
            table_id: to.id,
          }),
        );
        if (toldByTill(now.by)) paper.move({ order_number: numbersOf(bill), from, to: to.code });
        return;
      }
      case 'join': {
        const bills = openBills().filter(({ table_id }) => table_id);
        const source = pick(bills);
        const target = bills[now.to % Math.max(1, bills.length)];
        if (!source || !target || source.id === target.id) return;
        const [from, to] = [tableOf(source), tableOf(target)];
        const joined = { ...event(), ...saidBy(now.by), source_order_id: source.id };
        ok(await owner.post(`/v1/orders/${target.id}/absorb`, joined));
        if (toldByTill(now.by)) paper.move({ order_number: numbersOf(source), from, to });
        return;
      }
      case 'pay': {
        const bill = pick(openBills());
        if (!bill) return;
        const lines = db.list(orderItems, { order_id: bill.id }).filter(isStanding);
        const due = lines.filter(({ parent_order_item_id }) => !parent_order_item_id);
        if (due.length === 0) return;
        const paid = due.map(({ quantity }) => aLine({ quantity }));
        ok(await till.post(`/v1/orders/${bill.id}/close-and-pay`, aClose(paid)));
        return;
      }
      case 'payApart': {
        const bill = pick(openBills());
        const lines = bill ? db.list(orderItems, { order_id: bill.id }).filter(isStanding) : [];
        const due = lines.filter(({ parent_order_item_id }) => !parent_order_item_id);
        const line = pick(due);
        if (!bill || !line || due.length < 2) return;
        const units = now.isWhole ? line.quantity : 1;
        const split = { ...event(), parent_id: bill.id, lines: [{ order_item_id: line.id, units }] };
        const path = `/v1/orders/${randomUUID()}/close-and-pay`;
        ok(await till.post(path, aClose([aLine({ quantity: units })], { split })));
        return;
      }
      case 'refund': {
        const paid = db.list(orders, { outlet_id: outlet.id, status: 'closed' });
        const lines = paid.flatMap(({ id }) => db.list(orderItems, { order_id: id }));
        const line = pick(
          lines.filter((each) => !each.parent_order_item_id && isStanding(each) && leftToMake(each) > 0),
        );
        if (!line) return;
        const back = [{ order_item_id: line.id, quantity: '1' }];
        const refund = { ...event(), reason: 'Tidak jadi', reason_code: 'changed_mind', lines: back };
        ok(await owner.post(`/v1/orders/${line.order_id}/refund`, refund));
        return;
      }
      case 'callUnpaid': {
        const held = openBills()
          .flatMap(({ id }) => db.list(orderItems, { order_id: id }))
          .filter(({ kitchen_state }) => kitchen_state === 'held');
        const line = pick(held);
        if (!line) return;
        ok(await till.patch(`/v1/order-items/${line.id}/kitchen-state`, { ...event(), state: 'pending' }));
        return;
      }
      case 'print':
        return print();
    }
  };

  await print();
  for (const now of steps) await run(now);
  await print();

  const all = db.list(orders, { outlet_id: outlet.id }).filter(({ status }) => status !== 'merged');
  const lines = all.flatMap(({ id }) => db.list(orderItems, { order_id: id }));
  const made = asSlip(lines);
  const toMake = (name: string) =>
    made
      .filter((line) => line.note === name && isStanding(line) && line.kitchen_state !== 'held')
      .filter((line) => db.get(orders, line.order_id).status !== 'voided');
  return { paper, toMake, names: Array.from({ length: dishes }, (_, at) => `dish ${at + 1}`) };
}

const setUp = async (outlet: object) => {
  const { db, outlet: here } = shop;
  for (const { id } of db.list(orders, { outlet_id: here.id })) {
    for (const line of db.list(orderItems, { order_id: id })) db.remove(orderItems, line.id);
    db.update(orders, id, { status: 'voided' });
  }
  db.update(outlets, here.id, outlet);
};

const sumOf = (lines: readonly OrderItemRow[]) => lines.reduce((sum, line) => sum + leftToMake(line), 0);

/** Nobody has read of the first move yet when a till prints the second one. */
const movedTwice: [Step[], 'order_first'][] = [
  [
    [
      { does: 'guest', at: 1, quantity: 1 },
      { does: 'print' },
      { does: 'guest', at: 2, quantity: 1 },
      { does: 'move', by: 'phone', which: 0, at: 0 },
      { does: 'join', by: 'till', which: 0, to: 1 },
    ],
    'order_first',
  ],
  [
    [
      { does: 'order', by: 'till', at: 0, quantity: 1, isPackage: false, isLent: false },
      { does: 'order', by: 'till', at: 1, quantity: 1, isPackage: false, isLent: false },
      { does: 'join', by: 'phone', which: 0, to: 1 },
      { does: 'move', by: 'till', which: 0, at: 0 },
    ],
    'order_first',
  ],
];

test('cooks who go by paper know each dish that is wanted, how many, and where it goes', async () => {
  await fc.assert(
    fc.asyncProperty(
      fc.array(step, { minLength: 4, maxLength: 25 }),
      fc.constantFrom('pay_first', 'order_first'),
      async (steps, pay_mode) => {
        await setUp({ pay_mode, uses_kds: false, kitchen_print_mode: 'cashier' });
        const { paper, toMake, names } = await evening(steps, { kitchenPrints: false });
        for (const name of names) {
          const lines = toMake(name).filter((line) => leftToMake(line) > 0);
          const known = paper.of(name);
          const table = lines[0] && tableOf(billOfParty(shop.db, shop.db.get(orders, lines[0].order_id)));
          expect([name, known?.quantity ?? 0, lines[0] && known?.table]).toEqual([name, sumOf(lines), table]);
        }
      },
    ),
    { numRuns: 25, examples: movedTwice },
  );
});

test('where the kitchen has a display that prints, both have each dish once', async () => {
  await fc.assert(
    fc.asyncProperty(
      fc.array(step, { minLength: 4, maxLength: 25 }),
      fc.constantFrom('pay_first', 'order_first'),
      async (steps, pay_mode) => {
        await setUp({ pay_mode, uses_kds: true, kitchen_print_mode: 'kitchen_device' });
        const { paper, toMake, names } = await evening(steps, { kitchenPrints: true });
        const query = `outlet_id=${shop.outlet.id}&states=pending,preparing,ready`;
        const { tickets } = (await tablet.get(`/v1/kitchen/tickets?${query}`)).body;
        for (const name of names) {
          const lines = toMake(name);
          const shown = tickets.filter(({ note }: KitchenTicketRow) => note === name);
          const quantity = shown.reduce(
            (sum: number, row: KitchenTicketRow) => sum + Number(row.quantity),
            0,
          );
          expect([name, quantity]).toEqual([name, sumOf(lines)]);
          // Of what was cancelled after it was printed, the display tells.
          const ordered = linesOfNote(name).reduce((sum, line) => sum + line.quantity, 0);
          const printed = paper.of(name)?.quantity ?? 0;
          expect([name, printed >= sumOf(lines), printed <= ordered]).toEqual([name, true, true]);
        }
      },
    ),
    { numRuns: 25 },
  );
});

const linesOfNote = (note: string) => shop.db.list(orderItems, { note });
