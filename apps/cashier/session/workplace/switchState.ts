import { currentStatus } from '../../api/online/onlineStatus';
import { unsentCount } from '../../api/outbox/queue/counts';
import { getLists } from '../../api/outbox/queue/lists';
import { fetchActiveShift } from '../../api/shift/shifts';
import { hasUnfinishedCarts } from './unfinishedCarts';

export interface SwitchState {
  online: boolean;
  /** Writes that the server hasn't taken, refused and uncertain ones included. */
  unsent: number;
  /** Some of them are money that the server books only into an open shift. */
  needsShift: boolean;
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
    needsShift: getLists().queue.some(({ lastError }) => lastError?.includes('no_open_shift_to_settle')),
    unfinishedCarts: hasUnfinishedCarts(place.outletId),
    // What can't be told counts as open.
    openShift: !online || (await hasToClose(place.deviceId).catch(() => true)),
  };
}

/** Whoever has joined the shift of others, and took no drawer along, may go while they work on. */
async function hasToClose(deviceId: string): Promise<boolean> {
  const shift = await fetchActiveShift(deviceId);
  return shift !== null && !shift.may_leave;
}

export function firstSwitchBlock(state: SwitchState): SwitchBlock | null {
  if (!state.online) return 'offline';
  if (state.unsent > 0) return 'unsent';
  if (state.unfinishedCarts) return 'carts';
  return state.openShift ? 'shift' : null;
}
