import { addAmounts } from '@meradin/domain/money/amounts';
import { noteKey, TRANSFER_TARGETS } from '@meradin/domain/shift/payOuts';
import { groups } from '../core/groups.ts';
import type { Db } from '../core/store/store.ts';
import { CATEGORY, PAYMENT } from './happened.ts';
import type { BooksEvent } from './postings.ts';
import { COUNTED_AT } from './wasBooked.ts';

const PURPOSE = `COALESCE(m.purpose ->> '$.kind', 'expense')`;
const TARGET = `IIF(m.purpose ->> '$.to' IN (${TRANSFER_TARGETS.map((to) => `'${to}'`).join(', ')}), m.purpose ->> '$.to', 'bank')`;

export const PAY_OUTS = `SELECT m.id, s.outlet_id, m.created_at AS at, m.created_at AS written_at, m.voided_at, m.amount,
    m.reason AS description, 'drawer' AS money, s.opened_at AS begun_at, ${COUNTED_AT} AS counted_at,
    CASE ${PURPOSE} WHEN 'supplier_payment'
        THEN IIF(m.purpose ->> '$.supplier_invoice_id' IS NULL, 'supplier.paid', 'supplier.bill_paid')
      WHEN 'transfer' THEN 'transfer.' || ${TARGET}
      WHEN 'expense' THEN 'spent.' || ${CATEGORY.replace('category_id', "m.purpose ->> '$.category_id'")}
      ELSE 'moved.' || ${PURPOSE} END AS event
  FROM till_movements m JOIN shifts s ON s.id = m.shift_id WHERE m.type = 'pay_out'`;

/** How long the rest of a pay-out may take to come back. */
const REST_DAYS = 31;

interface PaidIn {
  outlet_id: string;
  at: string;
  amount: number;
  description: string;
}

/** For what the cash was taken that comes back with the same note. */
export function payOutsBehind(db: Db, paidIn: readonly PaidIn[]) {
  const unnamed = paidIn.filter(({ description }) => noteKey(description));
  if (unnamed.length === 0) return () => undefined;
  const since = (at: string) => new Date(Date.parse(at) - REST_DAYS * 86_400_000).toISOString();
  const first = unnamed.map(({ at }) => at).sort()[0]!;
  const spent = db.select<{
    id: string;
    outlet_id: string;
    at: string;
    amount: number;
    description: string;
    event: BooksEvent;
    payment: string;
  }>(
    `SELECT id, outlet_id, at, amount, description, event, ${PAYMENT} AS payment FROM (${PAY_OUTS})
    WHERE at >= :since AND voided_at IS NULL ORDER BY at DESC`,
    { since: since(first) },
  );
  const back = db.select<PaidIn>(
    `SELECT s.outlet_id, m.created_at AS at, m.amount, m.reason AS description
    FROM till_movements m JOIN shifts s ON s.id = m.shift_id
    WHERE m.type = 'pay_in' AND m.purpose ->> '$.kind' IS NULL AND m.voided_at IS NULL AND m.created_at >= :since`,
    { since: since(first) },
  );
  const keyOf = ({ outlet_id, description }: Pick<PaidIn, 'outlet_id' | 'description'>) =>
    `${outlet_id} ${noteKey(description)}`;
  const [outOf, backOf] = [new Map(groups(spent, keyOf)), new Map(groups(back, keyOf))];
  return (paid: PaidIn) => {
    if (!noteKey(paid.description)) return undefined;
    const { at, amount } = paid;
    /** No more can be left of it than was taken. */
    const isLeftOf = (out: (typeof spent)[number]) => {
      const before = backOf.get(keyOf(paid))?.filter((each) => each.at >= out.at && each.at < at) ?? [];
      return out.amount >= amount + addAmounts(before.map((each) => each.amount));
    };
    return outOf.get(keyOf(paid))?.find((out) => out.at <= at && out.at >= since(at) && isLeftOf(out));
  };
}
