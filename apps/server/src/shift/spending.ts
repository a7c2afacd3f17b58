/*
 * Answers pages of money spent and takes corrections to pay-outs in batches: what the cash was
 * for, or that it never left the drawer. The purpose or reason is settled once per request; then
 * each item is checked and answered by itself, so a stale item gets its own status while the
 * others still go through. Both kinds of correction take the old payment off its supplier invoice,
 * raise the movement's seq by one and insert a change row, and the next correction has to name
 * that new seq.
 */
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
import type { RowOf } from '../core/store/table.ts';
import { spanOf } from '../reports/salesReports.ts';
import { payInvoice, takeBackPayment } from '../stock/supplierInvoices.ts';
import { undoKept } from './expenses.ts';
import { purposeChanges } from './purposeChanges.ts';
import { purposeToBook } from './purposes.ts';
import { addUpAnew, shifts, tillMovements } from './shiftRows.ts';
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
        // Spaces don't count towards the three characters: "  ab " is refused, and that before any
        // item is touched.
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
  const { db, user } = call;
  const answer = (status: ClassifyResult['status'], seq?: number) => ({ till_movement_id, status, seq });
  const movement = db.find(tillMovements, till_movement_id);
  const shift = movement && db.get(shifts, movement.shift_id);
  // An unknown id and a pay-out at an outlet where the user doesn't work get the same answer, so
  // the answer doesn't tell that the movement exists.
  if (!shift || !worksAt(user, shift.outlet_id)) return answer('movement_unknown');
  const { type, amount, seq: known = 0 } = movement;
  if (type !== 'pay_out') return answer('not_a_pay_out');
  // Two people who both saw seq 0 can't overwrite each other: the first makes it 1, the second is
  // told 1 and changes nothing. This goes before the check for voided_at, as undoing raises seq
  // too.
  if (known !== expected_seq) return answer('classification_changed', known);
  if (movement.voided_at) return answer('movement_not_happened');

  if (!purpose) return answer('ok', undoPayOut(call, movement, { reason }).seq);

  const seq = known + 1;
  // The old payment goes first, so that naming the same invoice again doesn't count the amount
  // twice. Either id is undefined where that purpose has no invoice.
  takeBackPayment(db, { amount, supplier_invoice_id: movement.purpose?.supplier_invoice_id });
  payInvoice(call, { amount, supplier_invoice_id: purpose.supplier_invoice_id, shift_id: shift.id });
  // It was for something else, so what had fallen due is still to be paid.
  const isOther = purpose.category_id !== movement.purpose?.category_id;
  // A correction within the same category leaves recurring as it is. Two purposes without a
  // category compare as equal here too.
  db.update(tillMovements, movement.id, { purpose, seq, ...(isOther && { recurring: null }) });
  noteChange(call, movement, { seq, purpose });
  return answer('ok', seq);
}

/** Nobody has taken the cash: it is in the drawer. */
export function undoPayOut(
  call: BusinessCall,
  movement: RowOf<typeof tillMovements>,
  { reason = '', approver_user_id = null }: { reason?: string; approver_user_id?: string | null },
): RowOf<typeof tillMovements> {
  const { db, user, now } = call;
  const { id, amount, seq: known = 0 } = movement;
  const shift = db.get(shifts, movement.shift_id);
  const seq = known + 1;
  takeBackPayment(db, { amount, supplier_invoice_id: movement.purpose?.supplier_invoice_id });
  const undone = { voided_at: now, voided_by_user_id: user.id, void_reason: reason };
  recordAudit(db, {
    event_type: 'pay_out_not_happened',
    outlet_id: shift.outlet_id,
    // A report that is printed says nothing of it.
    shift_id: shift.closed_at ? null : shift.id,
    actor_user_id: user.id,
    approver_user_id,
    payload_summary: reason,
    details: { amount, till_movement_id: id },
  });
  noteChange(call, movement, { seq, purpose: null });
  undoKept(call, movement.client_event_id, { reason, approver_user_id });
  addUpAnew(db, shift);
  // The row keeps its purpose and amount; only the change row carries null. The ledger can
  // therefore still show what an undone pay-out had been said to be.
  return db.update(tillMovements, id, { seq, ...undone });
}

function noteChange(
  { db, user }: BusinessCall,
  { id: till_movement_id, purpose: before }: RowOf<typeof tillMovements>,
  said: { seq: number; purpose: MovementPurpose | null },
): void {
  // The column before is left out when nothing had been said until now.
  db.insert(purposeChanges, { till_movement_id, ...said, ...(before && { before }), actor_user_id: user.id });
}
