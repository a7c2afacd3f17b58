import type { RentalMode } from '@meradin/domain/rental/types';
import type { WaitlistEntry } from '@meradin/wire/booking/waitlist';
import { getStringSync, setStringSync } from '../../api/storage/fastStorage';
import { RENTAL_LAST_DURATION_KEY } from '../../api/storage/keys';
import { newClientEventId } from '../../api/write/clientEventId';
import { createStore, useStore } from '../../platform/createStore';
import type { DownPayment } from '../session/rentalWrites';

/** A start that is being prepared. It outlives its screen: a tablet turns while the guests still choose. */
export interface StartDraft {
  tableId: string;
  bookingId: string | null;
  mode: RentalMode;
  packageId: string | null;
  /** Until the alarm of open time; 0 for none. */
  minutes: number;
  guestName: string;
  member: { id: string; name: string } | null;
  /** The member keeps the hours that were bought ahead. */
  paysMoney?: boolean;
  players: number;
  /** An open bill that takes the time: undefined for the unit's own where there is one, null for a new one. */
  billId?: string | null;
  /** Somebody else plays although the unit is booked. */
  isOtherGuest?: boolean;
  /** The reservation of guests who are here, however early. */
  arrivedId?: string;
  /** Who has waited at the door leaves the list when their time begins. */
  waited?: WaitlistEntry;
  dp: (DownPayment & { label: string }) | null;
  /** When something was last chosen or typed; 0 until then. */
  typedAt: number;
  /** However often it is pressed, it is one start. */
  ids: { sessionId: string; clientEventId: string };
}

const draft = createStore<StartDraft | null>(null);

/** So long guests may take to choose. Whoever taps the unit later has others before them. */
const PAUSE_MS = 10 * 60_000;

/** `bookingId`: of the guests who are expected there. What was prepared for others isn't theirs. */
export function beginStart(
  tableId: string,
  minutes: number,
  bookingId: string | null,
  /** What they have booked to play. */
  packageId: string | null = null,
  /** Whoever is known to come, where nobody has booked. */
  guest: Pick<StartDraft, 'member' | 'guestName'> = { member: null, guestName: '' },
): void {
  const before = draft.get();
  const isTheirs = before?.tableId === tableId && before.bookingId === bookingId;
  if (isTheirs && (bookingId || Date.now() - before.typedAt < PAUSE_MS)) return;
  draft.set({
    tableId,
    bookingId,
    mode: packageId ? 'package' : 'open',
    packageId,
    minutes,
    ...guest,
    players: 2,
    dp: null,
    // A table that was only looked at keeps nobody.
    typedAt: 0,
    ids: { sessionId: newClientEventId(), clientEventId: newClientEventId() },
  });
}

/** Where a start is being written down. */
const starting = createStore<string | null>(null);
export const noteStarting = starting.set;
export const useIsStarting = (tableId: string): boolean => useStore(starting, (at) => at === tableId);

export const useStartDraft = () => useStore(draft);
export const changeStart = (change: Partial<StartDraft>) =>
  draft.set((present) => present && { ...present, ...change, typedAt: Date.now() });
export const endStart = () => draft.set(null);

function lastDurations(): Record<string, unknown> {
  try {
    const stored: unknown = JSON.parse(getStringSync(RENTAL_LAST_DURATION_KEY) ?? '{}');
    return typeof stored === 'object' && stored !== null ? (stored as Record<string, unknown>) : {};
  } catch {
    return {};
  }
}

/** What was chosen last for a kind of unit: most halls always offer the same. */
export function readLastDuration(categoryId: string): number | null {
  const minutes = lastDurations()[categoryId];
  return typeof minutes === 'number' && minutes >= 0 ? minutes : null;
}

export function rememberLastDuration(categoryId: string, minutes: number): void {
  try {
    setStringSync(RENTAL_LAST_DURATION_KEY, JSON.stringify({ ...lastDurations(), [categoryId]: minutes }));
  } catch {
    // Next time somebody taps once more.
  }
}
