import { addAmounts } from '@meradin/domain/money/amounts';
import { payments, refunds } from '../bills/rows.ts';
import { lookUpBy } from '../core/store/lookUp.ts';
import { businessDate } from '../outlet/businessDate.ts';
import { type AccountStep, goodsAccount, unpaidIn } from '../titipan/goodsAccount.ts';
import { oncePerSpan } from './oncePerSpan.ts';
import { COUNTS, PAID_TOTAL, PLACES, placesOf, VOIDED_AT } from './soldWithin.ts';

/** Something that changed what is owed for a sale whose money didn't come to its total. */
export interface OwedChange extends Omit<AccountStep, 'at' | 'owes'> {
  order_id: string;
  order_number: string;
  outlet_id: string;
  day: string;
  /** It was sold within the span. */
  isNew: boolean;
}

interface Found {
  id: string;
  order_number: string;
  outlet_id: string;
  grand_total: number;
  closed_at: string;
  voided_at: string | null;
  from_at: string;
  to_at: string;
}

/** Goods that were fetched without all of their money, and bills that were paid twice. */
export const owedChanges = oncePerSpan((db, span): OwedChange[] => {
  const found = db.select<Found>(
    // Whatever changes what is owed changes the state, too.
    `WITH ${PLACES}
    SELECT o.id, o.order_number, o.outlet_id, ${PAID_TOTAL} AS grand_total, o.closed_at, from_at, to_at,
      IIF(o.status = 'voided', ${VOIDED_AT}, NULL) AS voided_at
    FROM (
      SELECT id FROM titipan_states WHERE updated_at >= (SELECT MIN(from_at) FROM places)
      UNION SELECT order_id FROM overpaid_bills
    ) asked CROSS JOIN orders o ON o.id = asked.id JOIN places ON places.id = o.outlet_id
    WHERE o.closed_at < to_at AND ${COUNTS} AND (
      ${PAID_TOTAL} <> (SELECT TOTAL(amount) FROM payments WHERE order_id = o.id AND processed_at <= o.closed_at)
      OR EXISTS (SELECT 1 FROM payments
        WHERE order_id = o.id AND processed_at > o.closed_at AND returns_payment_id IS NULL))`,
    { places: placesOf(span) },
  );
  const ids = found.map(({ id }) => id);
  const moneyOf = lookUpBy(db, payments, 'order_id', ids);
  const backOf = lookUpBy(db, refunds, 'order_id', ids);
  const outletOf = new Map(span.outlets.map((outlet) => [outlet.id, outlet]));
  return found.flatMap((sale): OwedChange[] => {
    const { id, order_number, outlet_id, closed_at, from_at, to_at } = sale;
    const isNew = closed_at >= from_at;
    return goodsAccount(sale, moneyOf(id), backOf(id))
      .filter(({ at, owed, ahead }) => (owed !== 0 || ahead !== 0) && at >= from_at && at < to_at)
      .map(({ at, owed, ahead, isReturn }) => {
        const day = businessDate(outletOf.get(outlet_id), at);
        return { order_id: id, order_number, outlet_id, day, owed, ahead, isReturn, isNew };
      });
  });
});

/** As the summary tells it: a rest that came for what was sold before these days is an old debt that was paid. */
export function owedWithin(...asked: Parameters<typeof owedChanges>) {
  const changes = owedChanges(...asked);
  return { ...unpaidIn(changes), ahead: addAmounts(changes.map(({ ahead }) => ahead)) };
}
