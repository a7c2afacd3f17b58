/*
 * Picks the offers that remain when two bills become one. The lines are priced once as the
 * target's bill, and joinOffers gets a function that says what a set of offers takes off it.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import { joinOffers } from '@meradin/domain/promo/bill/joinOffers';
import type { OrderItemRow, OrderRow } from '../bills/rows.ts';
import { priceBill } from '../bills/workedOut.ts';
import type { Db } from '../core/store/store.ts';
import type { KeptPromotion } from './keptPromotion.ts';
import { promisedOff } from './promisedOff.ts';
import { keptOf, promisedView, promotions } from './promotionRows.ts';

type Promised = Pick<OrderRow, 'promised' | 'given'>;

/**
 * Promised offers win over given ones, because they hold the version a guest has already paid by;
 * given ones are read as they stand now.
 */
const hadBy = (db: Db, { promised = [], given = [] }: Promised): KeptPromotion[] =>
  promised.length > 0 ? promised : db.list(promotions, { id: given }).map(keptOf);

/** What the business offers to the guests of two bills together: whatever gives them more. */
export function joinedOffers(
  db: Db,
  target: OrderRow,
  source: Promised,
  lines: readonly OrderItemRow[],
): Promised {
  const bill = priceBill(db, target, lines);
  // Tries a set as if the target had been promised it. A set that takes nothing off is worth 0.
  const worthOf = (promised: readonly KeptPromotion[]) =>
    addAmounts([
      ...(promisedOff(db, { ...target, promised: [...promised] }, bill).promoDiscountById?.values() ?? []),
    ]);
  const offers = joinOffers(
    hadBy(db, target),
    hadBy(db, source),
    (offer) => promisedView(offer).definition,
    worthOf,
  );
  // Somebody has paid with some of them.
  const isHeld = [target, source].some(({ promised }) => promised?.length);
  // Once either bill had promises, all the joined offers are frozen, also those that were merely
  // given.
  return { given: offers.map(({ id }) => id), ...(isHeld && { promised: [...offers] }) };
}
