import type {
  BookingAnswer,
  NewBooking,
  PayBooking,
  ServiceBooking,
  SetBookingStatus,
} from '@meradin/wire/booking/bookings';
import { getPairedDeviceId } from '../http/pairedDevice';
import type { EntryOf, NewOutboxEntry } from '../outbox/queue/entry';
import { cancelEntry } from '../outbox/queue/queue';
import { newWrite } from '../write/newWrite';
import { raceOrEnqueue, type Sent } from '../write/raceOrEnqueue';
import { isRefusal } from '../write/refusal';
import { sendWrite } from '../write/sendWrite';
import { dropRecord, keepRecord } from '../write/writeRecords';
import { bookingWrite, createBookingOnline, showBooking } from './bookings';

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
export function saveServiceBooking(body: NewBooking): Promise<Sent<ServiceBooking>> {
  const entry = bookingWrite(body);
  return sendKept(entry, body.outlet_id, () => createBookingOnline(entry));
}

export function payServiceBooking(
  { id: bookingId, outlet_id: outletId }: Pick<ServiceBooking, 'id' | 'outlet_id'>,
  { client_event_id, payment }: PayBooking,
): Promise<Sent<ServiceBooking>> {
  const write = newWrite(client_event_id);
  const entry: EntryOf<'serviceBookingPay'> = {
    kind: 'serviceBookingPay',
    ...write,
    bookingId,
    outletId,
    payment,
  };
  return sendKept(entry, outletId, async () => showBooking((await sendWrite<BookingAnswer>(entry)).booking));
}

type Marked = Pick<SetBookingStatus, 'to' | 'guests' | 'reassign'>;

/** Somebody came, or didn't. */
export function markServiceBooking(bookingId: string, clientEventId: string, mark: Marked) {
  const entry: EntryOf<'serviceBookingStatus'> = {
    kind: 'serviceBookingStatus',
    ...newWrite(clientEventId),
    bookingId,
    deviceId: getPairedDeviceId() ?? undefined,
    ...mark,
  };
  const send = async () => showBooking(await sendWrite<ServiceBooking>(entry));
  return raceOrEnqueue(entry, send, PATIENCE_MS);
}
