import { expect, test } from 'vitest';
import { emptyCart } from '../../cart/cart';
import { translate } from '../../i18n/translate';
import { tipNote } from './tipNote';

const t = (key: string, params?: Record<string, string | number>) => translate(key, 'ID', params);
const tipStaff = { staffId: 'andi', name: 'Andi' };
const later = 'Tip untuk Andi Rp 10.000, dibayar bersama komisinya';

test.each([
  ['in cash', ['cash'], later],
  ['partly in cash', ['qris_dynamic', 'cash'], later],
  ['by a code', ['qris_dynamic'], undefined],
])('whoever left a tip %s: whether it seems to be paid out already', (_, methods, note) => {
  const cart = { ...emptyCart, tip: 10_000, tipStaff };
  const tenders = methods.map((method) => ({ method, amount: 30_000 }));
  expect(tipNote(cart, tenders, t)).toBe(note);
});
