import fc from 'fast-check';
import { expect, test } from 'vitest';
import { aCartLine } from '../order/cartLine.fixture';
import { type PaketOffer, paidBySession } from '../packs/offers';
import { type Cart, type CartCustomer, emptyCart } from './cart';
import { servedAgainFor, servedFor } from './servedFor';

const people: readonly (CartCustomer | null)[] = [
  { id: 'budi', name: 'Budi' },
  { id: 'rina', name: 'Rina' },
  null,
];
const massages = ['one', 'two', 'three'].map((id) => aCartLine({ id, price: 60_000, basePrice: 60_000 }));

type Step = (cart: Cart) => Cart;
/** With a session out of their own package, or of the one on this order, which is whoever's buys it. */
const pays =
  (id: string, isOwn: boolean): Step =>
  (cart) => {
    if (isOwn && !cart.customer) return cart;
    const offer = { lotId: isOwn ? cart.customer!.id : null, packageLineRef: isOwn ? null : 'pack' };
    const by = { clientEventId: id, usedAt: '' };
    const order = cart.order.map((line) =>
      line.id === id && !line.paketUse
        ? paidBySession(line, { ...offer, of: 5, left: 5 } as PaketOffer, by)
        : line,
    );
    return { ...cart, order };
  };
const stamps: Step = (cart) =>
  cart.customer
    ? {
        ...cart,
        stampReward: {
          lineLocalId: 'one',
          programId: cart.customer.id,
          clientEventId: 'full',
          value: 50_000,
        },
      }
    : cart;
/** A visit with a deposit is theirs, opened from the schedule or found by who they are. */
const visits =
  (isFound: boolean): Step =>
  (cart) => {
    const id = cart.customer?.id;
    if (!id || cart.bookingId) return cart;
    const order = cart.order.map((line) => (line.id === 'one' ? { ...line, bookingLineId: 'cut' } : line));
    return {
      ...cart,
      order,
      bookingId: id,
      visitFor: isFound ? [id] : [id, null],
      paidToDate: 25_000,
    };
  };
const steps = fc.oneof(
  fc.constantFrom(...people).map(
    (who): Step =>
      (cart) =>
        servedFor(cart, who),
  ),
  fc.tuple(fc.constantFrom('one', 'two', 'three'), fc.boolean()).map((pair) => pays(...pair)),
  fc.constant(stamps),
  fc.boolean().map(visits),
);

test('nobody’s order is paid with what belongs to somebody else, and a customer who is put back has all of theirs', () => {
  fc.assert(
    fc.property(fc.array(steps, { maxLength: 12 }), fc.constantFrom(...people), (taken, next) => {
      const cart = taken.reduce((now, step) => step(now), { ...emptyCart, order: massages } as Cart);
      const whose = cart.customer?.id;
      for (const { price, paketUse } of cart.order) {
        expect(price).toBe(paketUse ? 0 : 60_000);
        if (paketUse?.lotId) expect(paketUse.lotId).toBe(whose);
      }
      if (cart.stampReward) expect(cart.stampReward.programId).toBe(whose);
      if (cart.bookingId && whose) expect(cart.bookingId).toBe(whose);
      const isVisit = cart.bookingId !== null;
      expect(cart.paidToDate).toBe(isVisit ? 25_000 : 0);
      expect(cart.order.some(({ bookingLineId }) => bookingLineId)).toBe(isVisit);
      expect(servedAgainFor(servedFor(cart, next), cart)).toEqual(cart);
    }),
  );
});
