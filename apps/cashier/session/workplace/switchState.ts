import { currentStatus } from '../../api/online/onlineStatus';
import { unsentCount } from '../../api/outbox/queue/counts';
import { fetchActiveShift } from '../../api/shift/shifts';
import { hasUnfinishedCarts } from './unfinishedCarts';

export interface SwitchState {
  online: boolean;
  /** Writes that the server hasn't taken, refused and uncertain ones included. */
  unsent: number;
  unfinishedCarts: boolean;
  openShift: boolean;
}

export type SwitchBlock = 'offline' | 'unsent' | 'carts' | 'shift';

/** What would be lost, or left behind, if the device went to another outlet now. */
export async function readSwitchState(place: { outletId: string; deviceId: string }): Promise<SwitchState> {
  const online = currentStatus() === 'online';
  return {
    online,
    unsent: await unsentCount(),
    unfinishedCarts: hasUnfinishedCarts(place.outletId),
    // What can't be told counts as open.
    openShift: !online || (await fetchActiveShift(place.deviceId).catch(() => undefined)) !== null,
  };
}

export function firstSwitchBlock(state: SwitchState): SwitchBlock | null {
  if (!state.online) return 'offline';
  if (state.unsent > 0) return 'unsent';
  if (state.unfinishedCarts) return 'carts';
  return state.openShift ? 'shift' : null;
}
