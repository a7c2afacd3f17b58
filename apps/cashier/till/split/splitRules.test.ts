import { lineGross } from '@meradin/domain/bill/billLine';
import { expect, test } from 'vitest';
import { aCartLine } from '../../order/cartLine.fixture';
import { type PriceLines, pricePayment } from './pricePayment';
import type { SplitLine } from './splitLines';
import { pageFigures, splitMainAction } from './splitMainAction';
import { EMPTY_PICK, type PickAction, pickedOf, pickReducer, splitLinesOf } from './splitPick';

const source = (id: string, qty: number, price: number, more: Partial<SplitLine> = {}): SplitLine => ({
  orderItemId: id,
  line: aCartLine({ id, name: id, qty, price }),
  share: 0,
  mode: 'units',
  ...more,
});
const price: PriceLines = (lines, discount) => {
  const totalRounded = lines.reduce((sum, line) => sum + lineGross(line), 0) - discount;
  return { totalRounded } as ReturnType<PriceLines>;
};
const after = (...actions: PickAction[]) => actions.reduce(pickReducer, EMPTY_PICK);

const coffee = source('coffee', 3, 20_000, { share: 1_000 });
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

test('each guest pays what their picks cost, with their share of the discount', () => {
  const due = (...actions: PickAction[]) =>
    pricePayment([coffee, meat, pizza], after(...actions), price).totals.totalRounded;
  expect(due(tap(coffee), tap(coffee))).toBe(40_000 - 666);
  expect(due({ type: 'pickAllLeft', lines: [coffee] })).toBe(60_000 - 1_000);
  expect(due(tap(meat))).toBe(35_000);
  expect([1, 2, 3].map((taken) => due(cut(pizza), { type: 'step', line: pizza, delta: taken }))).toEqual([
    33_333, 66_666, 100_000,
  ]);
});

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
])('the main button when %s', (_what, lines, actions, paid, key, amount, due = 150_000) => {
  const pick = after(...actions);
  const fall = () => pricePayment(lines, pick, price).totals.totalRounded;
  const figures = pageFigures(lines, pick, price, fall);
  const action = splitMainAction(figures, due, paid);
  expect([action.key, action.amount]).toEqual([`split.page.${key}`, amount]);
});

test('one of three dishes is not the rest of the bill before each bears its share of the discount', () => {
  const [one, two] = [coffee, { ...coffee, orderItemId: 'other' }];
  const pick = after(tap(one));
  const figures = pageFigures([one, two], pick, price, () => 50_000);
  expect(splitMainAction(figures, 50_000, 0, false)).toMatchObject({ key: 'split.page.pay', rest: false });
  expect(splitMainAction(figures, 50_000, 0).rest).toBe(true);
});

test('a pick is sent as the server takes it', () => {
  const pick = after(tap(coffee), tap(meat), cut(pizza), tap(pizza));
  expect(splitLinesOf(pick, [coffee, meat, pizza])).toEqual([
    { order_item_id: 'coffee', units: 1 },
    { order_item_id: 'meat', units: 0 },
    { order_item_id: 'pizza', units: 0, cut_parts: 3, parts: 1 },
  ]);
});
