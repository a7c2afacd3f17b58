import type { ItemVariant, ModifierGroup } from '@meradin/wire/catalog/items';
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
  variants: [
    { id: 'large', name_localized: { 'id-ID': 'Besar', 'en-US': 'Large' } } as unknown as ItemVariant,
  ],
});
const line: CartLine = { id: 'a', itemId: 'latte', name: 'Kopi Susu', qty: 1, price: 1 };
const oat = { modifierIds: ['oat'], modifiers: ['Susu oat'] };

test.each<[string, Partial<CartLine>, string, string[] | undefined]>([
  ['a line and its options', oat, 'Latte', ['Oat milk']],
  ['a size', { itemVariantId: 'large', variantLabel: 'Besar' }, 'Latte — Large', undefined],
  [
    'a size and what was counted',
    { itemVariantId: 'large', variantLabel: 'Besar · 2 ekor' },
    'Latte — Large · 2 ekor',
    undefined,
  ],
  ['a size that is gone', { itemVariantId: 'gone', variantLabel: 'Besar' }, 'Latte — Besar', undefined],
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
