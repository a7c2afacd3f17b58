import { payments } from '../bills/rows.ts';
import type { SampleShop } from './sampleShop.ts';

/** A guest of yesterday has their money back through QRIS, which nobody has recorded yet. */
export function addGatewayReturn({ db, now }: SampleShop): void {
  const [sale] = db.select<{ id: string }>(
    `SELECT payments.id FROM payments JOIN orders ON orders.id = payments.order_id
    WHERE kind IS NULL AND method = 'qris' AND amount = grand_total AND closed_at < :now ORDER BY closed_at DESC LIMIT 1`,
    { now: now.toISOString() },
  );
  if (sale) db.update(payments, sale.id, { gateway_returned: db.get(payments, sale.id).amount });
}
