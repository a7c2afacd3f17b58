import type { CartLine } from '../../order/cartLine';

/** What guests are shown of an order: all that was sent and still stands. A sale at the counter has nothing yet. */
export const billCheckLineIds = (
  order: readonly CartLine[],
  baseline: number,
  isOnBill: boolean,
  isCancelled: (line: CartLine) => boolean,
): string[] =>
  isOnBill
    ? order
        .slice(0, baseline)
        .filter((line) => !isCancelled(line))
        .map(({ id }) => id)
    : [];
