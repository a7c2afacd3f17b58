import { findActiveTab } from '../../api/bills/tabsCache';
import { drain } from '../../api/outbox/drain';
import type { RentalSession } from '../../api/rental/rentalBoard';
import { raceWithTimeout } from '../../api/write/acknowledgement';
import { checkReasonOf, sessionNow } from '../board/sessionAlarm';
import { isLive } from '../session/reading';
import { getRentalView, rentalNow } from '../session/rentalStore';
import { stopRental } from '../session/rentalWrites';
import { minimumOnBill } from './minimum';
import { billOvertime } from './overtime';
import { sessionsOnBill, unitsOnBill } from './playing';

/** So long an answer counts: one payment may ask twice. */
const ANSWERED_MS = 15_000;
/** Prepaid hours are known to the server alone. */
const PREPAID_MS = 4_000;

const answered = new Map<string, number>();

/** The cashier wants somebody's whole time billed, however long that is. */
export const confirmLongPlay = (sessionId: string): void => void answered.set(sessionId, Date.now());

/** Who has played so long that they may have left without a word. */
export const longStopSession = (orderId: string | null): RentalSession | undefined =>
  sessionsOnBill(orderId).find(
    (session) =>
      Date.now() - (answered.get(session.id) ?? 0) > ANSWERED_MS &&
      checkReasonOf(session, sessionNow(session, rentalNow(session.outlet_id))),
  );

/** Two tills without a connection have started on the unit. */
const isStartedTwice = ({ outlet_id, table_id }: RentalSession): boolean =>
  (getRentalView(outlet_id).byTable.get(table_id)?.filter(isLive).length ?? 0) > 1;

const billedStarts = new Map<string, number>();

/** Of two starts on one unit the cashier has this one billed. */
export const billStart = (sessionId: string): void => void billedStarts.set(sessionId, Date.now());

/** Whose unit was started twice, so that somebody has to say which start is billed. */
export const doubleStartOn = (orderId: string | null): RentalSession | undefined =>
  sessionsOnBill(orderId).find(
    (session) => isStartedTwice(session) && Date.now() - (billedStarts.get(session.id) ?? 0) > ANSWERED_MS,
  );

const meant = new Map<string, number>();

/** The cashier has said that these stop with the payment, and no others whom they had meant before. */
export const meanToStop = (...sessions: readonly RentalSession[]): void => {
  meant.clear();
  for (const { id } of sessions) meant.set(id, Date.now());
};

const isMeant = ({ id }: RentalSession): boolean =>
  Date.now() - Math.max(meant.get(id) ?? 0, answered.get(id) ?? 0) <= ANSWERED_MS;

/** Who would stop with the payment although nobody has said so. The button of a bill with a single unit says it. */
export function stopsUnasked(orderId: string | null): RentalSession[] {
  const playing = sessionsOnBill(orderId);
  const said = new Set(playing.filter(isMeant).map(({ table_id }) => table_id));
  const ownTable = orderId && findActiveTab(orderId)?.table_id;
  const units = unitsOnBill(orderId);
  if (ownTable) units.add(ownTable);
  return units.size > 1 ? playing.filter(({ table_id }) => !said.has(table_id)) : [];
}

/** Whose own button led to this payment. It tells that once: the next press may be the order's. */
export function takePressed(orderId: string | null): RentalSession | undefined {
  const pressed = sessionsOnBill(orderId).find(({ id }) => Date.now() - (meant.get(id) ?? 0) <= ANSWERED_MS);
  meant.clear();
  return pressed;
}

/**
 * Ends all that is played at the expense of a bill, so that it can be paid. Whatever did stop stands on the bill: a
 * further try goes on with the others.
 */
export async function stopPlaying(orderId: string | null): Promise<void> {
  await billOvertime(orderId);
  const sessions = sessionsOnBill(orderId);
  await stopSessions(sessions);
  const isPrepaid = sessions.some(({ record }) => Boolean(record.kuota?.length));
  if (isPrepaid) await raceWithTimeout(drain(), PREPAID_MS).catch(() => null);
}

/** Ends the play of some who share a bill, now or when they had left; the others play on. */
export async function stopSessions(sessions: readonly RentalSession[], leftAt?: number): Promise<void> {
  const endOf = (session: RentalSession) => leftAt ?? sessionNow(session, rentalNow(session.outlet_id));
  const owed = minimumOnBill(sessions, endOf);
  for (const session of sessions) {
    const { id, outlet_id, order_id } = session;
    // Another till may have been faster.
    if (sessionsOnBill(order_id).some((other) => other.id === id)) {
      const alsoOwed = owed
        .filter(({ sessionId }) => sessionId === id)
        .map(({ sessionId: _, ...line }) => line);
      const billedStartId = isStartedTwice(session) ? id : null;
      const toldAt = rentalNow(outlet_id);
      await stopRental(id, leftAt ?? toldAt, { toldAt, alsoOwed, billedStartId });
    }
  }
}
