import { moduleState } from '@meradin/domain/outlet/moduleState';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { createStore, useStore } from '../../platform/createStore';

/** What stands beside the ticket: what can be sold, or who waits. */
export type SellMode = 'sell' | 'queue';

const mode = createStore<SellMode>('sell');
export const setSellMode = mode.set;

/** Whether the outlet gives numbers to whoever comes in without an appointment. */
export const useHasQueue = (): boolean => moduleState(useTillOutlet(), 'antrian') === 'on';

export function useSellMode(): SellMode {
  const now = useStore(mode);
  return useHasQueue() ? now : 'sell';
}
