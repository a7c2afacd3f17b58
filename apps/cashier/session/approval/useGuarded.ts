import type { AskableKey } from '@meradin/domain/access/askable';
import { useCapMode } from '../permissions/useCan';
import { askManager, type ManagerQuestion } from './askManager';
import type { ManagerApproval } from './useManagerPin';

/** For what some do alone, some with a manager's PIN, and some not at all. */
export function useGuarded(capability: AskableKey, question?: ManagerQuestion) {
  const mode = useCapMode(capability);
  return {
    /** Others don't see it. */
    isOffered: mode !== 'deny',
    /** Does it, once whoever has to agree has agreed. */
    run: async (
      action: (approval: ManagerApproval | null) => unknown,
      about?: ManagerQuestion,
    ): Promise<void> => {
      const approval = mode === 'approval' ? await askManager({ ...question, ...about, capability }) : null;
      if (mode === 'allow' || mode === 'self_pin' || approval) await action(approval);
    },
  };
}
