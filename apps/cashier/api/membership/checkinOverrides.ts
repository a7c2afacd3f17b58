import { deleteSync, getStringSync, setStringSync } from '../storage/fastStorage';
import { PARKED_CHECKINS_KEY } from '../storage/keys';

/** The server's code for a check-in that only a manager can let through. */
export const CHECKIN_NEEDS_MANAGER = 'checkin_needs_manager';

/** Managers' tokens by the check-in that they are for. Never stored: after a restart a manager decides again. */
const tokens = new Map<string, string>();

export const holdCheckinOverrideToken = (clientEventId: string, token: string) => {
  tokens.set(clientEventId, token);
};
export const forgetCheckinOverride = (clientEventId: string) => void tokens.delete(clientEventId);
export const checkinOverrideToken = (clientEventId: string): string | undefined => tokens.get(clientEventId);

/** Check-ins that have waited for a manager before. */
function parkedCheckins(): string[] {
  try {
    const stored: unknown = JSON.parse(getStringSync(PARKED_CHECKINS_KEY) ?? '[]');
    return Array.isArray(stored) ? stored.filter((id) => typeof id === 'string') : [];
  } catch {
    return [];
  }
}

export const checkinWasParked = (clientEventId: string): boolean => parkedCheckins().includes(clientEventId);

export function markCheckinParked(clientEventId: string) {
  const parked = parkedCheckins();
  if (parked.includes(clientEventId)) return;
  setStringSync(PARKED_CHECKINS_KEY, JSON.stringify([...parked, clientEventId]));
}

export function settleCheckinOverride(clientEventId: string) {
  tokens.delete(clientEventId);
  const parked = parkedCheckins();
  const rest = parked.filter((id) => id !== clientEventId);
  if (rest.length === parked.length) return;
  if (rest.length > 0) setStringSync(PARKED_CHECKINS_KEY, JSON.stringify(rest));
  else deleteSync(PARKED_CHECKINS_KEY);
}
