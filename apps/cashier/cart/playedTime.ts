import type { CartLine } from '../order/cartLine';

const NOTHING: readonly CartLine[] = [];

/** Time that an order still has to take. Rentals, which stand above it, say what it comes to. */
export const playedTime = {
  /** The same list until something of it has changed. */
  linesOf: (_orderId: string | null): readonly CartLine[] => NOTHING,
  follow:
    (_orderId: string | null, _draw: () => void): (() => void) =>
    () => {},
};
