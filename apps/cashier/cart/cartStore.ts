import { afterPaint } from '../platform/afterPaint';
import { createStore, type Store, useStore } from '../platform/createStore';
import { type Cart, emptyCart } from './cart';
import { followDiscount } from './followDiscount';

/** The one cart of this till. It lives above the shells: tablet and phone swap when a window is resized. */
const cart = createStore<Cart>(emptyCart, 'device');

export const getCart = cart.get;
export const subscribeCart = cart.subscribe;
export const changeCart = (move: (cart: Cart) => Cart) =>
  cart.set((before) => {
    const next = move(before);
    return next === before ? before : followDiscount(next);
  });

/** Another bill, another guest: whatever was asked for the cart before must not touch this one. */
export function swapCart(next: Partial<Cart>): void {
  cart.set((before) => followDiscount({ ...emptyCart, ...next, epoch: before.epoch + 1 }));
}

/** What shows the cart and has to be drawn anew, while something else is drawn first. */
let waiting: { draws: Set<() => void>; isForLines: boolean } | undefined;

const shownCart: Store<Cart> = {
  ...cart,
  subscribe: (draw) => cart.subscribe(() => (waiting ? waiting.draws.add(draw) : draw())),
};

const shownLines: Store<Cart> = {
  ...cart,
  subscribe: (draw) =>
    cart.subscribe(() => (waiting && !waiting.isForLines ? waiting.draws.add(draw) : draw())),
};

function drawLater(isForLines: boolean): void {
  if (waiting) return;
  const draws = new Set<() => void>();
  waiting = { draws, isForLines };
  afterPaint(() => {
    waiting = undefined;
    for (const draw of draws) draw();
  });
}

/** The cart changes at once, but the screen shows that only after what else is new there. */
export const drawCartLater = () => drawLater(false);
/**
 * The eye waits for the line that it has tapped: the sums, the marks on the menu and the rest come behind it. Not for a
 * drop-off, whose button books the sum that it shows.
 */
export function drawLinesFirst(): void {
  if (!cart.get().dropOff) drawLater(true);
}

/** Redraws only when `select` gives something else. */
export const useCart = <S>(select: (cart: Cart) => S): S => useStore(shownCart, select);
/** For what shows the lines themselves. */
export const useCartAtOnce = <S>(select: (cart: Cart) => S): S => useStore(shownLines, select);

let about: Omit<Cart, 'order'> = emptyCart;

/** All of the cart but its lines, which change with each tap: for whatever stands around them. */
export const useCartAbout = (): Omit<Cart, 'order'> =>
  useCart(({ order: _, ...now }) => {
    const fields = Object.keys(now) as (keyof typeof now)[];
    if (fields.some((field) => now[field] !== about[field])) about = now;
    return about;
  });
