/*
 * Checks who a tip goes to and what amount it is a part of, on small carts built by hand.
 */
import { expect, test } from 'vitest';
import type { CartLine } from './cartLine';
import { aCartLine } from './cartLine.fixture';
import { tipBaseOf } from './tipBase';
import { peopleOn, tipPersonOf } from './tipPeople';

/**
 * The name doubles as the staff id, by which people are told apart.
 */
const line = (cls: CartLine['cls'], price: number, ...names: string[]) =>
  aCartLine({ cls, price, people: names.map((name) => ({ staffId: name, name, kind: 'utama' })) });

test.each([
  ['whoever did the larger part', [line('service', 50_000, 'A'), line('service', 80_000, 'B')], 'B'],
  ['the first of two who share the work', [line('service', 80_000, 'A', 'B')], 'A'],
  ['whoever sold something, where nobody else was there', [line('goods', 80_000, 'A')], 'A'],
  ['nobody where two have only sold', [line('goods', 80_000, 'A'), line('goods', 9_000, 'B')], undefined],
])('a tip is for %s', (_, order, name) => {
  expect(tipPersonOf(order)?.name).toBe(name);
  // Where the tip belongs to nobody, the sellers are still listed, hence the fallback to A.
  expect(peopleOn(order).map((person) => person.name)).toContain(name ?? 'A');
});

test('a tip is a part of the work after its discounts, and of goods only where the business says so', () => {
  const order = [aCartLine({ id: 'cut', cls: 'service' }), aCartLine({ id: 'pomade', cls: 'goods' })];
  // The cut leaves 100,000 − 10,000 = 90,000; the pomade has no discount and adds its 100,000 only
  // under `all`.
  const nets = {
    lineNetById: new Map([...order.map(({ id }) => [id, 100_000] as const)]),
    lineDiscountById: new Map([['cut', 10_000]]),
  };
  expect(tipBaseOf(order, nets, 'service')).toBe(90_000);
  expect(tipBaseOf(order, nets, 'all')).toBe(190_000);
});
