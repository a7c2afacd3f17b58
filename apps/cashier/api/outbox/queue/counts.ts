import { openPaymentCount, ownOpenPaymentCount } from '../../write/openPayments';
import { WAITING_FOR_PREVIOUS_CLOSE } from '../outcome';
import type { EntryOf, OutboxEntry } from './entry';
import { isEntryHeld } from './guard';
import { isSilent, movesMoney } from './kinds';
import { loadLists, subscribe } from './lists';
import { byQueueOrder } from './queueOrder';

/*
 * What screens ask. All of it fails while the store is not open: a screen then keeps what it showed, instead of
 * telling a cashier that nothing waits.
 */

/** In the order in which they will be sent. */
export const listEntries = async (): Promise<OutboxEntry[]> => [...loadLists().queue].sort(byQueueOrder);
export const listQuarantineEntries = async (): Promise<OutboxEntry[]> => [...loadLists().quarantine];

const isOwn = (entry: OutboxEntry) => !isEntryHeld(entry);
/** Those of the active business. */
export const listOwnEntries = async () => (await listEntries()).filter(isOwn);
export const listOwnQuarantineEntries = async () => (await listQuarantineEntries()).filter(isOwn);

export const pendingCount = async () => loadLists().queue.length;
export const quarantineCount = async () => loadLists().quarantine.length;
export const ownPendingCount = async () => loadLists().queue.filter(isOwn).length;
/** What a person at the till would count: three sales are three, whatever goes along with them. */
export const ownNotableCount = async () =>
  loadLists().queue.filter((entry) => isOwn(entry) && !isSilent(entry)).length;
export const ownQuarantineCount = async () => loadLists().quarantine.filter(isOwn).length;

/** All that may never have reached the server: what waits, what was refused, and money of which nobody knows. */
export const unsentCount = async () =>
  (await pendingCount()) + (await quarantineCount()) + openPaymentCount();
/** Of the active business, without what was refused. What goes along with others counts where it waits alone. */
export const ownUnsentCount = async () =>
  ((await ownNotableCount()) || (await ownPendingCount())) + ownOpenPaymentCount();

const isOwnAttendance = (entry: OutboxEntry) => entry.kind === 'attendancePunch' && isOwn(entry);
export const attendancePendingCount = async () => loadLists().queue.filter(isOwnAttendance).length;

/** The listener gets the new count after every change of the lists. */
export const subscribeOwnPending = (listener: (count: number) => void) =>
  subscribe(() => listener(loadLists().queue.filter(isOwn).length));
export const subscribeAttendancePending = (listener: (count: number) => void) =>
  subscribe(() => listener(loadLists().queue.filter(isOwnAttendance).length));

export const hasPendingCloseFor = async (shiftId: string) =>
  loadLists().queue.some((entry) => entry.kind === 'closeShift' && entry.shiftId === shiftId);

/** When a queued stop ended the session, in the seconds of its clock. */
export async function queuedStopAt(sessionId: string): Promise<number | null> {
  const isStop = (entry: OutboxEntry): entry is EntryOf<'rentalStop'> =>
    entry.kind === 'rentalStop' && entry.sessionId === sessionId;
  return loadLists().queue.find(isStop)?.body.stopped_at_device ?? null;
}

/** How many writes that move money the server must have before the shift that they belong to can be closed. */
export async function closeShiftPendingCount(): Promise<number> {
  const money = (await listOwnEntries()).filter(movesMoney);
  const nextShift = money.findIndex(
    ({ kind, lastError }) => kind === 'openShift' && lastError === WAITING_FOR_PREVIOUS_CLOSE,
  );
  return nextShift < 0 ? money.length : nextShift;
}
