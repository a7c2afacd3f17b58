import type { Db } from '../core/store/store.ts';

/** "PO-0013" after "PO-0012". People may have given numbers of their own in between. */
export function nextNumber(
  db: Db,
  prefix: 'PO' | 'TB',
  ...[table, field]: ['purchase_orders', 'po_number'] | ['supplier_invoices', 'invoice_number']
): string {
  const [last] = db.select<{ n: number | null }>(
    `SELECT MAX(CAST(SUBSTR(${field}, 4) AS INTEGER)) AS n FROM ${table} WHERE ${field} GLOB :shape`,
    { shape: `${prefix}-[0-9]*` },
  );
  return `${prefix}-${String((last?.n ?? 0) + 1).padStart(4, '0')}`;
}
