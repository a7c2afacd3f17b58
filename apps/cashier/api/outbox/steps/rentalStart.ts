import type { ArriveReservation } from '@meradin/wire/booking/reservations';
import type { NewRentalSession, StartedRental } from '@meradin/wire/rental/rentalSessions';
import { postBookingArrive, postBookingUnseat } from '../../booking/reservations';
import { announceRentalConfigChange, rentalStartPriceMoved } from '../../rental/rentalConfigChange';
import { postRentalStart } from '../../rental/rentalSessions';
import { drainInit, tenantHeaders } from '../drainRequest';
import { isPlaceholderId } from '../ids/placeholders';
import type { DrainOutcome } from '../outcome';
import type { EntryOf, OutboxEntry } from '../queue/entry';
import { rentalSentAt } from '../rentalSentAt';
import { type DrainStep, notYetSynced, type PassContext } from '../step';
import { rentalStartFailure } from './rentalFailure';
import { settled } from './settled';

type Start = EntryOf<'rentalStart' | 'bookingArrive'>;

export const rentalRequest = (entry: OutboxEntry) => ({ ...drainInit(), headers: tenantHeaders(entry) });

/** What the players were asked for, whatever the ticket costs by the time that the server hears of it. */
export const toldTicket = ({ price, durationMin }: { price?: number; durationMin?: number } = {}) =>
  price === undefined || !durationMin ? undefined : { price, duration_min: durationMin };

const sentAt = ({ body, enqueuedAt }: Start) => rentalSentAt(body.device_sent_at, enqueuedAt);

/** What the guests have paid, or that they have left, follows in the queue. */
const hasPlayed = ({ sessionId, localOrderId, players = [] }: Start, { queued }: PassContext): boolean => {
  const bills = [localOrderId, ...players.map((player) => player.localOrderId)];
  return queued().some((entry) =>
    entry.kind === 'closeAndPay'
      ? bills.includes(entry.localOrderId) ||
        entry.body.rental_stops?.some(({ session_id }) => session_id === sessionId)
      : (entry.kind === 'rentalStop' || entry.kind === 'rentalOpenTableClose') &&
        entry.sessionId === sessionId,
  );
};

export const drainRentalStart: DrainStep<'rentalStart'> = async (entry, pass) => {
  const { sessionId, tableId, billMode, localOrderId, clientEventId } = entry;
  const orphan = billMode === 'existing' ? notYetSynced('parent tab', localOrderId) : null;
  if (orphan) return orphan;
  const body = {
    client_event_id: clientEventId,
    session_id: sessionId,
    table_id: tableId,
    ...entry.body,
    ticket_told: toldTicket(entry.ticket),
    has_played: hasPlayed(entry, pass),
    device_sent_at: sentAt(entry),
    bill:
      billMode === 'new' ? { new: { client_event_id: entry.billClientEventId } } : { order_id: localOrderId },
  } as NewRentalSession;
  try {
    const started = await postRentalStart(body, rentalRequest(entry));
    if (rentalStartPriceMoved(body.terms, started.session.record?.terms)) announceRentalConfigChange();
    const count = started.players_held_back ?? 0;
    return {
      ...newBill(entry, started.order_id, started.session.order_number),
      otherIds: playerIds(entry, started),
      ...(count > 0 && {
        rentalStateChanged: [{ sessionId, byDeviceId: null, reason: 'players_held_back', count }],
      }),
    };
  } catch (error) {
    return rentalStartFailure(error, sessionId);
  }
};

/** Tickets name the players of a start by its event until the server has given them ids, and bills of their own. */
function playerIds(
  entry: Start,
  {
    session,
    order_id,
    players = [],
  }: Pick<StartedRental, 'order_id' | 'players'> & { session: Pick<StartedRental['session'], 'players'> },
) {
  const ids: Record<string, string> = {};
  const local = `local:${entry.clientEventId}`;
  const { players: all = [] } = session;
  const own = all.find((player) => player.order_id === order_id) ?? all[0];
  if (own) ids[local] = own.id;
  entry.players?.forEach(({ localOrderId }, index) => {
    const player = players[index];
    if (!player) return;
    ids[`${local}:${index}`] = player.player_id;
    if (isPlaceholderId(localOrderId) && player.order_id) ids[localOrderId] = player.order_id;
  });
  return ids;
}

/** The later writes of a bill that was made with its session get the server's id for it. */
function newBill(entry: Start, orderId?: string | null, orderNumber?: string | null): DrainOutcome {
  const { billMode, localOrderId } = entry;
  const isMade = billMode === 'new' && isPlaceholderId(localOrderId) && orderId;
  return {
    outcome: 'acked',
    ...(isMade && { idRewrite: { localOrderId, orderId, orderNumber: orderNumber ?? '' } }),
  };
}

export const drainBookingArrive: DrainStep<'bookingArrive'> = async (entry, pass) => {
  const { sessionId, clientEventId } = entry;
  const { package_price_v2, ...body } = entry.body;
  const arrival = {
    client_event_id: clientEventId,
    ...body,
    ticket_told: toldTicket(entry.ticket),
    has_played: hasPlayed(entry, pass),
    session_id: sessionId,
    start_at: entry.startAt,
    device_sent_at: sentAt(entry),
    ...(package_price_v2 === true && { package_price_v2 }),
  } satisfies ArriveReservation;
  try {
    const { session, players } = await postBookingArrive(entry.reservationId, arrival, rentalRequest(entry));
    const { order_id, view } = session;
    return {
      ...newBill(entry, order_id, view.order_number),
      otherIds: playerIds(entry, { session: view, order_id, players }),
    };
  } catch (error) {
    return rentalStartFailure(error, sessionId);
  }
};

export const drainBookingUnseat: DrainStep<'bookingUnseat'> = (entry) => {
  const body = { client_event_id: entry.clientEventId };
  return settled(postBookingUnseat(entry.reservationId, body, rentalRequest(entry)));
};
