import { orders, type PaymentRow, payments } from '../bills/rows.ts';
import type { Services } from '../core/services.ts';
import type { Db } from '../core/store/store.ts';
import { storedValueMoves } from '../customers/storedValueRows.ts';
import { staffPayouts } from '../service/commissionRows.ts';
import { cashDrawers } from './cashDrawers.ts';
import { expenses } from './expenses.ts';
import { shiftDevices, shifts, tillMovements } from './shiftRows.ts';

/** All that changes what a drawer should hold stands in one of these. */
const CASH = [
  shifts,
  shiftDevices,
  cashDrawers,
  payments,
  tillMovements,
  expenses,
  staffPayouts,
  storedValueMoves,
];

/** Whatever moves cash, every till at that drawer hears of it, so that none shows a sum of before. */
export function tellOfDrawers({ store, events, reportFault }: Services): void {
  store.hear(CASH, (written) => {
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
  const shift = row.shift_id ? db.find(shifts, row.shift_id) : undefined;
  return shift?.outlet_id ?? row.outlet_id ?? undefined;
}
