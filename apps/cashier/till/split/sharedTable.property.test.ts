/*
 * Plays the same evening at two tables and checks that guests who pay apart at one of them pay,
 * all in all, what the other table owes on a single bill. Each round opens a hall with its own
 * rules, orders, grants discounts and lets time pass, then goes through random steps. Payments
 * touch only the first table, and the other steps are done at both. After each step the two are
 * compared within a small slack, and the till's sum for the shared bill must equal the server's
 * exactly.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import fc from 'fast-check';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { orderItems, orders } from '../../../server/src/bills/rows';
import { figuresOfBill } from '../../../server/src/bills/workedOut';
import { rentalCategories, rentalOutlets } from '../../../server/src/rental/configRows';
import { rentOut } from '../../../server/src/rental/hall.fixture';
import { floorTables } from '../../../server/src/tables/tables';
import { aLine, anOrder, openTill } from '../../../server/src/testing/bills';
import { fetchActiveTabs, findActiveTab } from '../../api/bills/tabsCache';
import { drain } from '../../api/outbox/drain';
import { getLists } from '../../api/outbox/queue/lists';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { reloadRentalConfig } from '../../api/rental/rentalConfig';
import { fetchMeAccess } from '../../api/session/me';
import { resumeTab } from '../../bills/resumeTab';
import { getCart, swapCart } from '../../cart/cartStore';
import { getTotals } from '../../cart/useTotals';
import { cutConnection, openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { submitSale } from '../../submit/submitSale';
import { startTillServer } from '../../testing/startTillServer';
import { guestCart, planSplitPayment, priceGuest } from './guestCart';
import { splitSourcesOf } from './splitLines';
import { EMPTY_PICK, pickReducer, splitLinesOf } from './splitPick';

const server = await startTillServer();
beforeEach(() => {
  // Only Date is faked. Real timers go on, so requests still finish, while the clock stands still
  // until pass moves it.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-07-15T05:00:00Z') });
});
afterEach(() => {
  vi.useRealTimers();
});

const now = () => Math.floor(Date.now() / 1000);
const event = () => crypto.randomUUID();
/**
 * Jumps ahead from the faked time without waiting, so repeated calls add up.
 */
const pass = (minutes: number) => vi.setSystemTime(Date.now() + minutes * 60_000);

/** A hall with these rules, where each thing happens at two tables: guests of only one of them pay apart. */
async function openHall({ minimum, service }: { minimum: number; service: boolean }) {
  // The total isn't rounded, so a difference between the tables can't vanish in a rounding step.
  const { shop, person } = await openShop(server, { pb1_rate: '10', rounding_strategy: 'none' });
  const { db, outlet } = shop;
  await saveCachedOutlets([outlet]);
  await openTill(shop);
  await signInWith(person, '1234');
  await fetchMeAccess();
  const units = ['M1', 'M2'].map(
    (code) => db.insert(floorTables, { outlet_id: outlet.id, code, cleaning_status: 'clean' }).id,
  );
  const { category } = rentOut(db, outlet.id, units);
  // The fields of the minimum are left out altogether when it is 0, so the category then keeps
  // what it had.
  db.update(rentalCategories, category.id, {
    service_on_time: service,
    ...(minimum > 0 && { min_spend_amount: minimum, min_spend_basis: 'session', min_spend_nett: false }),
  });
  db.update(rentalOutlets, outlet.id, { settings: { pajak_hiburan_collect: true, service_charge_bp: 500 } });
  // The rules above were written straight into the database, so the till must load them before it
  // prices the time.
  await reloadRentalConfig();
  const post = async (path: string, body: object) => {
    // Each post gets a new event id, so the same act at the second table isn't a repeat of the
    // first.
    const answer = await shop.owner.post(path, { client_event_id: event(), ...body });
    // An answer without a body must be a 204. The path is compared too, so that a failure names
    // the request.
    expect([path, answer.status, answer.body?.error]).toEqual([path, answer.body ? 200 : 204, undefined]);
    return answer.body;
  };
  const games = [];
  for (const table_id of units) {
    const session = event();
    const { order_id } = await post('/v1/rental/sessions', {
      session_id: session,
      table_id,
      mode: 'open',
      started_at_device: now(),
      device_sent_at: now(),
      terms: {},
      bill: { new: { client_event_id: event() } },
    });
    // The order counts: the test takes the first game as the shared table and the second as the
    // one to measure against.
    games.push({ session, order: order_id as string });
  }
  return { shop, outlet, games, post };
}

