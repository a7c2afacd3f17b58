import {
  seatsAfterArrival,
  seatsAfterOrderMove,
  seatsAfterRentalStart,
  seatsAfterSessionMove,
  seatsAfterStartUndone,
  seatsAfterTablePaid,
} from '@meradin/domain/booking/seats';
import type {
  NewReservation,
  Reservation,
  ReservationChange,
  ReservationStatus,
  SavedReservation,
  SetReservationStatus,
  SettleDeposit,
  SettledReservation,
} from '@meradin/wire/booking/reservations';
import { createScopedFileCache } from '../cache/fileCache';
import { apiFetch, apiSend } from '../http/client';
import type { WriteOptions } from '../http/request';
import { clockNow } from '../http/serverClock';
import { type QueuedHold, queuedHoldsNow } from '../outbox/queue/queuedView';
import { newClientEventId } from '../write/clientEventId';

const cache = createScopedFileCache<readonly Reservation[]>({
  name: 'reservations',
  scopeKey: 'outletId',
  field: 'reservations',
  clearsUnseen: true,
});

export const loadCachedReservations = cache.load;
export const subscribeReservations = cache.subscribe;

let shown: {
  list: readonly Reservation[];
  holds: readonly QueuedHold[];
  result: readonly Reservation[];
} | null = null;

/** As they will be once this till's queue has been sent. */
export function peekCachedReservations(outletId: string): readonly Reservation[] | null {
  const list = cache.peek(outletId);
  if (!list) return null;
  const holds = queuedHoldsNow();
  if (shown?.list !== list || shown.holds !== holds) {
    shown = { list, holds, result: withQueuedReservationHolds(list, holds) };
  }
  return shown.result;
}

export const fetchReservations = async (query: {
  outletId: string;
  from?: string;
  to?: string;
}): Promise<Reservation[]> => {
  const { outletId: outlet_id, from, to } = query;
  const params = new URLSearchParams({ outlet_id, ...(from && { from }), ...(to && { to }) });
  return (await apiFetch<{ reservations: Reservation[] }>(`/v1/reservations?${params}`)).reservations;
};

/** Whoever is expected or sits there now. */
export const refreshReservationsCache = (outletId: string): Promise<void> =>
  cache.refresh(outletId, () => fetchReservations({ outletId, from: new Date(clockNow()).toISOString() }));

/** What the server has answered stands at once, wherever reservations are shown. */
export async function taken<Row extends Reservation>(answer: Promise<Row>): Promise<Row> {
  const row = await answer;
  // Saved alone, it would push all others off the device.
  await cache.edit(row.outlet_id, (known = []) => [...known.filter(({ id }) => id !== row.id), row]);
  return row;
}

/** Writes guests down. The same event id says that it is the same promise, and is answered with what the first try made. */
export const createReservation = (
  body: NewReservation,
  request: WriteOptions = {},
): Promise<SavedReservation> => taken(apiSend<SavedReservation>('POST', '/v1/reservations', body, request));

const pathOf = (id: string) => `/v1/reservations/${encodeURIComponent(id)}`;

export const changeReservation = (id: string, change: ReservationChange, request: WriteOptions = {}) =>
  taken(apiSend<SavedReservation>('PATCH', pathOf(id), change, request));

export const setReservationStatus = (
  id: string,
  status: ReservationStatus,
  more: Pick<SetReservationStatus, 'seated_table_id' | 'moved_from' | 'deposit' | 'refund_minor'> = {},
  request: WriteOptions = {},
  client_event_id = newClientEventId(),
) =>
  taken(
    apiSend<SettledReservation>(
      'POST',
      `${pathOf(id)}/status`,
      { client_event_id, status, ...more },
      request,
    ),
  );

/** Says what becomes of money that is on no bill. `client_event_id` stays the same while nobody knows whether it was done. */
export const settleReservationDeposit = (
  id: string,
  how: { deposit: 'return' | 'keep' } | { order_id: string },
  client_event_id: string,
  request: WriteOptions = {},
) => {
  const body: SettleDeposit = { client_event_id, ...how };
  return taken(apiSend<SettledReservation>('POST', `${pathOf(id)}/deposit`, body, request));
};

/** What they have paid ahead is on their bill. */
const withoutDeposits = (rows: readonly Reservation[], ids: readonly string[]): readonly Reservation[] =>
  rows.map((row) => (ids.includes(row.id) ? { ...row, dp_waits: undefined } : row));

export function withQueuedReservationHolds(
  list: readonly Reservation[],
  holds: readonly QueuedHold[],
): readonly Reservation[] {
  return holds.reduce((rows, hold) => {
    switch (hold.kind) {
      case 'close':
        return seatsAfterTablePaid(rows, hold.tableId);
      case 'move':
      case 'merge':
        return seatsAfterOrderMove(rows, hold.fromTableId, hold.toTableId);
      case 'seat':
        return seatsAfterArrival(rows, hold);
      case 'deposit':
        return withoutDeposits(rows, hold.reservationIds);
      case 'rentalStart':
        return seatsAfterRentalStart(withoutDeposits(rows, [hold.reservationId]), hold);
      case 'rentalUndo':
        return seatsAfterStartUndone(rows, hold.sessionId);
      case 'rentalMove':
        return seatsAfterSessionMove(rows, hold.sessionId, hold.toTableId);
      default:
        return rows;
    }
  }, list);
}
