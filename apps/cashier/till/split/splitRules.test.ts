/*
 * Checks the rules of splitting without rendering anything: how actions add up to a pick, which
 * main button follows from it, how it is sent, and when money that came by code counts as one
 * guest's share. The tables run real actions through pickReducer from an empty pick, so they also
 * cover how the steps build on each other. Only the prices are made up here.
 */
import { expect, test } from 'vitest';
import { aCartLine } from '../../order/cartLine.fixture';
import { isShareOfOne } from './evenShares';
import type { PricedPayment } from './pricePayment';
import type { SplitLine } from './splitLines';
import { pageFigures, splitMainAction } from './splitMainAction';
import { EMPTY_PICK, type PickAction, pickedOf, pickReducer, splitLinesOf } from './splitPick';

const source = (id: string, qty: number, price: number, more: Partial<SplitLine> = {}): SplitLine => ({
  orderItemId: id,
  line: aCartLine({ id, name: id, qty, price }),
  mode: 'units',
  ...more,
});
/**
 * Actions apply from left to right, each to the state the last one left.
 */
const after = (...actions: PickAction[]) => actions.reduce(pickReducer, EMPTY_PICK);

const coffee = source('coffee', 3, 20_000);
/**
 * Taken whole, it counts as 0.35 when picked and is sent with 0 units.
 */
const meat = source('meat', 0.35, 100_000, { mode: 'whole' });
const waiting = source('waiting', 1, 10_000, { mode: 'locked' });
const pizza = source('pizza', 1, 100_000);
const tap = (line: SplitLine): PickAction => ({ type: 'tap', line });
const cut = (line: SplitLine, parts = 3): PickAction => ({ type: 'cut', line, parts });

test.each<[string, PickAction[], SplitLine, number]>([
  ['taps count up and begin anew', [tap(coffee), tap(coffee), tap(coffee)], coffee, 3],
  ['after the last comes none', [tap(coffee), tap(coffee), tap(coffee), tap(coffee)], coffee, 0],
  ['what is weighed is taken whole', [tap(meat)], meat, 0.35],
  ['a second tap gives it back', [tap(meat), tap(meat)], meat, 0],
  ['what the server doesn’t know stays', [tap(waiting)], waiting, 0],
  ['a cut counts in parts', [cut(pizza), tap(pizza), tap(pizza)], pizza, 2],
  [
    'clearing keeps the cut',
    [cut(pizza), tap(pizza), { type: 'clear' }, { type: 'pickAllLeft', lines: [pizza] }],
    pizza,
    3,
  ],
  ['joining ends it', [cut(pizza), { type: 'join', line: pizza }, tap(pizza)], pizza, 1],
  ['what is weighed can’t be cut', [cut(meat), tap(meat)], meat, 0.35],
  ['fewer than none is none', [tap(coffee), { type: 'step', line: coffee, delta: -5 }], coffee, 0],
])('%s', (_what, actions, line, picked) => {
  expect(pickedOf(after(...actions), line)).toBe(picked);
});

// After the button's key come its amount and what is due, 150.000 unless a row says otherwise. The
// number before the key is how many have paid; below zero it means that somebody plays. In the row
// where others paid ahead, one coffee and the meat cost 20.000 + 35.000 = 55.000, more than the
// 50.000 due, so the button asks for 50.000 and closes the bill though two coffees aren't picked.
test.each<[string, SplitLine[], PickAction[], number, string, number?, number?]>([
  ['nothing is picked', [coffee], [], 0, 'tapToPick'],
  ['a cut alone is nothing to pay', [pizza], [cut(pizza)], 0, 'tapToPick'],
  ['some of it', [coffee, pizza], [tap(pizza)], 0, 'pay', 100_000],
  [
    'all that is left',
    [coffee, pizza],
    [{ type: 'pickAllLeft', lines: [coffee, pizza] }],
    1,
    'payRestClose',
    150_000,
  ],
  [
    'others have paid most of it ahead',
    [coffee, meat],
    [tap(coffee), tap(meat)],
    1,
    'payRestClose',
    50_000,
    50_000,
  ],
  ['others have paid', [coffee], [], 1, 'payRest', 150_000],
  [
    'somebody plays, and all else is picked',
    [coffee],
    [tap(coffee), tap(coffee), tap(coffee)],
    -1,
    'pay',
    60_000,
  ],
  ['somebody plays, and nothing is picked', [coffee], [], -1, 'tapToPick'],
])('the main button when %s', (_what, lines, actions, paid, key, amount, due = 150_000) => {
  const pick = after(...actions);
  const price = () => {
    const prices = splitLinesOf(pick, lines).map(({ order_item_id, units }) => {
      const { line } = lines.find((each) => each.orderItemId === order_item_id)!;
      // A whole line comes with 0 units, so its quantity counts instead: 100.000 × 0.35 is 35.000.
      // Parts of a cut aren't priced here.
      return line.price * (units || line.qty);
    });
    return { totals: { totalRounded: prices.reduce((sum, each) => sum + each, 0) } } as PricedPayment;
  };
  const figures = pageFigures(lines, pick, price);
  // The sign carries the flag, and the absolute value the count.
  const isPlaying = paid < 0;
  const action = splitMainAction(figures, { due, paidCount: Math.abs(paid), isPlaying });
  expect([action.key, action.amount]).toEqual([`split.page.${key}`, amount]);
  expect(action.rest).toBe(key.startsWith('payRest'));
});

test('a pick is sent as the server takes it', () => {
  // The three forms side by side: units, a whole line with 0 units, and 1 of 3 parts.
  const pick = after(tap(coffee), tap(meat), cut(pizza), tap(pizza));
  expect(splitLinesOf(pick, [coffee, meat, pizza])).toEqual([
    { order_item_id: 'coffee', units: 1 },
    { order_item_id: 'meat', units: 0 },
    { order_item_id: 'pizza', units: 0, cut_parts: 3, parts: 1 },
  ]);
});

// For three guests 33.400 passes as a share of 100.000, being 33.333 rounded up to a full 100. Of
// the same sum 78.000 is far more than the half that one of two would pay.
test.each([
  ['one of two', 39_000, 39_000, 2, true],
  ['the first of three, which don’t divide', 33_400, 66_600, 3, true],
  ['all of them, before they ordered more', 78_000, 22_000, 2, false],
  ['the last one', 39_000, 0, 1, false],
])('money that came by code for %s', (_who, arrived, due, people, isOne) => {
  expect(isShareOfOne(arrived, due, people, 100)).toBe(isOne);
});
