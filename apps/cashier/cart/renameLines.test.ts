import type { ModifierGroup } from '@meradin/wire/catalog/items';
import { expect, test } from 'vitest';
import type { CartLine } from '../order/cartLine';
import { aMenuItem } from '../till/menuItem.fixture';
import { emptyCart } from './cart';
import { renameLines } from './renameLines';

const milk = {
  id: 'milk',
  modifiers: [{ id: 'oat', name_localized: { 'id-ID': 'Susu oat', 'en-US': 'Oat milk' } }],
} as unknown as ModifierGroup;
const latte = aMenuItem('latte', 1, {
  name_localized: { 'id-ID': 'Kopi Susu', 'en-US': 'Latte' },
  modifier_groups: [milk],
});
const line: CartLine = { id: 'a', itemId: 'latte', name: 'Kopi Susu', qty: 1, price: 1 };
const oat = { modifierIds: ['oat'], modifiers: ['Susu oat'] };

test.each<[string, Partial<CartLine>, string, string[] | undefined]>([
  ['a line and its options', oat, 'Latte', ['Oat milk']],
  ['a size', { variantLabel: 'Besar' }, 'Latte — Besar', undefined],
  ['an option that is gone', { ...oat, modifierIds: ['oat', 'gone'] }, 'Latte', ['Susu oat']],
  ['something that is gone itself', { itemId: 'gone' }, 'Kopi Susu', undefined],
])('%s in another language', (_, more, name, modifiers) => {
  const cart = { ...emptyCart, order: [{ ...line, ...more }] };
  const [renamed] = renameLines(cart, new Map([[latte.id, latte]]), 'en-US').order;
  expect([renamed?.name, renamed?.modifiers]).toEqual([name, modifiers]);
});

test('the same names leave the cart as it is', () => {
  const cart = { ...emptyCart, order: [{ ...line, ...oat }] };
  expect(renameLines(cart, new Map([[latte.id, latte]]), 'id-ID')).toBe(cart);
});
