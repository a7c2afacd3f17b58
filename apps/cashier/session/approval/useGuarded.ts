import type { AskableKey } from '@meradin/domain/access/askable';
import { useCapMode } from '../permissions/useCan';
import { askManager, type ManagerQuestion } from './askManager';
import type { ManagerApproval } from './useManagerPin';

interface Guard<About extends unknown[]> {
  /** Others don't see it. */
  isOffered: boolean;
  /** Does it, once whoever has to agree has agreed. */
  run: (action: (approval: ManagerApproval | null) => unknown, ...about: About) => Promise<void>;
}

/**
 * For what some do alone, some with a manager's PIN, and some not at all. What it is about is said here, or with each
 * `run`.
 */
export function useGuarded(
  capability: AskableKey,
  question: ManagerQuestion,
): Guard<[about?: Partial<ManagerQuestion>]>;
export function useGuarded(
  capability: AskableKey,
  question?: Omit<ManagerQuestion, 'subtitle'>,
): Guard<[about: ManagerQuestion]>;
export function useGuarded(
  capability: AskableKey,
  question?: Partial<ManagerQuestion>,
): Guard<[about?: Partial<ManagerQuestion>]> {
  const mode = useCapMode(capability);
  return {
    isOffered: mode !== 'deny',
    run: async (action, about) => {
      const asked = { subtitle: '', ...question, ...about, capability };
      const approval = mode === 'approval' ? await askManager(asked) : null;
      if (mode === 'allow' || mode === 'self_pin' || approval) await action(approval);
    },
  };
}
