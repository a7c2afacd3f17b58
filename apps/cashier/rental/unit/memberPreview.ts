import type { RentalSession } from '../../api/rental/rentalBoard';
import { sessionNow } from '../board/sessionAlarm';
import { agreedRate } from '../board/useRentalTiles';
import { timeTotal, timeTotalWith } from '../session/timeLines';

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
  const after = timeTotalWith(session, at, 'member_changed', { customer_id });
  const before = after === null ? null : timeTotal(session, at);
  if (after !== null && before !== null && after !== before) return { soFar: { from: before, to: after } };
  const other = { record, member_customer_id: customer_id };
  const [from, to] = [agreedRate(session, at), agreedRate({ ...session, ...other }, at)];
  return from !== null && to !== null && from !== to ? { perHour: { from, to } } : null;
}
