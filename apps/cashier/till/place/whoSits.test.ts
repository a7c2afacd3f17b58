import { expect, test } from 'vitest';
import { getCart, swapCart } from '../../cart/cartStore';
import { aCartLine } from '../../order/cartLine.fixture';
import { whoSits } from './whoSits';

const [seven, ten] = [
  { id: '7', code: '7' },
  { id: '10', code: '10' },
];
const ordered = { order: [aCartLine({ name: 'Donat' })] };
const ayu = { table: seven, customerName: 'Ayu' };
const sinta = { table: seven, customerName: 'Sinta', party: { id: 'r1', name: 'Sinta' } };

test.each([
  ['sat nowhere yet', { customerName: 'Ayu' }, {}, 'same'],
  ['stay where they are', { ...sinta, table: ten }, {}, 'same'],
  ['have no name and no seat of their own', { table: seven }, {}, 'same'],
  ['have a name, and have ordered', { ...ayu, ...ordered }, {}, 'same'],
  ['have a name, and haven’t ordered', ayu, {}, { name: 'Ayu' }],
  ['were seated, and have ordered', { ...sinta, ...ordered }, {}, { name: 'Sinta' }],
  ['were seated, but their name was taken off', { ...sinta, customerName: '' }, {}, 'others'],
  ['move, as somebody has said', sinta, { moves: true }, 'same'],
  ['were seated, and others are known to sit there', sinta, { isKnown: true }, 'others'],
  ['move to where others are known to sit', sinta, { moves: true, isKnown: true }, 'others'],
])('table 10 is picked for guests who %s', (_, cart, said, who) => {
  swapCart(cart);
  expect(whoSits(getCart(), ten.id, { isKnown: false, moves: false, ...said })).toEqual(who);
});
