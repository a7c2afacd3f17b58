/*
 * Starts a rental session, directly or by the arrival of a booking, and turns the answer into the
 * ids that later entries need. Before sending, it looks ahead in the queue for a payment or a stop
 * and tells the server whether the guests have played. Bills and players go by local names until
 * the outcome brings their server ids.
 */
import type { ArrivedReservation } from '@meradin/wire/booking/reservations';
import type { StartedRental } from '@meradin/wire/rental/rentalSessions';
import { announceRentalConfigChange, rentalStartPriceMoved } from '../../rental/rentalConfigChange';
import { sendEntry } from '../drainRequest';
import { isPlaceholderId } from '../ids/placeholders';
import type { DrainOutcome } from '../outcome';
import type { EntryOf } from '../queue/entry';
import type { DrainSteps, PassContext } from '../step';
import { rentalStartFailure } from './rentalFailure';

type Start = EntryOf<'rentalStart' | 'bookingArrive'>;

/** What the guests have paid, or that they have left, follows in the queue. */
const hasPlayed = ({ sessionId, localOrderId, players = [] }: Start, { queued }: PassContext): boolean => {
  // Players may have bills of their own, so a payment of one of those counts as well as one of the
  // session's bill.
  const bills = [localOrderId, ...players.map((player) => player.localOrderId)];
  return queued().some((entry) =>
    entry.kind === 'closeAndPay'
      ? bills.includes(entry.localOrderId) ||
        entry.body.rental_stops?.some(({ session_id }) => session_id === sessionId)
      : (entry.kind === 'rentalStop' || entry.kind === 'rentalOpenTableClose') &&
        entry.sessionId === sessionId,
  );
};

async function startRental(entry: EntryOf<'rentalStart'>, pass: PassContext): Promise<DrainOutcome> {
  const { sessionId, body } = entry;
  try {
    const started = await sendEntry<StartedRental>(entry, { has_played: hasPlayed(entry, pass) });
    // The session has started in either case. If the server recorded other terms than the till
    // used, the change is announced.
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
    // If the server's running session has this very id, the start had arrived before and counts as
    // done.
    return rentalStartFailure(error, sessionId);
  }
}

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
  // The player on the session's own bill goes by the event alone, or the first player if none is
  // on it. For an event e, the names are `local:e`, then `local:e:0`, `local:e:1` for those named
  // in the start.
  const own = all.find((player) => player.order_id === order_id) ?? all[0];
  if (own) ids[local] = own.id;
  entry.players?.forEach(({ localOrderId }, index) => {
    // Matched by position, so the answer must keep the entry's order. A name without an answer
    // stays local, and a ticket for it is set apart later.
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
  // A bill that existed before needs no rewrite, nor does one that already goes by a server id.
  const isMade = billMode === 'new' && isPlaceholderId(localOrderId) && orderId;
  return {
    outcome: 'acked',
    ...(isMade && { idRewrite: { localOrderId, orderId, orderNumber: orderNumber ?? '' } }),
  };
}

async function arrive(entry: EntryOf<'bookingArrive'>, pass: PassContext): Promise<DrainOutcome> {
  try {
    const played = { has_played: hasPlayed(entry, pass) };
    const { session, players } = await sendEntry<ArrivedReservation>(entry, played);
    const { order_id, view } = session;
    return {
      ...newBill(entry, order_id, view.order_number),
      otherIds: playerIds(entry, { session: view, order_id, players }),
    };
  } catch (error) {
    return rentalStartFailure(error, entry.sessionId);
  }
}

export const rentalStartSteps: DrainSteps = { rentalStart: startRental, bookingArrive: arrive };
