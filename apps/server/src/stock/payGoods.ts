import type { GoodsPayment } from '@meradin/wire/stock/inventory';
import type { BusinessCall } from '../core/call.ts';
import { refuseRight } from '../core/mayCall.ts';
import { refuse } from '../core/refusal.ts';
import { businessDate } from '../outlet/businessDate.ts';
import { outlets } from '../outlet/outlets.ts';
import { expenseCategories } from '../shift/expenseCategories.ts';
import { expenses } from '../shift/expenses.ts';
import { payFromDrawer } from '../shift/payFromDrawer.ts';
import { nextNumber } from './nextNumber.ts';
import { stockReceipts } from './receipts.ts';
import { supplierInvoices } from './supplierInvoices.ts';
import { suppliers } from './suppliers.ts';

/** Books the money in the same go as the goods: an answer that gets lost makes neither of them twice. */
export function payGoods(
  call: BusinessCall,
  { id, outlet_id, supplier_id }: { id: string; outlet_id: string; supplier_id?: string | undefined },
  payment: GoodsPayment | undefined,
): void {
  if (!payment) return;
  const { db, user, can, now } = call;
  const { from, total_minor, due_date, reason = '' } = payment;
  const supplier = supplier_id ? db.get(suppliers, supplier_id) : undefined;
  if (from === 'drawer') {
    const purpose = { kind: 'supplier_payment' as const, supplier_id };
    payFromDrawer(call, outlet_id, {
      amount: total_minor,
      reason: supplier?.name ?? reason,
      purpose,
    });
    return;
  }
  if (from === 'bank') {
    if (!can('sales.payment.take') && !can('expense.plan.manage')) refuseRight('sales.payment.take');
    db.insert(expenses, {
      outlet_id,
      category: 'bahan',
      category_id: expenseCategories.find(({ key }) => key === 'bahan')!.id,
      amount_minor: total_minor,
      note: supplier?.name ?? reason,
      payment_source: 'bank',
      actor_user_id: user.id,
      paid_at: now,
      // By which the delivery finds it again.
      client_event_id: id,
    });
    return;
  }
  const bill = db.insert(supplierInvoices, {
    outlet_id,
    supplier_id: supplier?.id ?? refuse(422, 'supplier_missing'),
    invoice_number: nextNumber(db, 'TB', 'supplier_invoices', 'invoice_number'),
    total_minor,
    paid_minor: 0,
    status: 'open',
    due_date: due_date ?? businessDate(db.get(outlets, outlet_id), now),
  });
  db.update(stockReceipts, id, { supplier_invoice_id: bill.id });
}
