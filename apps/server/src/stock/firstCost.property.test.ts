/*
 * Plays random stories of sales, counts, purchases and deliveries twice, each time in a new
 * business with a faked date: once with the cost known from the first day, once with it typed
 * weeks later. `toldBy` sends the steps through the ledger and the HTTP routes, then reads profit
 * and loss, trial balance and stock, and both readings have to be equal. The order of steps
 * matters, since the date moves on between them. A last test turns pieces into kilograms.
 */
import { randomUUID } from 'node:crypto';
import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import type { BooksLine } from '@meradin/wire/books/books';
import fc from 'fast-check';
import { afterAll, afterEach, expect, test, vi } from 'vitest';
import { outlets } from '../outlet/outlets.ts';
import { expenseCategories } from '../shift/expenseCategories.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { carry } from './carry.ts';
import { someGoods } from './goods.fixture.ts';
import { bookCount, bookMove, levelOf } from './ledger.ts';

const server = await startTestServer();
afterAll(() => server.close());
afterEach(() => vi.useRealTimers());

const HOUR = 3_600_000;
const DAY = 24 * HOUR;
const morning = new Date(Date.now() - 60 * DAY).setUTCHours(3, 0, 0, 0);
const first = businessToday(morning, outletClock({}));
const category_id = expenseCategories.find(({ key }) => key === 'bahan')!.id;
const COST = 2_800;

/**
 * `at` picks one of the two outlets. What `much` means depends on the act: a 9 is nine pieces
 * sold, but 27 counted.
 */
const stepsOf = <Act extends string>(acts: readonly Act[], maxLength: number) =>
  fc.array(
    fc.record({
      does: fc.constantFrom(...acts),
      at: fc.nat({ max: 1 }),
      much: fc.integer({ min: 1, max: 9 }),
    }),
    { maxLength, size: 'max' },
  );
const always = ['sells', 'counts', 'wastes', 'sends', 'shops'] as const;
/**
 * What is listed twice is drawn twice as often, so about half of the stories have no slip.
 */
const story = fc.record({
  before: stepsOf([...always, 'stops counting'], 7),
  /** What somebody types first, and puts right on the same day. */
  slip: fc.constantFrom(undefined, undefined, COST * 10, COST + 700),
  after: stepsOf([...always, 'pays more', 'pays more', 'receives', 'corrects'], 5),
});
type Story = typeof story extends fc.Arbitrary<infer Told> ? Told : never;

