import { addAmounts } from '@meradin/domain/money/amounts';
import { leftOnBill } from '@meradin/domain/stock/supplierBill';
import type { DeliveryReturn } from '@meradin/wire/stock/deliveries';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import type { RowOf } from '../core/store/table.ts';
import { permit } from '../session/approvals.ts';
import { correctCash } from '../shift/correctCash.ts';
import { expenses } from '../shift/expenses.ts';
import { takeBackIntoDrawer } from '../shift/payFromDrawer.ts';
import { tillMovements } from '../shift/shiftRows.ts';
import type { stockReceipts } from './receipts.ts';
import { type Bill, correctBill, lowerBill, supplierInvoices } from './supplierInvoices.ts';
import { suppliers } from './suppliers.ts';

type Receipt = RowOf<typeof stockReceipts>;

export const billOf = (db: Db, { supplier_invoice_id: id }: Receipt): Bill | undefined =>
  db.find(supplierInvoices, id);

/** What the supplier is still owed: first for this delivery, then by its outlet; of each, whatever falls due first. */
export function owedBills(db: Db, receipt: Receipt): Bill[] {
  const { supplier_id, supplier_invoice_id, outlet_id } = receipt;
  const open = supplier_id
    ? db.list(supplierInvoices, { supplier_id, status: ['open', 'partial_paid'] }, { order: 'due_date' })
    : [];
  const nearness = (bill: Bill) =>
    bill.id === supplier_invoice_id ? 2 : bill.outlet_id === outlet_id ? 1 : 0;
  return open.sort((one, other) => nearness(other) - nearness(one));
}

/** What the drawer gave for it: that was written down with the goods, in the same moment. */
export function cashOf(db: Db, { outlet_id, user_id, received_at }: Receipt) {
  const [paid] = db.where(
    tillMovements,
    `type = 'pay_out' AND voided_at IS NULL AND created_at = :at AND actor_user_id = :user
      AND purpose ->> 'kind' = 'supplier_payment' AND purpose ->> 'supplier_invoice_id' IS NULL
      AND shift_id IN (SELECT id FROM shifts
        WHERE outlet_id = :outlet AND opened_at <= :at AND (closed_at IS NULL OR closed_at >= :at))`,
    { at: received_at, user: user_id, outlet: outlet_id },
  );
  return paid;
}

/** What came, and what of it went back, in rupiah. */
export interface DeliveryWorth {
  came: number;
  back: number;
}

/** The goods were worth something else. What had a total of its own, the bill or the cash, was right all the time. */
export function correctMoney(
  call: BusinessCall,
  receipt: Receipt,
  { before, after, hasCash }: { before: DeliveryWorth; after: DeliveryWorth; hasCash: boolean | undefined },
): void {
  const { db, publish } = call;
  if (before.came === after.came) return;
  const bill = billOf(db, receipt);
  if (bill?.total_minor === before.came) {
    const isForReturned = before.back > 0 && bill.cancelled_minor === before.back;
    correctBill(db, isForReturned ? { ...bill, cancelled_minor: after.back } : bill, after.came);
  }
  const [transfer] = db.list(expenses, { client_event_id: receipt.id, voided_at: null });
  if (transfer?.amount_minor === before.came) db.update(expenses, transfer.id, { amount_minor: after.came });
  const cash = cashOf(db, receipt);
  if (hasCash && cash?.amount === before.came) {
    permit(call, { subject: receipt.outlet_id, capability: 'cash.pay_out' });
    correctCash(db, cash.id, after.came);
  }
  publish(receipt.outlet_id, { kind: 'drawer_changed' });
}

/** What goes back is taken off what is owed, comes back as cash, or neither. */
export function settleReturn(
  call: BusinessCall,
  receipt: Receipt,
  { settles, rest }: Pick<DeliveryReturn, 'settles' | 'rest'>,
  amount: number,
): void {
  if (amount === 0 || settles === 'nothing') return;
  const { db, now, publish } = call;
  let left = amount;
  if (settles === 'bill') {
    const bills = owedBills(db, receipt);
    if (bills.length === 0) refuse(409, 'supplier_bill_settled');
    const owed = addAmounts(bills.map(leftOnBill));
    if (amount > owed && !rest) refuse(422, 'supplier_bill_overpaid', { details: { left: owed, amount } });
    for (const bill of bills) {
      const part = Math.min(left, leftOnBill(bill));
      if (part > 0) lowerBill(db, bill, part, now);
      left -= part;
    }
    publish(receipt.outlet_id, { kind: 'drawer_changed' });
  }
  if (left === 0 || (settles === 'bill' && rest !== 'drawer')) return;
  const { supplier_id } = receipt;
  const reason = supplier_id ? db.get(suppliers, supplier_id).name : '';
  const purpose = { kind: 'supplier_payment' as const, supplier_id };
  takeBackIntoDrawer(call, receipt.outlet_id, { amount: left, reason, purpose });
}