const dish = fc.record({
  unit_price_minor: fc.integer({ min: 1_000, max: 60_000 }),
  quantity: fc.integer({ min: 1, max: 3 }),
  open_apply_pb1: fc.boolean(),
});
/**
 * Half of the steps are payments: weight 3 against 1 for each of the other three.
 */
const step = fc.oneof(
  {
    weight: 3,
    arbitrary: fc.record({ guest: fc.nat(5), parts: fc.integer({ min: 1, max: 3 }), late: fc.boolean() }),
  },
  fc.record({ order: dish }),
  fc.record({ playOn: fc.constantFrom(15, 60) }),
  fc.record({ joined: dish, off: fc.constantFrom(0, 1_000) }),
);
/**
 * The kinds are told apart by a key that only one of them has: guest, order, playOn or joined.
 */
type Step =
  | { guest: number; parts: number; late: boolean }
  | { order: object }
  | { playOn: number }
  | { joined: object; off: number };

test('whoever pays apart, plays on or joins others: together they pay what one bill would cost', async () => {
  await fc.assert(
    fc.asyncProperty(
      fc.record({ minimum: fc.constantFrom(0, 100_000), service: fc.boolean() }),
      fc.record({
        off: fc.constantFrom(0, 5_000),
        timeOff: fc.constantFrom(0, 50),
        dishes: fc.array(dish, { maxLength: 2 }),
      }),
      fc.array(step, { minLength: 1, maxLength: 4 }),
      async (rules, { off, timeOff, dishes }, steps) => {
        const { shop, outlet, games, post } = await openHall(rules);
        const { db } = shop;
        const [shared, whole] = games.map(({ order }) => order) as [string, string];
        // One table after the other, but at the same faked time, so both are charged for equally
        // long play.
        const atBoth = async (act: (game: (typeof games)[number]) => Promise<unknown>) => {
          for (const game of games) await act(game);
        };
        const stop = ({ session }: (typeof games)[number]) =>
          post(`/v1/rental/sessions/${session}/stop`, { stopped_at_device: now(), device_sent_at: now() });
        const reduce = (id: string, amount: number) =>
          shop.owner.patch(`/v1/orders/${id}/reductions`, {
            client_event_id: event(),
            promotions: [],
            discount: { amount, reason: 'Teman' },
          });
        const order = (id: string, lines: object[]) =>
          post(`/v1/orders/${id}/lines`, { lines: lines.map(aLine) });

        await atBoth(async ({ order: id }) => {
          if (dishes.length > 0) await order(id, dishes);
          if (off > 0) await reduce(id, off);
        });
        if (timeOff > 0)
          await atBoth(({ session }) =>
            post(`/v1/rental/sessions/${session}/events`, {
              type: 'discount_hold',
              kind: 'percent',
              value: timeOff,
              device_time: now(),
              device_sent_at: now(),
            }),
          );
        pass(75);
        await atBoth(stop);

        const payApart = async ({ guest, parts, late }: { guest: number; parts: number; late: boolean }) => {
          await fetchActiveTabs(outlet.id);
          const tab = findActiveTab(shared)!;
          // Puts the bill into the shared cart, which splitSourcesOf and priceGuest read below. It
          // needs the tabs fetched just before.
          resumeTab(tab);
          const lines = splitSourcesOf(tab, getCart().order);
          const line = lines[guest % lines.length];
          // On a bill without lines the remainder is NaN and no line is found. With a single line
          // nobody pays apart, so there is something left for the others.
          if (!line || lines.length < 2) return;
          const cut = parts > 1 ? pickReducer(EMPTY_PICK, { type: 'cut', line, parts }) : EMPTY_PICK;
          const pick = pickReducer(cut, { type: 'step', line, delta: 1 });
          const wanted = splitLinesOf(pick, lines);
          const payment = priceGuest(getCart(), tab, wanted, 'id-ID');
          const { totalRounded: amount } = payment.totals;
          if (amount <= 0) return;
          const plan = planSplitPayment(tab, wanted);
          // A late payment is made with the connection cut, so the till has to work out what is
          // left without the server. Otherwise mending does nothing.
          const mend = late ? cutConnection(server) : () => {};
          await submitSale({
            cart: guestCart(getCart(), payment, plan),
            totals: payment.totals,
            tenders: [{ method: 'cash', amount }],
            outlet,
            terms: { split: plan.split },
          });
          // Has to be read before the connection is mended and the queue sent: it is what the till
          // itself expects to be left.
          const shown = getTotalsOf(shared);
          mend();
          await drain({ sendWhileOffline: true });
          // A sale that the server turned down for good would end up here, and the sums below
          // would then compare a payment that was never booked.
          expect(getLists().quarantine).toEqual([]);
          // The split lines stand on both sides and so can't differ. They are there to show in a
          // failure what the guest had picked.
          expect([shown, plan.split.lines]).toEqual([dueOn(shared), plan.split.lines]);
        };
        // Empties the cart and loads this bill into it, so whatever was in the cart before is gone
        // after a call.
        const getTotalsOf = (id: string) => {
          swapCart({});
          resumeTab(findActiveTab(id)!);
          return getTotals().total;
        };
        // Worked out by the server's own code from its rows, independently of the till's cart.
        const dueOn = (id: string) => figuresOfBill(db, db.get(orders, id)).grand_total;

        // Adds up the discounts in amounts that each table has had, for the slack below. The one
        // on playing time isn't counted.
        let given = off;
        for (const next of steps as Step[]) {
          if ('joined' in next) given += next.off;
          if ('guest' in next) await payApart(next);
          else if ('order' in next) await atBoth(({ order: id }) => order(id, [next.order]));
          else if ('playOn' in next) {
            // The clock hasn't moved since the stop, so no minutes get lost: 75 and then 15 more
            // make 90 since the start.
            await atBoth(({ session }) => post(`/v1/rental/sessions/${session}/stop-revert`, {}));
            pass(next.playOn);
            await atBoth(stop);
          } else
            await atBoth(async ({ order: id }) => {
              // Each table absorbs a bill of its own. The discount is given before that, so it
              // comes in along with the bill.
              const other = await post('/v1/orders', anOrder(outlet.id, { lines: [aLine(next.joined)] }));
              if (next.off > 0) await reduce(other.order_id, next.off);
              await post(`/v1/orders/${id}/absorb`, { source_order_id: other.order_id });
            });
          const apart = db.list(orders, { split_from: shared });
          const paid = addAmounts(apart.map(({ grand_total }) => grand_total));
          // Not narrowed to one table, so the lines of both widen the slack.
          const lines = db.list(orderItems);
          // Who has paid up to the minimum and left doesn't come back when the others order more.
          const toppedUp = lines.filter(
            (line) => line.rental_detail?.['minimum'] && apart.some(({ id }) => id === line.order_id),
          );
          // Above 0 if paying apart cost more. With 40_000 paid, 62_000 still due and 100_000 on
          // the single bill it is 2_000.
          const over = paid + dueOn(shared) - dueOn(whole);
          // What is ordered later bears its part of a discount: another one than where somebody has paid, and taxed otherwise.
          const slack = lines.length + given / 10;
          expect(over).toBeGreaterThanOrEqual(-slack);
          // Only the upper limit grows by what guests have paid towards the minimum, with its tax:
          // that can make the shared table dearer, but not cheaper.
          expect(over).toBeLessThanOrEqual(
            slack + addAmounts(toppedUp.map((line) => line.line_total + (line.tax_amount_fixed ?? 0))),
          );
          await fetchActiveTabs(outlet.id);
          // No slack here: for the same bill the till and the server must agree to the last unit
          // after each step.
          expect(getTotalsOf(shared)).toBe(dueOn(shared));
        }
      },
    ),
    { numRuns: 25, seed: 91 },
  );
});