/** What the books of two outlets say of the weeks until somebody has typed the cost, and of all. */
async function toldBy({ before, slip, after }: Story, isLate: boolean) {
  // Faking the date alone leaves the server its real timers, which would otherwise wait for a
  // clock that nobody moves.
  vi.useFakeTimers({ toFake: ['Date'], now: morning });
  const shop = await server.business({ outlet: { vertical: 'retail' } });
  const { db, outlet } = shop;
  const { id: _id, ...about } = outlet;
  const places = [outlet.id, db.insert(outlets, { ...about, name: 'Kuta' }).id];
  const { id, item, shelf } = someGoods(shop, null, isLate ? {} : { unit_cost_minor: COST });
  let owner = await shop.staff('owner', { outlet_ids: places });
  // Replaces `owner` after the jump. `types` and `act` read that variable when they run, so their
  // requests come from the newest one.
  const comesBack = async (later: number) => {
    vi.setSystemTime(Date.now() + later);
    owner = await shop.staff('owner', { outlet_ids: places });
  };
  const types = (unit_cost_minor: number) => owner.patch(`/v1/variants/${id}`, { unit_cost_minor });
  const act = async ({ does, at, much }: Story['before' | 'after'][number]) => {
    const outlet_id = places[at]!;
    const here = { client_event_id: randomUUID(), outlet_id };
    const its = { ...shelf, outlet_id, at: new Date().toISOString(), source_id: randomUUID() };
    const path = '/v1/inventory/deliveries';
    if (does === 'sells') bookMove(db, { ...its, kind: 'sold', quantity: -much });
    else if (does === 'wastes') bookMove(db, { ...its, kind: 'waste', quantity: -1 });
    else if (does === 'counts') bookCount(db, { ...its, counted: much * 3 });
    else if (does === 'sends') carry(db, { ...its, quantity: much }, places[1 - at]!);
    else if (does === 'stops counting')
      await owner.patch(`/v1/items/${item.id}`, { is_inventory_tracked: false });
    else if (does === 'pays more') await types(COST + much * 100);
    else if (does === 'shops')
      await owner.post('/v1/expenses', {
        ...here,
        category: 'bahan',
        category_id,
        note: 'Pasar',
        payment_source: 'bank',
        amount_minor: much * COST,
        actor_user_id: owner.user.id,
      });
    else if (does === 'receives')
      await owner.post('/v1/inventory/receive', {
        ...here,
        lines: [{ item_variant_id: id, quantity: much, unit_cost_minor: COST }],
      });
    else
      for (const delivery of (await owner.get(`${path}?outlet_id=${outlet_id}`)).body.deliveries) {
        // With `much` at 4 the price is 3,200, in micros 3,200,000,000.
        const lines = [{ id: delivery.lines[0].id, unit_cost_micros: (COST + much * 100) * 1e6 }];
        if (!delivery.from_outlet)
          await owner.post(`${path}/${delivery.id}/correct`, { client_event_id: randomUUID(), lines });
      }
  };

  // A sale comes before any count or delivery, so that even a story with an empty `before` has
  // something sold whose cost is typed later.
  await act({ does: 'sells', at: 0, much: 1 });
  for (const step of before) {
    await comesBack(2 * DAY);
    await act(step);
  }
  // The longest story takes 7 × 2 + 9 + 5 × 2 = 33 days and the two hours of a slip, so it ends
  // well before the real today, 60 days after `morning`.
  await comesBack(9 * DAY);
  if (slip) {
    // Whoever knew the cost types nothing here, but lets the same hours pass and sells the same
    // two: both runs need the same moves at the same times.
    if (isLate) await types(slip);
    await comesBack(HOUR);
    await act({ does: 'sells', at: 0, much: 2 });
    await comesBack(HOUR);
  }
  if (isLate) await types(COST);
  const typed = businessToday(Date.now(), outletClock({}));
  for (const step of after) {
    await comesBack(2 * DAY);
    await act(step);
  }
  const last = businessToday(Date.now(), outletClock({}));
  const read = async (path: string) => (await owner.get(`/v1/accounting/${path}`)).body;
  const said = [];
  // Both outlets together and then each alone, up to the day of typing and up to the end, make six
  // reports. A cost that is right in sum but stands at the wrong outlet or on the wrong side of
  // that day still shows.
  for (const place of ['', ...places.map((id) => `&outlet_id=${id}`)])
    for (const to of [typed, last]) {
      const { cogs, expenses } = await read(`pl?from=${first}&to=${to}${place}`);
      said.push([...cogs, ...expenses].map(({ code, amount }: BooksLine) => [code, amount]));
    }
  const { accounts } = await read(`trial-balance?as_of=${last}`);
  const left = places.map((outlet_id) => levelOf(db, { ...shelf, outlet_id })?.quantity);
  return { said, accounts, left };
}

test('whoever first types weeks later what goods cost has the same books as who did so on the first day', async () => {
  await fc.assert(
    fc.asyncProperty(story, async (told) => {
      expect(await toldBy(told, true)).toEqual(await toldBy(told, false));
    }),
    { numRuns: Number(process.env.RUNS ?? 40), seed: Number(process.env.SEED ?? 7) },
  );
});

test('what a kilogram costs says nothing of the pieces that were counted before', async () => {
  const shop = await server.business();
  const { item, shelf, sell } = someGoods(shop, 12);
  sell(3, new Date(Date.now() - 9 * DAY).toISOString());
  const weighed = { kind: 'weight', weight_unit_label: 'kg', unit_cost_minor: 80_000 };
  await shop.owner.patch(`/v1/items/${item.id}`, {
    ...weighed,
    stock_recount: [{ ...shelf, quantity: '3.6' }],
  });
  // 3.6 kg at 80,000 are 288,000. Had the three pieces sold before been charged at the price of a
  // kilogram, net income would be 240,000 lower.
  const sheet = `/v1/accounting/balance-sheet?as_of=${businessToday(Date.now(), outletClock({}))}`;
  expect((await shop.owner.get(sheet)).body).toMatchObject({ assets_total: 288_000, net_income: 0 });
});
