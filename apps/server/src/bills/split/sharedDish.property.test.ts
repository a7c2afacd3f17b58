/*
 * Plays random evenings of ordering, cutting, paying, cooking, cancelling and joining against a
 * test server, and keeps a small model of the dishes beside it. `evening` carries out the steps
 * over the API and answers that model; the property then holds it against the kitchen display, the
 * egg stock and the cost accounts. All runs share one shop, set up once in `beforeAll`, so each
 * run first clears the orders and counts the eggs anew. A second test walks through one fixed case
 * of a shared dish that is paid late.
 */
import { randomUUID } from 'node:crypto';
import { MICROS_PER_RUPIAH } from '@meradin/domain/money/amounts';
import { addDays, businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import type { KitchenTicketRow } from '@meradin/wire/kitchen/kitchenTickets';
import fc from 'fast-check';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { addItem, itemVariants } from '../../catalog/itemRows.ts';
import { outlets } from '../../outlet/outlets.ts';
import { bookCount, bookMove, levelOf } from '../../stock/ledger.ts';
import { aClose, aLine, anOrder, openTill } from '../../testing/bills.ts';
import { startTestServer, type TestBusiness } from '../../testing/startTestServer.ts';
import { grossOf, isStanding, quantityText } from '../lines.ts';
import { OPEN } from '../openOrder.ts';
import { type OrderItemRow, orderItems, orders, refunds } from '../rows.ts';

const server = await startTestServer();
afterAll(() => server.close());

/**
 * Far more than one run can use: 20 steps of at most 2 dishes take 40 eggs.
 */
const EGGS = 1_000;
/**
 * Divides evenly by 2 and by 3, the two ways a dish is cut here, so a part is due as 15,000 or
 * 10,000 without a rest.
 */
const PRICE = 30_000;
/** Of an egg. */
const COST = 2_500;

let shop: TestBusiness;
let till: Awaited<ReturnType<typeof openTill>>;
let display: ReturnType<TestBusiness['device']>;
/** Takes one egg. */
let omelette: { item_id: string; item_variant_id: string };
let eggs: { outlet_id: string; item_variant_id: string };

beforeAll(async () => {
  shop = await server.business();
  shop.db.update(outlets, shop.outlet.id, { uses_kds: true, pay_mode: 'pay_first' });
  till = await openTill(shop, 'owner');
  display = shop.device('kds');
  const add = (kind: string, name: string, is_inventory_tracked: boolean) => {
    const about = { kind, name_localized: { 'id-ID': name }, unit_price_minor: 0, is_sellable: true };
    const { id: item_id } = addItem(shop.db, { ...about, is_inventory_tracked });
    return { item_id, item_variant_id: shop.db.insert(itemVariants, { item_id, unit_price_minor: 0 }).id };
  };
  omelette = add('menu_item', 'Telur Dadar', false);
  const { item_variant_id } = add('good', 'Telur', true);
  eggs = { outlet_id: shop.outlet.id, item_variant_id };
  // One egg for one omelette lets the test read the number of dishes made straight from the stock
  // level.
  const recipe = { component_item_variant_id: item_variant_id, quantity: '1' };
  await shop.owner.post(`/v1/items/${omelette.item_id}/recipe`, recipe);
  const came = { quantity: EGGS, unit_cost_micros: COST * MICROS_PER_RUPIAH };
  bookMove(shop.db, { ...eggs, ...came, kind: 'received', at: new Date().toISOString() });
});

const today = businessToday(Date.now(), outletClock({}));

/** What the dishes have cost, as the books and the margins have it. */
async function costs() {
  const days = `from=${today}&to=${addDays(today, 1)}`;
  const read = async (path: string) => (await shop.owner.get(`/v1/${path}?${days}`)).body;
  const { cogs } = await read('accounting/pl');
  // An account without bookings may be absent from the answer and counts as zero.
  const on = (account: string): number =>
    cogs.find(({ code }: { code: string }) => code === account)?.amount ?? 0;
  return {
    sold: on('51001'),
    lost: on('52001'),
    margins: (await read('reports/item-margin')).total_cogs_minor,
  };
}

/**
 * Not an id but a position, which `pick` wraps around whatever list there is when the step is
 * played. So a step can be drawn, and dropped in shrinking, without knowing what came before it.
 */
const which = fc.nat({ max: 20 });
/**
 * The name stays a literal type, by which the `switch` in `evening` tells the steps apart.
 */
const does = <Name extends string>(name: Name) => fc.record({ does: fc.constant(name), which });
const step = fc.oneof(
  {
    weight: 3,
    arbitrary: fc.record({
      does: fc.constant('order' as const),
      quantity: fc.integer({ min: 1, max: 2 }),
      isPackage: fc.boolean(),
      /** Guests order by themselves, and pay before it is cooked. */
      byGuests: fc.boolean(),
    }),
  },
  {
    weight: 4,
    arbitrary: fc.record({ does: fc.constant('cut' as const), which, parts: fc.constantFrom(2, 3) }),
  },
  { weight: 3, arbitrary: does('payApart') },
  { weight: 3, arbitrary: does('cook') },
  { weight: 3, arbitrary: does('cancel') },
  {
    weight: 3,
    arbitrary: fc.record({ does: fc.constant('refund' as const), which, isSpoilt: fc.boolean() }),
  },
  { weight: 2, arbitrary: does('void') },
  does('pay'),
  does('join'),
  does('giveUpJoined'),
  { weight: 3, arbitrary: does('payLate') },
);
type Step = typeof step extends fc.Arbitrary<infer S> ? S : never;

/**
 * For written-out examples: position 0 takes the first candidate.
 */
const now = (does: 'cook' | 'cancel' | 'void' | 'payLate' | 'pay') => ({ does, which: 0 });
const halved = { does: 'cut', which: 0, parts: 2 } as const;
const refunded = { does: 'refund', which: 0, isSpoilt: false } as const;
const ordered = (quantity: number) =>
  ({ does: 'order', quantity, isPackage: false, byGuests: false }) as const;

/** One omelette, and the lines of those who want it or a part of it. */
interface Dish {
  /**
   * Shared by all dishes of one order step, so two omelettes ordered at once count as 2 under one
   * name.
   */
  name: string;
  /**
   * Ids of lines, for a package that of the package and not of its part. Empty once nobody wants
   * the dish.
   */
  wantedBy: Set<string>;
  /**
   * Ordered by guests who have not paid yet: the kitchen does not show it and no egg has been
   * taken.
   */
  isHeld: boolean;
  isBegun: boolean;
  isReady: boolean;
  isSpoilt: boolean;
}

/**
 * Each step changes the server first and then the model in the same way. A step that finds nothing
 * to act on is passed over, so every drawn list can be played.
 */
async function evening(steps: readonly Step[]): Promise<Dish[]> {
  const { db, owner } = shop;
  const dishes: Dish[] = [];
  const event = () => ({ client_event_id: randomUUID() });
  const wrong = () => ({ ...event(), reason: 'Salah' });
  const ok = <A extends { status: number; body: unknown }>(answer: A): A => {
    // The body is compared with itself just to have it printed when the status is wrong.
    expect([answer.status < 300, answer.body]).toEqual([true, answer.body]);
    return answer;
  };
  const billsThat = (...status: (typeof OPEN)[number][] | ['closed'] | ['merged']) =>
    db.list(orders, { outlet_id: shop.outlet.id, status });
  // Parts of a package are left out, since the model follows a package by its head line.
  const linesOf = ({ id }: { id: string }) =>
    db.list(orderItems, { order_id: id }).filter((line) => isStanding(line) && !line.parent_order_item_id);
  const sharedBy = ({ id }: { id: string }) => dishes.filter(({ wantedBy }) => wantedBy.has(id));
  // A line of 2 stands in two dishes. Giving up one unit takes its id out of the first of them,
  // and without `units` out of all.
  const giveUp = ({ id }: { id: string }, units = Number.POSITIVE_INFINITY) => {
    for (const dish of sharedBy({ id }).slice(0, units)) dish.wantedBy.delete(id);
  };
  const costOf = (lines: readonly OrderItemRow[]) => lines.reduce((sum, line) => sum + grossOf(line), 0);
  const paying = (amount: number, more = {}) => aClose([aLine({ unit_price_minor: amount })], more);
  // By the id of the bill that was joined to another, the rounds it brought along. Its lines can
  // be told by these after they have moved.
  const joined = new Map<string, string[]>();
  /** What was wanted by the lines of bills that were given up. */
  const givenUp = new Map<string, Dish[]>();
  /** What stands for a line now, however often its bill was given up and paid for all the same. */
  const latest = (line: OrderItemRow): OrderItemRow => {
    const copy = db.list(orderItems).find(({ copy_of }) => copy_of === line.id);
    return copy ? latest(copy) : line;
  };
  /** A guest pays for one of a line or for a part of one. Their till may know the line by an older id. */
  const payApart = async (named: OrderItemRow, parts = 0, post = till.post) => {
    const line = latest(named);
    // Taken before the payment, so that whatever line is not in it afterwards was made by the
    // payment.
    const known = new Set(db.list(orderItems).map(({ id }) => id));
    // With `parts`, one part of a newly cut unit. Without, a line that is cut already goes as the
    // part it is, and any other gives one whole unit.
    const taken = {
      order_item_id: named.id,
      ...(parts ? { units: 0, cut_parts: parts, parts: 1 } : { units: line.cut_parts ? 0 : 1 }),
    };
    const split = { ...event(), parent_id: named.order_id, lines: [taken] };
    const guest = randomUUID();
    // A part that was cut before costs its own gross. Otherwise a third of a dish is 10,000 and a
    // whole one 30,000.
    const due = line.cut_parts ? grossOf(line) : PRICE / (parts || 1);
    ok(await post(`/v1/orders/${guest}/close-and-pay`, paying(due, { split })));
    expect(linesOf({ id: guest })).toHaveLength(1);
    const made = db
      .list(orderItems)
      .filter(({ id, parent_order_item_id }) => !parent_order_item_id && !known.has(id));
    // Paying late for a bill that was given up brings its lines back as copies. Each copy wants
    // the dishes that its original wanted, which `giveUp` had struck off.
    for (const { id, copy_of } of made) {
      for (const dish of (copy_of && givenUp.get(copy_of)) || []) {
        // Whoever has paid and gone has had it.
        if (dish.wantedBy.size === 0) Object.assign(dish, { isBegun: true, isReady: true });
        dish.isHeld = false;
        dish.wantedBy.add(id);
      }
    }
    // Looked up again, because the payment itself may just have put a copy in place of the line.
    const { id } = latest(line);
    const [dish] = sharedBy({ id });
    dish!.isHeld = false;
    const added = made.filter(({ copy_of }) => !copy_of);
    // The line itself has gone to the guest's bill.
    if (added.length === 0) return;
    // A line of 2 with one unit cut in halves keeps the other unit. The cut dish therefore loses
    // the old id and gets those of the new lines, while a line of 1 stays on as one of the parts.
    if (line.quantity > 1) dish!.wantedBy.delete(id);
    // A unit taken whole is wanted by its new line alone.
    if (!parts) dish!.wantedBy.clear();
    for (const { id } of added) dish!.wantedBy.add(id);
  };

  for (const now of steps) {
    // Position 7 in a list of 3 takes index 1. An empty list yields undefined, which the steps
    // take as nothing to do.
    const pick = <T>(list: readonly T[]): T | undefined =>
      'which' in now ? list[now.which % Math.max(1, list.length)] : undefined;
    const onBills = billsThat(...OPEN).flatMap(linesOf);
    switch (now.does) {
      case 'order': {
        // Goes along as the note of the line, by which the tickets are matched with the model at
        // the end.
        const name = `dish ${dishes.length + 1}`;
        const { quantity, byGuests } = now;
        const own = { ...omelette, is_open_item: false, note: name, quantity };
        const held = byGuests && { hold_for_later: true };
        const lines = now.isPackage
          ? [
              aLine({ quantity, unit_price_minor: PRICE, local_id: 'package', ...held }),
              aLine({ ...own, unit_price_minor: 0, parent_local_id: 'package', ...held }),
            ]
          : [aLine({ ...own, unit_price_minor: PRICE, ...held })];
        const order = anOrder(shop.outlet.id, {
          lines,
          by_guests: byGuests,
          kitchen_print_client_mode: 'cashier',
        });
        // The first id is the omelette itself or the package, which is listed before its part.
        const [id] = ok(await till.post('/v1/orders', order)).body.line_ids;
        for (let unit = 0; unit < quantity; unit++)
          dishes.push({
            name,
            wantedBy: new Set([id]),
            isHeld: byGuests,
            isBegun: false,
            isReady: false,
            isSpoilt: false,
          });
        break;
      }
      case 'cut':
      case 'payApart': {
        const parts = now.does === 'cut' ? now.parts : 0;
        // A line is cut once at most, while paying apart may take any line, cut or not.
        const line = pick(onBills.filter(({ cut_parts }) => !parts || !cut_parts));
        if (!line) break;
        // Whoever takes all that is left pays the bill.
        if (!parts && linesOf({ id: line.order_id }).length < 2) break;
        await payApart(line, parts);
        break;
      }
      case 'cook': {
        const query = `outlet_id=${shop.outlet.id}&states=pending,preparing`;
        const ticket: KitchenTicketRow | undefined = pick(
          (await display.get(`/v1/kitchen/tickets?${query}`)).body.tickets,
        );
        if (!ticket) break;
        // It takes two such steps to finish a dish: one begins it, the next makes it ready.
        const state = ticket.state === 'pending' ? 'preparing' : 'ready';
        ok(
          await display.patch(`/v1/order-items/${ticket.item_id}/kitchen-state`, {
            state,
            from: ticket.state,
          }),
        );
        // A ticket may be for the part of a package, but the model knows the parent. All dishes of
        // the line move on together, as the ticket covers its whole quantity.
        for (const dish of sharedBy({ id: ticket.parent_order_item_id ?? ticket.item_id })) {
          dish.isBegun = true;
          dish.isReady = state === 'ready';
        }
        break;
      }
      case 'cancel': {
        const line = pick(onBills);
        if (!line) break;
        const path = `/v1/order-items/${line.id}`;
        if (line.quantity > 1) ok(await owner.post(`${path}/split-cancel`, { ...wrong(), cancel_qty: 1 }));
        else ok(await owner.patch(`${path}/kitchen-state`, { ...wrong(), state: 'cancelled' }));
        giveUp(line, 1);
        break;
      }
      case 'refund': {
        // Lines that have given back everything stand in no dish any more and are not refunded
        // again.
        const line = pick(
          billsThat('closed')
            .flatMap(linesOf)
            .filter((each) => sharedBy(each).length > 0),
        );
        if (!line) break;
        // One unit of a larger line, or all of a line that is just a part of a dish.
        const quantity = quantityText(Math.min(1, line.quantity));
        const lines = [{ order_item_id: line.id, quantity }];
        const refund = { ...wrong(), reason_code: now.isSpoilt ? 'damaged' : 'changed_mind', lines };
        ok(await owner.post(`/v1/orders/${line.order_id}/refund`, refund));
        // Has to come before `giveUp`, which takes the line out of the very dish that is marked
        // here.
        if (now.isSpoilt) sharedBy(line)[0]!.isSpoilt = true;
        giveUp(line, 1);
        break;
      }
      case 'void': {
        const bill = pick(
          [...billsThat(...OPEN), ...billsThat('closed')].filter((each) => linesOf(each).length > 0),
        );
        if (!bill) break;
        ok(await owner.post(`/v1/orders/${bill.id}/void`, wrong()));
        for (const line of linesOf(bill)) {
          // Remembered before `giveUp` strikes the ids off, for `payLate` to find. Closed bills
          // are left out, as they have been paid already.
          if (bill.status !== 'closed') givenUp.set(line.id, sharedBy(line));
          giveUp(line);
        }
        break;
      }
      case 'payLate': {
        const isDue = (line: OrderItemRow) =>
          givenUp.has(line.id) || onBills.some(({ id }) => id === line.id);
        const known = db.list(orderItems, { id: [...givenUp.keys()] });
        // The till names the line by its old id, but what counts is where its latest copy stands:
        // given up, or on an open bill. One that was paid since is not due again.
        const named = pick(known.filter((line) => isDue(latest(line))));
        if (named) await payApart(named, 0, till.outbox.post);
        break;
      }
      case 'pay': {
        const bill = pick(billsThat(...OPEN).filter((each) => linesOf(each).length > 0));
        if (!bill) break;
        // Payment releases what guests had ordered by themselves, so the kitchen has to show it
        // from here on.
        for (const dish of linesOf(bill).flatMap(sharedBy)) dish.isHeld = false;
        ok(await till.post(`/v1/orders/${bill.id}/close-and-pay`, paying(costOf(linesOf(bill)))));
        break;
      }
      case 'join': {
        const [target, ...others] = billsThat(...OPEN);
        const source = pick(others);
        if (!target || !source) break;
        // Noted before the bills are joined, as the source has no lines of its own afterwards.
        joined.set(
          source.id,
          linesOf(source).map(({ batch_id }) => batch_id),
        );
        ok(await owner.post(`/v1/orders/${target.id}/absorb`, { ...event(), source_order_id: source.id }));
        break;
      }
      case 'giveUpJoined': {
        const [id, rounds] = pick([...joined]) ?? [];
        if (!id || !rounds) break;
        const target = db.get(orders, id).merged_into!;
        const gone = linesOf({ id: target }).filter(({ batch_id }) => rounds.includes(batch_id));
        const seen = { rounds, paid_minor: 0 };
        // Not checked with `ok`, since the server may refuse this. The model changes only if it
        // went through.
        const { status } = await owner.outbox.post(`/v1/orders/${id}/void`, { ...wrong(), seen });
        if (status === 200) for (const line of gone) giveUp(line);
        break;
      }
    }
  }
  return dishes;
}

test('the kitchen makes a dish exactly as long as somebody wants a part of it, and only what was made has left the shelf', async () => {
  await fc.assert(
    fc.asyncProperty(fc.array(step, { minLength: 3, maxLength: 20 }), async (steps) => {
      const { db, outlet } = shop;
      // Orders and lines are removed straight from the store, which leaves the cost accounts as
      // they were. That is why those are compared with `before`.
      for (const { id } of db.list(orders)) db.remove(orders, id);
      for (const { id } of db.list(orderItems)) db.remove(orderItems, id);
      bookCount(db, { ...eggs, counted: EGGS, at: new Date().toISOString() });
      const before = await costs();
      const dishes = await evening(steps);

      const query = `outlet_id=${outlet.id}&states=pending,preparing`;
      const { tickets } = (await display.get(`/v1/kitchen/tickets?${query}`)).body;
      const shown: Record<string, number> = {};
      for (const { note, quantity } of tickets as KitchenTicketRow[])
        shown[note!] = (shown[note!] ?? 0) + Number(quantity);
      // Two dishes of one name, one of them ready, leave 1 here. Names with nothing to make get no
      // entry, just as they have no ticket.
      const wanted: Record<string, number> = {};
      for (const { name, wantedBy, isReady, isHeld } of dishes)
        if (wantedBy.size > 0 && !isReady && !isHeld) wanted[name] = (wanted[name] ?? 0) + 1;
      expect(shown).toEqual(wanted);

      // An egg is gone for a dish that somebody wants, and also for one that was begun or came
      // back spoilt. A dish given up before it was begun has its egg back on the shelf.
      const used = dishes.filter(
        ({ wantedBy, isHeld, isBegun, isSpoilt }) => !isHeld && (wantedBy.size > 0 || isBegun || isSpoilt),
      );
      expect(Number(levelOf(db, eggs)!.quantity)).toBe(EGGS - used.length);

      // Pays what is still open, so that its cost is booked as sold too. Each `pay` takes the
      // first open bill that has lines, and those left over do nothing. The dishes counted above
      // stay untouched, as this call has a model of its own.
      await evening(Array(steps.length).fill(now('pay')));
      const { sold, lost, margins } = await costs();
      // What came back spoilt from a sale that never was belongs to no sale.
      const voided = db.list(orders, { status: 'voided' }).map(({ id }) => id);
      if (!db.first(refunds, { order_id: voided, reason_code: 'damaged' }))
        expect(Math.abs(margins - (sold - before.sold))).toBeLessThan(3);
      // Begun and then wanted by nobody. A spoilt dish is not expected among the losses, since its
      // cost stays with the sale.
      const thrown = used.filter(({ wantedBy, isSpoilt }) => wantedBy.size === 0 && !isSpoilt);
      // Two thrown dishes must add 5,000 to the losses. The small leeway is for rounding: a third
      // of 2,500 is no whole amount.
      expect(Math.abs(lost - before.lost - thrown.length * COST)).toBeLessThan(3);
    }),
    {
      numRuns: 40,
      examples: [
        [[ordered(1), halved, refunded, now('void'), now('payLate')]],
        [[ordered(1), now('cook'), now('void'), now('payLate')]],
        [[ordered(2), now('void'), now('payLate'), now('void'), now('payLate')]],
        [[ordered(2), halved, now('cook'), now('cancel'), refunded, now('void'), now('payLate')]],
      ],
    },
  );
});

test('a bill that was given up, and paid at a till without a connection, leaves the dish that its guests share as it was', async () => {
  const { db, owner, outlet } = shop;
  bookCount(db, { ...eggs, counted: EGGS, at: new Date().toISOString() });
  const event = () => ({ client_event_id: randomUUID() });
  const line = aLine({ ...omelette, is_open_item: false, note: 'shared', unit_price_minor: PRICE });
  const sent = anOrder(outlet.id, { lines: [line], kitchen_print_client_mode: 'cashier' });
  const { order_id, line_ids } = (await till.post('/v1/orders', sent)).body;
  const half = { order_item_id: line_ids[0], units: 0, cut_parts: 2, parts: 1 };
  const split = { ...event(), parent_id: order_id, lines: [half] };
  const guest = randomUUID();
  const payHalf = (more = {}) => aClose([aLine({ unit_price_minor: PRICE / 2 })], more);
  await till.post(`/v1/orders/${guest}/close-and-pay`, payHalf({ split }));
  await owner.post(`/v1/orders/${order_id}/void`, { ...event(), reason: 'Salah' });
  // Pays for the half that was left on the bill, after the bill was voided.
  const late = await till.outbox.post(`/v1/orders/${order_id}/close-and-pay`, payHalf());
  expect(late.body).toMatchObject({ status: 'closed', grand_total: PRICE / 2 });

  const shown = async () => {
    const query = `outlet_id=${outlet.id}&states=pending,preparing`;
    const { tickets } = (await display.get(`/v1/kitchen/tickets?${query}`)).body;
    return tickets.flatMap(({ note, quantity }: KitchenTicketRow) => (note === 'shared' ? quantity : []));
  };
  // Two guests with half a dish each, one of them on a bill paid late, still make one ticket for
  // one whole dish and take one egg.
  expect(await shown()).toEqual(['1']);
  expect(Number(levelOf(db, eggs)!.quantity)).toBe(EGGS - 1);

  // It is cooked for the other one still, and goes back once nobody wants it.
  for (const id of [guest, late.body.order_id]) {
    expect(await shown()).toEqual(['1']);
    await owner.post(`/v1/orders/${id}/void`, { ...event(), reason: 'Salah' });
  }
  // Nothing was begun, so with the last guest gone the ticket disappears and the egg comes back.
  expect(await shown()).toEqual([]);
  expect(Number(levelOf(db, eggs)!.quantity)).toBe(EGGS);
});
