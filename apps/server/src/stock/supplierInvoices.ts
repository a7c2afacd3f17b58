import { leftOnBill } from '@meradin/domain/stock/supplierBill';
import { IdOf, Time } from '@meradin/wire/fields';
import {
  CancelSupplierInvoice,
  NewSupplierInvoice,
  SupplierInvoice,
  SupplierInvoiceList,
} from '@meradin/wire/stock/purchasing';
import Type from 'typebox';
import { recordAudit } from '../core/audit.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { type RowOf, table } from '../core/store/table.ts';
import { outlets } from '../outlet/outlets.ts';
import { permit } from '../session/approvals.ts';
import { nextNumber } from './nextNumber.ts';
import { suppliers } from './suppliers.ts';

export const supplierInvoices = table(
  'supplier_invoices',
  Type.Object({
    ...SupplierInvoice.properties,
    /** Where its goods came in, or else where it was written down. */
    outlet_id: IdOf('outlets'),
    // Earlier bills don't know when they were written down.
    created_at: Type.Optional(Time),
    /** Since when some of it isn't owed. */
    cancelled_at: Type.Optional(Time),
    is_from_before: NewSupplierInvoice.properties.is_from_before,
  }),
  {
    isShared: true,
    indexes: [['status']],
    steps: {
      'bills belong to an outlet': `UPDATE supplier_invoices SET outlet_id = COALESCE(
        (SELECT came.outlet_id FROM stock_receipts came
          WHERE came.tenant_id = supplier_invoices.tenant_id AND came.supplier_invoice_id = supplier_invoices.id),
        (SELECT first.id FROM outlets first
          WHERE first.tenant_id = supplier_invoices.tenant_id ORDER BY first.rowid LIMIT 1), '')`,
      // Of goods that turned out never to have come, one rupiah had stayed.
      'nobody is owed a single rupiah': `UPDATE supplier_invoices SET total_minor = 0, status = 'cancelled'
        WHERE total_minor = 1 AND paid_minor = 0 AND status = 'open'`,
    },
  },
);

const who = { canWithPin: 'cash.pay_out' } as const;

export const supplierInvoiceRoutes = resource('supplier_invoices', (route) => {
  route.get('/v1/purchasing/invoices', { who, answer: SupplierInvoiceList }, ({ db }) => ({
    supplier_invoices: db.list(supplierInvoices, { status: ['open', 'partial_paid'] }, { order: 'due_date' }),
  }));

  route.post(
    '/v1/purchasing/invoices',
    { who, body: NewSupplierInvoice, answer: SupplierInvoice },
    ({ db, body: { client_event_id: _, ...invoice } }) => {
      db.get(suppliers, invoice.supplier_id);
      const invoice_number =
        invoice.invoice_number?.trim() || nextNumber(db, 'TB', 'supplier_invoices', 'invoice_number');
      // Earlier tills don't say where they are.
      const outlet_id = invoice.outlet_id ? db.get(outlets, invoice.outlet_id).id : db.list(outlets)[0]!.id;
      return db.insert(supplierInvoices, {
        ...invoice,
        outlet_id,
        invoice_number,
        status: 'open',
        paid_minor: 0,
      });
    },
  );

  route.post(
    '/v1/purchasing/invoices/:supplier_invoice_id/cancel',
    { who: { asks: 'cash.pay_out' }, body: CancelSupplierInvoice, answer: SupplierInvoice },
    (call) => {
      const { db, params, user, now } = call;
      const bill = db.get(supplierInvoices, params.supplier_invoice_id);
      const approval = permit(call, { capability: 'cash.pay_out', subject: bill.id });
      const left = leftOnBill(bill);
      if (left <= 0) refuse(409, 'supplier_bill_settled');
      recordAudit(db, {
        event_type: 'supplier_bill_cancelled',
        actor_user_id: user.id,
        approver_user_id: approval?.approver.id,
        payload_summary: bill.invoice_number,
        details: { supplier_invoice_id: bill.id, amount: left },
      });
      return lowerBill(db, bill, left, now);
    },
  );
});

export type Bill = RowOf<typeof supplierInvoices>;

function change(db: Db, bill: Bill, by: Partial<Bill>): Bill {
  const next = { ...bill, ...by };
  const isPaid = next.paid_minor > 0;
  const isSettled = leftOnBill(next) <= 0;
  const settled = isPaid ? 'paid' : 'cancelled';
  return db.update(supplierInvoices, bill.id, {
    ...by,
    status: isSettled ? settled : isPaid ? 'partial_paid' : 'open',
  });
}

/** Some of it isn't owed after all. */
export const lowerBill = (db: Db, bill: Bill, by: number, at: string): Bill =>
  change(db, bill, { cancelled_minor: (bill.cancelled_minor ?? 0) + by, cancelled_at: at });

/** It was written down with a wrong total. What was paid or cancelled of it stays. */
export const correctBill = (db: Db, bill: Bill, total_minor: number): Bill =>
  change(db, bill, {
    cancelled_minor: bill.cancelled_minor,
    total_minor: Math.max(total_minor, bill.paid_minor + (bill.cancelled_minor ?? 0)),
  });

interface Payment {
  amount: number;
  supplier_invoice_id?: string | undefined;
  /** Whose drawer it came out of. */
  shift_id?: string;
}

/**
 * What was paid for a bill. Nobody pays more than is owed, but what was paid without a connection is gone: the owner
 * sees by how much it was too much.
 */
export function payInvoice({ db, isFromQueue }: BusinessCall, payment: Payment): void {
  const { amount, supplier_invoice_id, shift_id } = payment;
  if (!supplier_invoice_id) return;
  const bill = db.get(supplierInvoices, supplier_invoice_id);
  const left = leftOnBill(bill);
  if (amount > left) {
    const details = { supplier_invoice_id, left, amount };
    if (!isFromQueue) refuse(422, 'supplier_bill_overpaid', { details });
    recordAudit(db, { event_type: 'supplier_bill_overpaid', shift_id, details });
  }
  change(db, bill, { paid_minor: bill.paid_minor + amount });
}

/** The money was for something else after all, or never left. */
export function takeBackPayment(db: Db, { amount, supplier_invoice_id }: Payment): void {
  const bill = db.find(supplierInvoices, supplier_invoice_id);
  if (bill) change(db, bill, { paid_minor: Math.max(0, bill.paid_minor - amount) });
}
