import { orders, type PaymentRow, payments } from '../bills/rows.ts';
import { auditEvents } from '../core/audit.ts';
import type { Services } from '../core/services.ts';
import type { Db } from '../core/store/store.ts';
import { allTables } from '../core/store/table.ts';
import { cashDrawers } from './cashDrawers.ts';
import { shifts } from './shiftRows.ts';

/** Whatever moves cash names the shift whose drawer it was. What is only written down about a shift moves none. */
const movesCash = () =>
  allTables().filter(
    (table) => table !== auditEvents && table.columns.some(({ name }) => name === 'shift_id'),
  );

/** Every till at a drawer hears of what changes it, so that none shows a sum of before. */
export function tellOfDrawers({ store, events, reportFault }: Services): void {
  store.hear([shifts, cashDrawers, ...movesCash()], (written) => {
    try {
      const drawers = new Map<string, string>();
      for (const { tenantId, table, row, isNew } of written) {
        const db = store.business(tenantId!);
        if (table === payments && isNew && isPlainSale(db, row as PaymentRow)) continue;
        const outletId = outletOf(db, row);
        if (outletId) drawers.set(outletId, tenantId!);
      }
      for (const [outletId, tenantId] of drawers)
        events.publish({ tenantId, outletId, event: { kind: 'drawer_changed' } });
    } catch (error) {
      reportFault(error, 'telling of a drawer');
    }
  });
}

/** Sales come all the time. Tills hear of each as an order, and add them up themselves. */
const isPlainSale = (db: Db, { order_id, amount, deposit }: PaymentRow): boolean =>
  amount > 0 && !deposit && !db.find(orders, order_id)?.kind;

/** Where it moved. What a member spends names no place: its payment does. */
function outletOf(db: Db, row: { outlet_id?: string | null; shift_id?: string | null }): string | undefined {
  const shift = db.find(shifts, row.shift_id);
  return shift?.outlet_id ?? row.outlet_id ?? undefined;
}
