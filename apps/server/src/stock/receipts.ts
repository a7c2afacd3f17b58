import { Id, IdOf, Nullable, Time } from '@meradin/wire/fields';
import { GoodsReceipt } from '@meradin/wire/stock/inventory';
import { PurchaseOrderReceipt } from '@meradin/wire/stock/purchasing';
import Type from 'typebox';
import type { BusinessCall } from '../core/call.ts';
import type { Db } from '../core/store/store.ts';
import { type NewRow, type RowOf, table } from '../core/store/table.ts';
import { outlets } from '../outlet/outlets.ts';
import { allowed } from './allowed.ts';

/** Who took which delivery; the ledger has its goods. */
export const stockReceipts = table(
  'stock_receipts',
  Type.Object({
    id: Id,
    outlet_id: IdOf('outlets'),
    supplier_id: Type.Optional(IdOf('suppliers')),
    purchase_order_id: Type.Optional(IdOf('purchase_orders')),
    gr_number: Type.Optional(PurchaseOrderReceipt.properties.gr_number),
    /** What the supplier wants for it. */
    supplier_invoice_id: Type.Optional(IdOf('supplier_invoices')),
    /** Where it wasn't paid here, and somebody has said so. */
    paid_by: GoodsReceipt.properties.paid_by,
    note: GoodsReceipt.properties.note,
    user_id: IdOf('users'),
    approver_user_id: Nullable(IdOf('users')),
    received_at: Time,
  }),
  { indexes: [['outlet_id', 'received_at'], ['paid_by']] },
);
type Receipt = NewRow<RowOf<typeof stockReceipts>>;

/** Who pays is an outlet of this business, or none. */
export function refuseStranger(db: Db, paid_by: Receipt['paid_by']): void {
  if (paid_by && paid_by !== 'other') db.get(outlets, paid_by);
}

export function addReceipt(call: BusinessCall, about: Omit<Receipt, 'id' | 'user_id' | 'received_at'>) {
  const approver_user_id = allowed(call, about.outlet_id);
  const { db, user, now } = call;
  refuseStranger(db, about.paid_by);
  return db.insert(stockReceipts, { ...about, user_id: user.id, approver_user_id, received_at: now });
}
