import type { RentalSession } from '../../api/rental/rentalBoard';
import { sessionNow } from '../board/sessionAlarm';
import { agreedRate } from '../board/useRentalTiles';
import { timeTotal } from '../session/timeLines';

interface Change {
  from: number;
  to: number;
}

/**
 * What it changes that guests turn out to be members, or not to be: the time so far, or only what the next hours cost.
 * Null where the price stays as it is.
 */
export function memberPreview(
  session: RentalSession,
  nowSec: number,
  isMember: boolean,
): { soFar: Change } | { perHour: Change } | null {
  const { record, member_customer_id } = session;
  if (record.mode !== 'open' || isMember === (member_customer_id !== null)) return null;
  const at = sessionNow(session, nowSec);
  const customer_id = isMember ? 'preview' : null;
  const changed = { type: 'member_changed', at, deviceId: null, payload: { customer_id } };
  const other: RentalSession = {
    ...session,
    member_customer_id: customer_id,
    record: { ...record, events: [...record.events, changed] },
  };
  try {
    const soFar = { from: timeTotal(session, at), to: timeTotal(other, at) };
    if (soFar.from !== soFar.to) return { soFar };
  } catch {
    // Only the server can say it.
  }
  const [from, to] = [agreedRate(session, at), agreedRate(other, at)];
  return from !== null && to !== null && from !== to ? { perHour: { from, to } } : null;
}
