import { recordedBySource } from '@meradin/domain/shift/noncashReconciliation';
import { Amount, Id, IdOf, Time } from '@meradin/wire/fields';
import Type from 'typebox';
import type { PaymentRow } from '../bills/rows.ts';
import type { Db } from '../core/store/store.ts';
import { table } from '../core/store/table.ts';
import { shifts } from './shiftRows.ts';

/**
 * What a shift had been counted with, though nobody had paid it, or not by the way that was compared: its report stays, and
 * the books know better.
 */
export const mistakenPayments = table(
  'mistaken_payments',
  Type.Object({
    id: Id,
    payment_id: IdOf('payments'),
    shift_id: IdOf('shifts'),
    method: Type.String(),
    amount: Amount,
    created_at: Time,
  }),
  { indexes: [['shift_id']] },
);

export const mistakenIn = (db: Db, shift_id: string, method: string): number =>
  db.list(mistakenPayments, { shift_id, method }).reduce((sum, { amount }) => sum + amount, 0);

/**
 * The gateway says only after the close that so much came by a code. Whoever looked for it elsewhere lacked it, unless they
 * had just agreed.
 */
export function explainCount(db: Db, { id, method, shift_id }: PaymentRow, part: number): void {
  const { figures, noncash_counts = {} } = shift_id ? db.get(shifts, shift_id) : {};
  const found = noncash_counts[method];
  if (!shift_id || !figures || found === undefined) return;
  const missing = (recordedBySource(figures)[method] ?? 0) - found - mistakenIn(db, shift_id, method);
  const amount = Math.min(part, missing);
  if (amount > 0) db.insert(mistakenPayments, { payment_id: id, shift_id, method, amount });
}
