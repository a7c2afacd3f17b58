/*
 * Chooses how a change of goods is guarded: by the stock permission alone, or by one question that
 * covers stock and cash together.
 */
import { askManager, type ManagerQuestion } from '../session/approval/askManager';
import { useGuarded } from '../session/approval/useGuarded';
import type { ManagerApproval } from '../session/approval/useManagerPin';
import { useCapMode } from '../session/permissions/useCan';

/** For goods that may move cash as well: one word of a manager does for both. */
export function useGuardedGoods() {
  const { run } = useGuarded('inventory.adjust');
  const cash = useGuarded('cash.pay_out');
  const isAsked = [useCapMode('inventory.adjust'), useCapMode('cash.pay_out')].includes('approval');
  const runPaid = async (action: (approval: ManagerApproval | null) => unknown, about: ManagerQuestion) => {
    const approval = isAsked ? await askManager(about) : null;
    // Null has two meanings here: nobody had to be asked, and the action runs without an approval,
    // or the manager was asked and gave none, and nothing runs.
    if (!isAsked || approval) await action(approval);
  };
  return (movesCash: boolean) => (movesCash && cash.isOffered ? runPaid : run);
}
