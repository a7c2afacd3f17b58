import type {
  NewBooking,
  PayBooking,
  ServiceBooking,
  SetBookingStatus,
} from '@meradin/wire/booking/bookings';
import { getPairedDeviceId } from '../http/pairedDevice';
import type { NewOutboxEntry } from '../outbox/queue/entry';
import { cancelEntry } from '../outbox/queue/queue';
import { newWrite } from '../write/newWrite';
import { raceOrEnqueue, type Sent } from '../write/raceOrEnqueue';
import { isRefusal } from '../write/refusal';
import { dropRecord, keepRecord } from '../write/writeRecords';
import { createBookingOnline, payBookingOnline, setBookingStatusOnline } from './bookings';

/**
 * The customer is still on the phone: only the server can say whether the hour is free, so it is given longer than for a
 * sale. Without an answer the queue keeps the promise.
 */
const PATIENCE_MS = 5_000;

/** From the tap on, the device has it: not even a till that is switched off now loses it, or the money. */
async function sendKept<T>(
  entry: NewOutboxEntry,
  outletId: string,
  send: () => Promise<T>,
): Promise<Sent<T>> {
  const isKept = await keepRecord({ entry, outletId, lineIds: [] }).then(
    () => true,
    () => false,
  );
  try {
    const sent = await raceOrEnqueue(entry, send, PATIENCE_MS, { isKept });
    dropRecord(entry.clientEventId);
    if (sent.kind === 'queued') {
      sent.late?.then(
        () => cancelEntry(entry.clientEventId, { kind: entry.kind }),
        () => undefined,
      );
    }
    return sent;
  } catch (error) {
    if (isRefusal(error)) dropRecord(entry.clientEventId);
    throw error;
  }
}

/** A visit, and with it what the customer pays ahead: one write, so that neither comes without the other. */
export const saveServiceBooking = (body: NewBooking): Promise<Sent<ServiceBooking>> =>
  sendKept(
    { kind: 'serviceBookingCreate', ...newWrite(body.client_event_id), body: { ...body } },
    body.outlet_id,
    () => createBookingOnline(body),
  );

export const payServiceBooking = (
  { id: bookingId, outlet_id: outletId }: Pick<ServiceBooking, 'id' | 'outlet_id'>,
  { client_event_id, payment }: PayBooking,
): Promise<Sent<ServiceBooking>> =>
  sendKept(
    { kind: 'serviceBookingPay', ...newWrite(client_event_id), bookingId, outletId, payment },
    outletId,
    () => payBookingOnline(bookingId, { client_event_id, payment }),
  );

type Marked = Pick<SetBookingStatus, 'to' | 'guests' | 'reassign'>;

/** Somebody came, or didn't. */
export function markServiceBooking(bookingId: string, clientEventId: string, mark: Marked) {
  const device_id = getPairedDeviceId() ?? undefined;
  const write = newWrite(clientEventId);
  return raceOrEnqueue<ServiceBooking>(
    { kind: 'serviceBookingStatus', ...write, bookingId, deviceId: device_id, ...mark },
    () => setBookingStatusOnline(bookingId, { client_event_id: clientEventId, device_id, ...mark }),
    PATIENCE_MS,
  );
}
