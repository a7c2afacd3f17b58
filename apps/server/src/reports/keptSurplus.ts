import { addAmounts } from '@meradin/domain/money/amounts';
import { type PaymentRow, payments } from '../bills/rows.ts';
import { groups } from '../core/groups.ts';
import { oncePerSpan } from './oncePerSpan.ts';
import { COUNTS, selectSold } from './soldWithin.ts';

export interface SurplusPart {
  payment: PaymentRow;
  amount: number;
}

/** What customers have paid beyond what they fetched. It stays theirs, so no sale was paid with it. */
export interface Surplus {
  /** With the sales of the span. */
  kept: SurplusPart[];
  /** In the span, whenever the goods were fetched. */
  returned: SurplusPart[];
}

export const keptSurplus = oncePerSpan((db, span): Surplus => {
  const found = selectSold<{ id: string; amount: number; returned_at: string; is_back: number }>(
    db,
    span,
    `SELECT o.id, t.overpaid_kept_minor AS amount, t.overpaid_returned_at AS returned_at, 0 AS is_back
    FROM sold o JOIN titipan_states t ON t.id = o.id AND t.overpaid_kept_minor > 0
    UNION ALL
    SELECT o.id, b.amount, b.returned_at, 0 FROM sold o JOIN overpaid_bills b ON b.order_id = o.id
    UNION ALL
    SELECT o.id, t.overpaid_kept_minor, t.overpaid_returned_at, 1
    FROM places JOIN titipan_states t ON t.outlet_id = places.id AND t.overpaid_kept_minor > 0
        AND t.overpaid_returned_at >= places.from_at AND t.overpaid_returned_at < places.to_at
      JOIN orders o ON o.id = t.id
    WHERE ${COUNTS}
    UNION ALL
    SELECT o.id, b.amount, b.returned_at, 1
    FROM places JOIN overpaid_bills b ON b.outlet_id = places.id
        AND b.returned_at >= places.from_at AND b.returned_at < places.to_at
      JOIN orders o ON o.id = b.order_id
    WHERE ${COUNTS}`,
  );
  const partsOf = (isBack: boolean) =>
    groups(
      found.filter(({ is_back }) => Boolean(is_back) === isBack),
      // What went back at different times is looked for among what left then.
      ({ id, returned_at }) => (isBack ? `${id} ${returned_at}` : id),
    ).flatMap(([, [one, ...others]]) => {
      const { id, returned_at } = one!;
      const amount = addAmounts([one!, ...others].map((each) => each.amount));
      // As it reached the server: what two tills were paid for is known with the later of them.
      const money = db.list(payments, { order_id: id });
      const back = money.filter((row) => row.amount < 0 && row.processed_at === returned_at);
      // With the sale itself, it goes back the way it came.
      return isBack && returnedBy(back) === amount
        ? back.map((payment) => ({ payment, amount: returnedBy([payment]) }))
        : lastOf(money, amount);
    });
  return { kept: partsOf(false), returned: partsOf(true) };
});

const returnedBy = (back: readonly PaymentRow[]): number =>
  addAmounts(back.map(({ amount, rounding_kept = 0 }) => rounding_kept - amount));

/** The money before it has paid for the goods. */
function lastOf(money: readonly PaymentRow[], surplus: number): SurplusPart[] {
  let left = surplus;
  return money
    .filter(({ amount }) => amount > 0)
    .reverse()
    .flatMap((payment) => {
      const amount = Math.min(left, payment.amount);
      left -= amount;
      return amount > 0 ? { payment, amount } : [];
    });
}

export const sumOfParts = (parts: readonly SurplusPart[]): number =>
  addAmounts(parts.map(({ amount }) => amount));
