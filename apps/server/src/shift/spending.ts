import {
  Classify,
  ClassifyAnswer,
  type ClassifyResult,
  PengeluaranPage,
  PengeluaranQuery,
} from '@meradin/wire/shift/spending';
import type { MovementPurpose } from '@meradin/wire/shift/tillMovements';
import { recordAudit } from '../core/audit.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { worksAt } from '../core/rights.ts';
import { spanOf } from '../reports/salesReports.ts';
import { payInvoice, takeBackPayment } from '../stock/supplierInvoices.ts';
import { purposeChanges } from './purposeChanges.ts';
import { purposeToBook } from './purposes.ts';
import { shifts, tillMovements } from './shiftRows.ts';
import { spendingPage } from './spendingLedger.ts';

const PAGE = 500;

export const spendingRoutes = resource('spending', (route) => {
  route.get(
    '/v1/pengeluaran/entries',
    { who: { can: 'cash.expense.classify' }, query: PengeluaranQuery, answer: PengeluaranPage },
    (call) => {
      const { limit = PAGE, cursor } = call.query;
      return spendingPage(call.db, spanOf(call, call.query), { limit, cursor, now: call.now });
    },
  );

  route.post(
    '/v1/pengeluaran/classify',
    { who: { can: 'cash.expense.classify' }, body: Classify, answer: ClassifyAnswer },
    (call) => {
      const { purpose, reason = '', items } = call.body;
      if (purpose.kind === 'not_happened') {
        if (reason.trim().length < 3) refuse(422, 'reason_missing');
        return { results: items.map((item) => explain(call, item, null, reason.trim())) };
      }
      const said = purposeToBook(call, 'pay_out', purpose)!;
      return { results: items.map((item) => explain(call, item, said)) };
    },
  );
});

/** Without a purpose it never happened. */
function explain(
  call: BusinessCall,
  { till_movement_id, expected_seq }: Classify['items'][number],
  purpose: MovementPurpose | null,
  reason = '',
): ClassifyResult {
  const { db, user, now } = call;
  const answer = (status: ClassifyResult['status'], seq?: number) => ({ till_movement_id, status, seq });
  const movement = db.find(tillMovements, till_movement_id);
  const shift = movement && db.get(shifts, movement.shift_id);
  if (!shift || !worksAt(user, shift.outlet_id)) return answer('movement_unknown');
  const { type, amount, seq: known = 0 } = movement;
  if (type !== 'pay_out') return answer('not_a_pay_out');
  if (known !== expected_seq) return answer('classification_changed', known);
  if (movement.voided_at) return answer('movement_not_happened');

  const seq = known + 1;
  takeBackPayment(db, { amount, supplier_invoice_id: movement.purpose?.supplier_invoice_id });
  if (purpose) {
    payInvoice(call, { amount, supplier_invoice_id: purpose.supplier_invoice_id, shift_id: shift.id });
    db.update(tillMovements, movement.id, { purpose, seq });
  } else {
    const undone = { voided_at: now, voided_by_user_id: user.id, void_reason: reason };
    db.update(tillMovements, movement.id, { seq, ...undone });
    recordAudit(db, {
      event_type: 'pay_out_not_happened',
      outlet_id: shift.outlet_id,
      // A report that is printed says nothing of it.
      shift_id: shift.closed_at ? null : shift.id,
      actor_user_id: user.id,
      payload_summary: reason,
      details: { amount, till_movement_id },
    });
  }
  const before = movement.purpose && { before: movement.purpose };
  db.insert(purposeChanges, { till_movement_id, seq, purpose, ...before, actor_user_id: user.id });
  return answer('ok', seq);
}
