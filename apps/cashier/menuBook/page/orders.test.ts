/*
 * Drives createOrders through whole order rounds on a small fixed menu, then checks the pure
 * basket functions by themselves. Each test that needs orders gets its own set from openBook,
 * which collects what is posted in an array instead of sending it. The tests play the till: they
 * hand answers to receive and move the clock by hand, then compare the posted submits and the
 * basket lines. The id of a round is random, so tests read it from the first submit.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { MenuBookMessage } from '../messages';
import { addToBasket, amountOf, type Dish, removeBatchLines, replaceLine } from './basket';
import { createOrders } from './orders';

// Sending an order starts a 10 s timer that asks again and again. Faked before createOrders runs,
// it moves only when a test says so and can't outlast the test.
beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

const aDish = (id: string, part: Partial<Dish> = {}): Dish => ({
  id,
  n: { id, en: '', zh: '' },
  price: '',
  unit: null,
  img: null,
  soldOut: false,
  pork: false,
  alc: false,
  priceMinor: 18_000,
  orderable: true,
  ...part,
});
const latte = aDish('latte', {
  variants: [
    { id: 'S', n: { id: 'S', en: '', zh: '' }, priceMinor: 32_000 },
    { id: 'L', n: { id: 'L', en: '', zh: '' }, priceMinor: 38_000 },
  ],
  modifierGroups: [
    {
      id: 'milk',
      n: { id: 'Susu', en: '', zh: '' },
      min: 0,
      max: 1,
      required: false,
      displayOrder: 0,
      options: [{ id: 'oat', n: { id: 'Oat', en: '', zh: '' }, deltaMinor: 6_000, displayOrder: 0 }],
    },
  ],
});
const donut = aDish('donut', { qtyTiers: [{ minQty: 6, unitPriceMinor: 10_000, channel: null }] });
const line = (itemId: string, qty = 1) => ({ itemId, qty, modifierIds: [] });

function openBook(draft?: Parameters<typeof createOrders>[0]['draft']) {
  const said: MenuBookMessage[] = [];
  const onPlaced = vi.fn();
  const satay = aDish('satay', { minQty: 3 });
  const dishes = new Map([aDish('tea'), latte, donut, satay].map((dish) => [dish.id, dish]));
  const orders = createOrders({ dishes, draft, post: (m) => said.push(m), onChange: () => {}, onPlaced });
  // Worked out at each call, so later messages count too. It leaves out the other kinds, such as
  // check and exit.
  const submits = () => said.flatMap((message) => (message.t === 'submit' ? message : []));
  // Each change replaces the state object, so the lines have to be read afresh.
  return { orders, said, submits, onPlaced, basket: () => orders.state().lines };
}

test('what guests have chosen follows the menu: the price of now, and what has run out waits for them', () => {
  const { orders, submits, basket } = openBook();
  orders.add(line('tea'));
  orders.add(line('donut'));
  // Donut is missing from this menu, so its line stays but is marked, and one marked line holds
  // back the whole order.
  orders.followMenu(new Map([['tea', aDish('tea')]]));
  expect(basket().map(({ unavailable }) => unavailable)).toEqual([undefined, true]);
  orders.order();
  expect(submits()).toEqual([]);
  // followMenu drops the old mark before it looks again, which is how donut becomes orderable.
  orders.followMenu(new Map([aDish('tea'), donut].map((dish) => [dish.id, dish])));
  orders.order();
  expect(submits()).toHaveLength(1);
});

test('an order keeps its id until somebody says what became of it, and what was chosen since stays', () => {
  const { orders, submits, onPlaced, basket } = openBook();
  orders.add(line('tea', 2));
  orders.order();
  // Does nothing, because a round is still under way.
  orders.order();
  const cid = submits()[0]?.cid ?? '';
  orders.receive({ t: 'unanswered', cid });
  // The basket line grows to 3, but the repeat after 3 s sends the 2 that were fixed when the
  // order was made.
  orders.add(line('tea'));
  vi.advanceTimersByTime(3_000);
  expect(submits().map((each) => [each.cid, each.lines[0]?.qty])).toEqual([
    [cid, 2],
    [cid, 2],
  ]);
  orders.receive({ t: 'placed', cid: 'another', lineIds: [], stand: 'inKitchen' });
  expect(onPlaced).not.toHaveBeenCalled();
  orders.receive({ t: 'placed', cid, lineIds: [], stand: 'inKitchen' });
  // 3 in the basket less the 2 placed leaves 1.
  expect(basket()).toEqual([line('tea')]);
  orders.order();
  expect(submits().at(-1)?.cid).not.toBe(cid);
});

test('what has sold out has to go before the rest can be ordered', () => {
  const { orders, submits, basket } = openBook();
  for (const id of ['tea', 'donut']) orders.add(line(id));
  orders.order();
  const cid = submits()[0]?.cid ?? '';
  orders.receive({ t: 'refused', cid, code: 'items_unavailable', itemIds: ['donut'] });
  orders.order();
  expect(submits()).toHaveLength(1);
  // One less than 1 is below the least quantity, so the line goes, and with it the mark that
  // blocked the order.
  orders.step(basket()[1]!, -1);
  orders.order();
  expect(submits().at(-1)?.lines).toEqual([line('tea')]);
});

test('what is sold from three on goes on one by one, also once it is on the bill', () => {
  const { orders } = openBook();
  expect(orders.least('satay')).toBe(3);
  orders.add(line('satay', 3));
  expect(orders.least('satay')).toBe(1);
  // A line doesn't count towards its own minimum: 2 is below 3, so the whole line goes instead of
  // staying at 2.
  orders.step(line('satay', 3), -1);
  expect(orders.least('satay')).toBe(3);
  const onBill = { ...line('satay', 3), lineId: '1', name: latte.n, amount: 9_000 };
  orders.receive({ t: 'bill', bill: { lines: [onBill], total: 9_000 } });
  expect(orders.least('satay')).toBe(1);
});

test('whoever gives the tablet back leaves what is under way and what was only chosen', () => {
  const { orders, submits } = openBook();
  orders.add(line('tea'));
  orders.order();
  orders.add(line('donut'));
  const cid = submits()[0]?.cid;
  expect(orders.exit()).toEqual({
    t: 'exit',
    draft: { lines: [line('donut')], note: '' },
    unsettled: [{ cid, lines: [line('tea')], note: '' }],
  });
});

test('a kept basket comes back without what the menu no longer has', () => {
  // An unknown dish and an unknown variant are both dropped, not marked as unavailable.
  const lines = [line('tea'), line('gone'), { ...line('latte'), variantId: 'XL' }];
  expect(openBook({ lines, note: 'x' }).basket()).toEqual([line('tea')]);
});

// (38,000 + 6,000) × 2 = 88,000. Five donuts cost 5 × 18,000, but from six on the tier price holds
// for all of them: 6 × 10,000.
test.each([
  [latte, { ...line('latte', 2), variantId: 'L', modifierIds: ['oat'] }, 88_000],
  [donut, line('donut', 5), 90_000],
  [donut, line('donut', 6), 60_000],
])('works out %#', (dish, chosen, amount) => {
  expect(amountOf(dish, chosen)).toBe(amount);
});

test('equal lines are one line', () => {
  const [small, large] = ['S', 'L'].map((variantId) => ({ ...line('latte', 2), variantId }));
  const both = addToBasket([small!], large!);
  // The changed line now equals the large one, so they merge: 2 + 3 = 5.
  expect(replaceLine(both, 'latte~S', { ...large!, qty: 3 })).toEqual([{ ...large, qty: 5 }]);
  // Small has 2 and loses 3, so it disappears rather than going negative; large keeps 2 − 1 = 1.
  expect(
    removeBatchLines(both, [
      { ...small!, qty: 3 },
      { ...large!, qty: 1 },
    ]),
  ).toEqual([{ ...large, qty: 1 }]);
});
