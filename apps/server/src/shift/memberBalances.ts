import { addAmounts } from '@meradin/domain/money/amounts';
import { storedValueMoves } from '../customers/storedValueRows.ts';
import type { ShiftMoney } from './shiftMoney.ts';
import type { ShiftSection } from './shiftSections.ts';

/** Why a shift may have taken more money than it sold goods for. */
export function memberBalances({ db, payments }: ShiftMoney): ShiftSection {
  const methods = new Map(payments.map(({ id, method }) => [id, method]));
  const moves = db.list(storedValueMoves, { payment_id: [...methods.keys()] });
  if (moves.length === 0) return {};
  const topUps = moves.filter(({ kind }) => kind === 'topup' || kind === 'topup_void');
  const topups_by_method: Record<string, number> = {};
  for (const { payment_id, paid_minor } of topUps) {
    const method = methods.get(payment_id)!;
    topups_by_method[method] = (topups_by_method[method] ?? 0) + paid_minor;
  }
  const used = moves.filter((move) => !topUps.includes(move));
  return {
    fields: {
      saldo: {
        topups_by_method,
        bonus_given: addAmounts(topUps.map(({ amount_minor, paid_minor }) => amount_minor - paid_minor)),
        spent: -addAmounts(used.map(({ amount_minor }) => amount_minor)),
      },
    },
  };
}
