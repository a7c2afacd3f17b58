import { moduleState } from '@meradin/domain/outlet/moduleState';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { createStore, useStore } from '../../platform/createStore';

/** What stands beside the ticket: what can be sold, or who waits. */
export type SellMode = 'sell' | 'queue';

const mode = createStore<SellMode>('sell');
export const setSellMode = mode.set;

/**
 * Whether the outlet gives numbers to whoever comes in without an appointment. Switched off, it still serves those who
 * wait.
 */
export function useHasQueue(): boolean {
  const outlet = useTillOutlet();
  return moduleState(outlet, 'antrian') === 'on' || (outlet?.left_open?.['antrian'] ?? 0) > 0;
}

export function useSellMode(): SellMode {
  const now = useStore(mode);
  return useHasQueue() ? now : 'sell';
}
