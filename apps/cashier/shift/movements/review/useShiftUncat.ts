import { isUnclearPayOut } from '@meradin/domain/shift/payOuts';
import { useEffect, useMemo } from 'react';
import { resolveOrderId } from '../../../api/outbox/ids/serverIds';
import { isLocalShiftId } from '../../../api/shift/shifts';
import { refreshTillMovements } from '../../../api/shift/tillMovements';
import { useCan } from '../../../session/permissions/useCan';
import { useTillMovements } from '../useTillMovements';
import type { UnclearPayOut } from './reviewRows';

/** The pay-outs of a shift that nobody has explained, for whoever may do so; the first comes first. */
export function useShiftUncat(shiftId: string) {
  const mayExplain = useCan('cash.expense.classify');
  const rows = useTillMovements(shiftId);
  const unclear = useMemo(
    () => (mayExplain ? (rows ?? []).filter(isUnclearPayOut).reverse() : []),
    [rows, mayExplain],
  );
  const refresh = () => {
    const id = resolveOrderId(shiftId);
    if (!isLocalShiftId(id)) void refreshTillMovements(id);
  };
  // What the server has only just taken has no id of its own here yet.
  const isYoung = unclear.some(({ id }) => id.startsWith('local-'));
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each that comes
  useEffect(() => {
    if (isYoung) refresh();
  }, [isYoung]);
  const payOuts = useMemo(
    () =>
      unclear
        .filter(({ id, pending }) => !pending && !id.startsWith('local-'))
        .map(
          (row): UnclearPayOut => ({
            id: row.id,
            reason: row.reason,
            amount: row.amount,
            seq: row.seq ?? 0,
            at: row.created_at,
            actorName: row.actor_name ?? '',
            hasPhoto: row.has_receipt_photo ?? false,
            earlier: row.earlier,
          }),
        ),
    [unclear],
  );
  const spent = rows?.some(({ type, voided_at }) => type === 'pay_out' && !voided_at);
  return {
    /** There were some, and somebody has said of each what it was for. */
    isAllClear: mayExplain && spent === true && unclear.length === 0,
    count: unclear.length,
    amount: unclear.reduce((sum, row) => sum + row.amount, 0),
    payOuts,
    refresh,
  };
}
