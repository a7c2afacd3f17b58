import type { MissingVoucher } from '@meradin/wire/bills/bills';
import { RedeemVoucher, Voucher } from '@meradin/wire/customers/vouchers';
import { IdOf, LooseId, Nullable } from '@meradin/wire/fields';
import Type from 'typebox';
import { type OrderRow, orders } from '../bills/rows.ts';
import { auditEvents, recordAudit } from '../core/audit.ts';
import type { Callers } from '../core/callers.ts';
import { type RefusalDetails, refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { type RowOf, table } from '../core/store/table.ts';

export const vouchers = table(
  'vouchers',
  Type.Object({
    ...Voucher.properties,
    redeemed_order_id: Nullable(IdOf('orders')),
    /** Those that were made in one go have the same. */
    batch: Nullable(LooseId),
  }),
  { unique: [['code']], indexes: [['redeemed_order_id']] },
);
export type VoucherRow = RowOf<typeof vouchers>;

const who: Callers = { canWithPin: 'sales.payment.take' };

export const voucherRoutes = resource('vouchers', (route) => {
  route.get('/v1/vouchers/:code', { who, answer: Voucher }, ({ db, params, now }) => {
    const {
      redeemed_order_id: _order,
      batch: _batch,
      ...voucher
    } = voucherBy(db, params.code) ?? refuse(404, 'voucher_not_found');
    const hasExpired = voucher.status === 'unused' && voucher.valid_to !== null && voucher.valid_to < now;
    return hasExpired ? { ...voucher, status: 'expired' as const } : voucher;
  });

  route.post('/v1/vouchers/:code/redeem', { who, fromQueue: true, body: RedeemVoucher }, (call) => {
    const { db, params, body, now } = call;
    const order = db.get(orders, body.order_id);
    const fault = spendVoucher(db, params.code, order, order.closed_at ?? now);
    if (fault) refuse(fault.code === 'not_found' ? 404 : 422, fault.code, fault.details);
  });
});

/** Codes are printed in capitals and typed in any way. */
const voucherBy = (db: Db, code: string): VoucherRow | undefined =>
  db.first(vouchers, { code: code.trim().toUpperCase() });

interface VoucherFault {
  code: 'not_found' | 'voucher_used' | 'voucher_expired' | 'voucher_value_exceeded';
  details?: RefusalDetails;
}

/** Uses a voucher up for a bill. Doing so again for the same bill changes nothing. */
function spendVoucher(db: Db, code: string, order: OrderRow, at: string): VoucherFault | null {
  const voucher = voucherBy(db, code);
  if (!voucher) return { code: 'not_found' };
  if (voucher.redeemed_order_id === order.id) return null;
  if (voucher.status !== 'unused') return { code: 'voucher_used', details: { reason: voucher.status } };
  if ((voucher.valid_from ?? at) > at || at > (voucher.valid_to ?? at)) return { code: 'voucher_expired' };
  db.update(vouchers, voucher.id, { status: 'used', redeemed_order_id: order.id });
  return null;
}

/**
 * Redeems the voucher that a bill is paid with, in one go with the bill. One that comes out of a till's queue was
 * paid long ago: it is never refused for its voucher, the owner learns that the value is missing.
 */
export function payWithVoucher(
  db: Db,
  order: OrderRow,
  { code = '', amount, isPaid }: { code: string | undefined; amount: number; isPaid: boolean },
): void {
  const value = voucherBy(db, code)?.value_minor ?? 0;
  const fault =
    spendVoucher(db, code, order, order.closed_at ?? order.updated_at) ??
    (amount > value ? { code: 'voucher_value_exceeded' as const, details: { value_minor: value } } : null);
  if (!fault) return;
  if (!isPaid) refuse(422, fault.code === 'not_found' ? 'voucher_not_found' : fault.code, fault.details);
  recordAudit(db, {
    event_type: 'voucher_value_missing',
    order_id: order.id,
    payload_summary: fault.code,
    details: { code, amount, value },
  });
}

/** What the till that queued the payment has to tell whoever took the voucher. */
export function missingVoucher(db: Db, { id: order_id }: OrderRow): MissingVoucher | undefined {
  const event = db.first(auditEvents, { order_id, event_type: 'voucher_value_missing' });
  if (!event) return undefined;
  const { code, amount, value } = event.details as { code: string; amount: number; value: number };
  const isWorthLess = event.payload_summary === 'voucher_value_exceeded';
  return { code, missing_minor: isWorthLess ? amount - value : amount };
}

/** A bill that was taken back gives its vouchers free again. */
export function releaseVouchers(db: Db, order: OrderRow): void {
  for (const { id } of db.list(vouchers, { redeemed_order_id: order.id })) {
    db.update(vouchers, id, { status: 'unused', redeemed_order_id: null });
  }
}
