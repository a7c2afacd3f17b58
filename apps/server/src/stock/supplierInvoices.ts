import { Time } from '@meradin/wire/fields';
import type { MovementPurpose, NewTillMovement } from '@meradin/wire/shift/tillMovements';
import { NewSupplierInvoice, SupplierInvoice, SupplierInvoiceList } from '@meradin/wire/stock/purchasing';
import Type from 'typebox';
import { recordAudit } from '../core/audit.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { table } from '../core/store/table.ts';
import { suppliers } from './suppliers.ts';

export const supplierInvoices = table(
  'supplier_invoices',
  // Earlier bills don't know when they were written down.
  Type.Object({ ...SupplierInvoice.properties, created_at: Type.Optional(Time) }),
  { indexes: [['status']] },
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
      return db.insert(supplierInvoices, { ...invoice, status: 'open', paid_minor: 0 });
    },
  );
});

/**
 * What was paid out of the drawer for a bill. Nobody pays more than is owed, but what was paid without a connection is
 * gone: the owner sees by how much it was too much.
 */
export function payInvoice(
  { db, isFromQueue }: BusinessCall,
  { id: shift_id }: { id: string },
  { amount, purpose }: Pick<NewTillMovement, 'amount' | 'purpose'>,
): void {
  if (!purpose?.supplier_invoice_id) return;
  const { id, total_minor, paid_minor } = db.get(supplierInvoices, purpose.supplier_invoice_id);
  const paid = paid_minor + amount;
  if (paid > total_minor) {
    const details = { supplier_invoice_id: id, left: total_minor - paid_minor, amount };
    if (!isFromQueue) refuse(422, 'supplier_bill_overpaid', { details });
    recordAudit(db, { event_type: 'supplier_bill_overpaid', shift_id, details });
  }
  const status = paid >= total_minor ? 'paid' : 'partial_paid';
  db.update(supplierInvoices, id, { paid_minor: paid, status });
}

/** The cash was for something else after all, or never left. */
export function takeBackPayment(
  db: Db,
  { amount, purpose }: { amount: number; purpose: MovementPurpose },
): void {
  const bill = purpose.supplier_invoice_id && db.find(supplierInvoices, purpose.supplier_invoice_id);
  if (!bill) return;
  const paid_minor = Math.max(0, bill.paid_minor - amount);
  const status = paid_minor === 0 ? 'open' : paid_minor < bill.total_minor ? 'partial_paid' : 'paid';
  db.update(supplierInvoices, bill.id, { paid_minor, status });
}
