import { addAmounts } from '@meradin/domain/money/amounts';
import type { OrderRow, PaymentRow } from '../bills/rows.ts';
import { storedValueMoves } from '../customers/storedValueRows.ts';
import type { ShiftMoney } from './shiftMoney.ts';
import type { ShiftSection } from './shiftSection.ts';

/** Why a shift may have taken more money than it sold goods for. */
export function memberBalances(
  { db, shift, payments }: ShiftMoney,
  _sold: readonly OrderRow[],
  until: string | null,
): ShiftSection {
  // Money that goes back may have come in an earlier shift.
  const sourceOf = ({ id, returns_payment_id }: PaymentRow) => returns_payment_id ?? id;
  const known = db.list(storedValueMoves, { payment_id: [...new Set(payments.map(sourceOf))] });
  const times = new Set(payments.map(({ processed_at }) => processed_at));
  const moves = known.filter(({ created_at }) => times.has(created_at));
  const cashOuts = db
    .list(storedValueMoves, { shift_id: shift.id, kind: 'cash_out' })
    .filter(({ created_at }) => !until || created_at <= until);
  if (moves.length + cashOuts.length === 0) return {};
  const paidOut = (moves: typeof cashOuts) => -addAmounts(moves.map(({ paid_minor }) => paid_minor));
  const cashed_out = paidOut(cashOuts);
  // What went before the drawer was counted for the opening was missing in that count already.
  const fromDrawer = paidOut(cashOuts.filter(({ created_at }) => created_at >= shift.opened_at));
  const topUps = moves.filter(({ kind }) => kind === 'topup' || kind === 'topup_void');
  const toppedUp = new Set(topUps.map(({ payment_id }) => payment_id));
  const paid = payments.filter((row) => toppedUp.has(sourceOf(row)));
  const topups_by_method: Record<string, number> = {};
  for (const { method, amount } of paid.filter((row) => row.amount > 0)) {
    topups_by_method[method] = (topups_by_method[method] ?? 0) + amount;
  }
  const sumOf = (wanted: string) =>
    addAmounts(moves.filter(({ kind }) => kind === wanted).map(({ amount_minor }) => amount_minor));
  return {
    fields: {
      saldo: {
        topups_by_method,
        bonus_given: addAmounts(topUps.map(({ amount_minor, paid_minor }) => amount_minor - paid_minor)),
        voided: -addAmounts(paid.filter(({ amount }) => amount < 0).map(({ amount }) => amount)),
        spent: -sumOf('spend'),
        refunded_to_saldo: sumOf('refund'),
        cashed_out,
      },
    },
    ...(fromDrawer > 0 && { cash: { saldoCashOut: -fromDrawer } }),
  };
}
