import type { CustomerQuery, CustomerRecord, ListedCustomer } from '@meradin/wire/customers/customers';
import type { Db } from '../core/store/store.ts';
import { customers } from './rows.ts';

/** Whoever was here last comes first: that is who stands at the counter again. */
export function findCustomers(
  db: Db,
  { q = '', limit = 1000, debt, saldo, tier }: CustomerQuery,
): ListedCustomer[] {
  const text = q.trim().toLowerCase();
  const found = db.select<{ id: string }>(
    `SELECT customers.id FROM customers
     WHERE archived_at IS NULL
       AND (:text = '' OR instr(lower(name || ' ' || COALESCE(phone, '') || ' ' || COALESCE(email, '')), :text) > 0
         OR (:digits <> '' AND instr(COALESCE(phone, ''), :digits) > 0)
         OR (:digits <> '' AND customers.id IN (
           SELECT merged_into FROM customers WHERE merged_into IS NOT NULL AND instr(phone, :digits) > 0)))
       AND (:tier = '' OR lower(tier) = :tier)
       AND (:debt = 0 OR customers.id IN (SELECT customer_id FROM debts WHERE paid_minor < amount_minor))
       AND (:saldo = 0 OR customers.id IN
         (SELECT customer_id FROM stored_value_moves GROUP BY customer_id HAVING SUM(amount_minor) > 0))
     ORDER BY COALESCE((SELECT MAX(opened_at) FROM orders WHERE customer_id = customers.id), customers.created_at) DESC,
       name LIMIT :limit`,
    {
      text,
      digits: numberIn(text),
      tier: tier?.trim().toLowerCase() ?? '',
      debt: Number(debt ?? false),
      saldo: Number(saldo ?? false),
      limit,
    },
  );
  return listed(
    db,
    found.map(({ id }) => id),
  );
}

/** In the order of the ids. */
export function listed(db: Db, ids: string[]): ListedCustomer[] {
  const rows = new Map(db.list(customers, { id: ids }).map((row) => [row.id, row]));
  const ofEach = <Found>(found: string) =>
    new Map(
      db
        .select<Found & { customer_id: string }>(
          `SELECT customer_id, ${found}
           WHERE customer_id IN (SELECT value FROM json_each(:ids)) GROUP BY customer_id`,
          { ids: JSON.stringify(ids) },
        )
        .map((row) => [row.customer_id, row]),
    );
  const debts = ofEach<{ owed: number; since: string | null }>(
    `SUM(amount_minor - paid_minor) AS owed,
     MIN(CASE WHEN paid_minor < amount_minor THEN created_at END) AS since FROM debts`,
  );
  const saved = ofEach<{ balance: number }>('SUM(amount_minor) AS balance FROM stored_value_moves');
  return ids.flatMap((id) => {
    const row = rows.get(id);
    if (!row) return [];
    const { owed = 0, since } = debts.get(id) ?? {};
    return {
      ...row,
      open_debt_amount_minor: owed,
      open_debt_since: since ?? undefined,
      stored_value_balance_minor: saved.get(id)?.balance || undefined,
    };
  });
}

/** What somebody has bought since they are known. Friends who pay apart were here once, and money for a debt is no visit. */
export function summaryOf(db: Db, customer: string): CustomerRecord['summary'] {
  const [found] = db.select<CustomerRecord['summary']>(
    `SELECT COUNT(DISTINCT COALESCE(split_from, id)) AS order_count,
       -- What was left here or ordered ahead brings them back on the day on which they fetch it.
       MAX(CASE WHEN titipan IS NULL THEN opened_at ELSE COALESCE(closed_at, opened_at) END) AS last_visit_at,
       COALESCE(SUM(grand_total), 0) - COALESCE((SELECT SUM(amount) FROM refunds WHERE order_id IN
         (SELECT id FROM orders WHERE customer_id = :customer AND status = 'closed' AND kind IS NULL)), 0)
         AS lifetime_net_spend_minor
     FROM orders WHERE customer_id = :customer AND status = 'closed' AND kind IS NULL`,
    { customer },
  );
  return found!;
}

/** People type 0812…, 62812… or with blanks; what is stored begins with +62. */
function numberIn(text: string): string {
  const digits = /^[\d\s+().-]+$/.test(text) ? text.replace(/\D/g, '') : '';
  return digits.length >= 4 ? digits.replace(/^(0|62)/, '') : '';
}
