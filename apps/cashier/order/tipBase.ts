import { addAmounts } from '@meradin/domain/money/amounts';
import type { CartLine } from './cartLine';

export type TipBase = 'service' | 'all';

/** What a tip is a part of: what people did, without what was only sold, unless the business says otherwise. */
export const tipBaseOf = (
  order: readonly CartLine[],
  nets: { lineNetById: ReadonlyMap<string, number>; lineDiscountById: ReadonlyMap<string, number> },
  base: TipBase,
): number =>
  addAmounts(
    order
      .filter(({ cls }) => base === 'all' || cls === 'service')
      .map(({ id }) => (nets.lineNetById.get(id) ?? 0) - (nets.lineDiscountById.get(id) ?? 0)),
  );
