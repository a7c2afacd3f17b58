import { isUnclearPayOut, noteKey } from '@meradin/domain/shift/payOuts';
import type { RefusalCode } from '@meradin/wire/refusalCodes';
import type { EarlierPurpose, MovementPurpose, TillMovementType } from '@meradin/wire/shift/tillMovements';
import type { BusinessCall } from '../core/call.ts';
import { users } from '../core/identity.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import { serviceStaff } from '../service/serviceStaff.ts';
import { supplierInvoices } from '../stock/supplierInvoices.ts';
import { suppliers } from '../stock/suppliers.ts';
import { isExpenseCategory } from './expenseCategories.ts';

const TYPE_OF: Record<MovementPurpose['kind'], TillMovementType> = {
  expense: 'pay_out',
  transfer: 'pay_out',
  staff_advance: 'pay_out',
  supplier_payment: 'pay_out',
  staff_advance_repayment: 'pay_in',
  owner_capital: 'pay_in',
  opening_float: 'pay_in',
};

/** Refuses a purpose that makes no sense. Out of a queue the cash has moved: what for can still be said later. */
export function purposeToBook(
  { db, isFromQueue }: BusinessCall,
  type: TillMovementType,
  purpose: MovementPurpose | undefined,
): MovementPurpose | undefined {
  const fault = purpose && faultOf(db, type, purpose);
  if (!fault) return purpose;
  return isFromQueue ? undefined : refuse(422, fault);
}

function faultOf(db: Db, type: TillMovementType, purpose: MovementPurpose): RefusalCode | undefined {
  const { kind, staff_user_id, service_staff_id, person_name, category_id } = purpose;
  if (TYPE_OF[kind] !== type) return 'purpose_mismatch';
  if (kind === 'staff_advance' || kind === 'staff_advance_repayment') {
    const isKnown = staff_user_id
      ? db.find(users, staff_user_id)
      : service_staff_id
        ? db.find(serviceStaff, service_staff_id)
        : person_name?.trim();
    return isKnown ? undefined : 'person_missing';
  }
  if (kind === 'expense') {
    return category_id && !isExpenseCategory(category_id) ? 'expense_category_unknown' : undefined;
  }
  const { supplier_id, supplier_invoice_id } = purpose;
  const isStrange =
    (supplier_id && !db.find(suppliers, supplier_id)) ||
    (supplier_invoice_id && !db.find(supplierInvoices, supplier_invoice_id));
  return isStrange ? 'supplier_bill_unknown' : undefined;
}

const MEMORY_DAYS = 90;

/** What cash with the same note was for the last time. Looks nothing up before the first unclear one. */
export function earlierPurposes(db: Db, now: string) {
  let known: Map<string, EarlierPurpose> | undefined;
  return (movement: Parameters<typeof isUnclearPayOut>[0] & { reason: string }) => {
    if (!isUnclearPayOut(movement)) return undefined;
    known ??= readEarlier(db, now);
    return known.get(noteKey(movement.reason));
  };
}

function readEarlier(db: Db, now: string): Map<string, EarlierPurpose> {
  const since = new Date(Date.parse(now) - MEMORY_DAYS * 86_400_000).toISOString();
  const rows = db.select<{ reason: string; purpose: string; at: string }>(
    `SELECT reason, purpose, MAX(created_at) AS at FROM till_movements
    WHERE type = 'pay_out' AND created_at >= :since AND voided_at IS NULL
      AND (purpose ->> 'category_id' IS NOT NULL OR purpose ->> 'kind' IN ('transfer', 'staff_advance'))
    GROUP BY reason ORDER BY at`,
    { since },
  );
  const known = rows.map(({ reason, purpose, at }) => [
    noteKey(reason),
    { purpose: JSON.parse(purpose) as MovementPurpose, at },
  ]);
  const byNote = new Map(known as [string, EarlierPurpose][]);
  byNote.delete('');
  return byNote;
}
