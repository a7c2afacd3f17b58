import { addAmounts } from '@meradin/domain/money/amounts';
import { storedValueMoves } from '../customers/storedValueRows.ts';
import type { ShiftMoney } from './shiftMoney.ts';
import type { ShiftSection } from './shiftSections.ts';

/** Why a shift may have taken more money than it sold goods for. */
export function memberBalances({ db, shift, payments }: ShiftMoney): ShiftSection {
  const methods = new Map(payments.map(({ id, method }) => [id, method]));
  const moves = db.list(storedValueMoves, { payment_id: [...methods.keys()] });
  const cashOuts = db.list(storedValueMoves, { shift_id: shift.id, kind: 'cash_out' });
  if (moves.length + cashOuts.length === 0) return {};
  const cashed_out = -addAmounts(cashOuts.map(({ paid_minor }) => paid_minor));
  const topUps = moves.filter(({ kind }) => kind === 'topup' || kind === 'topup_void');
  const topups_by_method: Record<string, number> = {};
  for (const { kind, payment_id, paid_minor } of topUps) {
    const method = kind === 'topup' ? methods.get(payment_id!)! : 'cash';
    topups_by_method[method] = (topups_by_method[method] ?? 0) + paid_minor;
  }
  const used = moves.filter((move) => !topUps.includes(move));
  return {
    fields: {
      saldo: {
        topups_by_method,
        bonus_given: addAmounts(topUps.map(({ amount_minor, paid_minor }) => amount_minor - paid_minor)),
        spent: -addAmounts(used.map(({ amount_minor }) => amount_minor)),
        cashed_out,
      },
    },
    ...(cashed_out > 0 && { cash: { saldoCashOut: -cashed_out } }),
  };
}
