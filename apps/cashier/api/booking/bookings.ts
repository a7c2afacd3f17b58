import { addDays } from '@meradin/domain/schedule/businessDay';
import type {
  ArriveBooking,
  BookingAnswer,
  BookingAttention,
  BookingDay,
  BookingDetail,
  CancelBooking,
  CancelledBooking,
  EditBooking,
  MoveBooking,
  NewBooking,
  ServiceBooking,
} from '@meradin/wire/booking/bookings';
import type { QrisCharge } from '@meradin/wire/payment/qris';
import { allOf } from '../../platform/allOf';
import { createChannel } from '../../platform/createChannel';
import { createStore } from '../../platform/createStore';
import { createQuestions } from '../cache/createQuestions';
import { createScopedFileCache } from '../cache/fileCache';
import { ApiError } from '../http/apiError';
import { apiFetch, apiSend } from '../http/client';
import { apiErrorCode, isApiErrorLike } from '../http/errors';
import type { WriteOptions } from '../http/request';
import { clockNow } from '../http/serverClock';
import type { EntryOf } from '../outbox/queue/entry';
import { outletDayAt } from '../outlet/outlets';
import { newClientEventId } from '../write/clientEventId';
import { newWrite } from '../write/newWrite';
import { sendWrite } from '../write/sendWrite';

/** The days that are asked for at once: a week, and the same weekday again. */
export const BOOKING_DAY_RANGE = 8;

const cache = createScopedFileCache<BookingDay>({
  name: 'service-bookings',
  scopeKey: 'outletId',
  field: 'day',
  isPayload: (value): value is BookingDay => Array.isArray((value as BookingDay | null)?.bookings),
  clearsUnseen: true,
});

/** Looked at for planning ahead, and not kept: without a connection the days that count begin today. */
const laterDays = createStore<Readonly<Record<string, BookingDay>>>({});
const laterReads = createQuestions<BookingDay>();

/** Those that somebody has opened: their day may be over by the time they are decided about. */
const opened = createStore<Readonly<Record<string, ServiceBooking>>>({});

export const loadCachedBookings = cache.load;
export const bookingsSavedAt = cache.savedAt;

export function subscribeBookings(listener: () => void): () => void {
  const ends = [cache.subscribe(listener), laterDays.subscribe(listener), opened.subscribe(listener)];
  return allOf(ends);
}

const covers = (day: BookingDay | undefined, date: string) => day && day.from <= date && date <= day.to;
const keyOf = (outletId: string, from: string) => `${outletId} ${from}`;

/** The days around a date, as far as this device knows them. */
export function peekBookings(outletId: string, date: string): BookingDay | undefined {
  const near = cache.peek(outletId);
  if (covers(near, date)) return near;
  const own = Object.entries(laterDays.get()).filter(([key]) => key.startsWith(`${outletId} `));
  return own.map(([, day]) => day).find((day) => covers(day, date));
}

/** A booking of any day that this device has seen. */
export function peekBooking(outletId: string, id: string): ServiceBooking | undefined {
  const days = [cache.peek(outletId), ...Object.values(laterDays.get())];
  return days.flatMap((day) => day?.bookings ?? []).find((booking) => booking.id === id) ?? opened.get()[id];
}

/** Reads one of any day, which stays known for as long as the till runs. */
export async function readBooking(id: string): Promise<void> {
  keepOpened((await fetchBookingDetail(id)).booking);
}

export const keepOpened = (booking: ServiceBooking): void =>
  opened.set((known) => (known[booking.id] === booking ? known : { ...known, [booking.id]: booking }));

export const fetchBookingDays = (outletId: string, from: string, to: string): Promise<BookingDay> =>
  apiFetch<BookingDay>(`/v1/bookings?${new URLSearchParams({ outlet: outletId, from, to })}`);

/** Reads eight days anew. Those that begin today stay on the device, whatever else is looked at. */
export async function refreshBookings(outletId: string, from: string, today: string): Promise<void> {
  const read = () => fetchBookingDays(outletId, from, addDays(from, BOOKING_DAY_RANGE - 1));
  if (from === today) {
    let failure: unknown;
    await cache.refresh(outletId, () =>
      read().catch((error) => {
        failure = error;
        throw error;
      }),
    );
    if (failure) throw failure;
    return;
  }
  const day = await laterReads.ask(outletId, read);
  laterDays.set((known) => ({ ...known, [keyOf(outletId, from)]: day }));
}

/** After a visit was paid here: whoever sits there no longer isn't offered for payment again, whatever the stream tells. */
export function refreshBookingsToday(outletId: string): void {
  const today = outletDayAt(outletId, clockNow());
  void refreshBookings(outletId, today, today).catch(() => undefined);
}

const written = createChannel<string>('bookings');
/** Calls back with the outlet after each write of this till: the stream only tells of those of others. */
export const onBookingWritten = written.subscribe;

/** What the server has answered stands on every schedule of this till at once. */
export function showBooking(row: ServiceBooking): ServiceBooking {
  if (opened.get()[row.id]) keepOpened(row);
  const withRow = (day: BookingDay): BookingDay => ({
    ...day,
    bookings: [...day.bookings.filter(({ id }) => id !== row.id), row],
  });
  void cache.edit(row.outlet_id, (near) => near && withRow(near));
  laterReads.change(row.outlet_id, withRow);
  laterDays.set((known) =>
    Object.fromEntries(
      Object.entries(known).map(([key, day]) => [key, key.startsWith(row.outlet_id) ? withRow(day) : day]),
    ),
  );
  written.emit(row.outlet_id);
  return row;
}

const pathOf = (id: string, action = '') => `/v1/bookings/${encodeURIComponent(id)}${action}`;
const act = async (id: string, action: string, body: object, options?: WriteOptions) =>
  showBooking((await apiSend<BookingAnswer>('POST', pathOf(id, action), body, options)).booking);

/** A visit as it goes out, now or from the queue. */
export const bookingWrite = (body: NewBooking): EntryOf<'serviceBookingCreate'> => ({
  kind: 'serviceBookingCreate',
  ...newWrite(body.client_event_id),
  body: { ...body },
});

/**
 * Writes a visit down. The same event id says that it is the same promise: whoever changed the hour after a lost answer is
 * told that the first one stands.
 */
export async function createBookingOnline(entry: EntryOf<'serviceBookingCreate'>): Promise<ServiceBooking> {
  const row = showBooking(await sendWrite<ServiceBooking>(entry));
  const startsOf = (lines: readonly { starts_at: string }[]) =>
    lines.map(({ starts_at }) => Date.parse(starts_at)).sort();
  if (String(startsOf(row.lines)) !== String(startsOf(entry.body.lines))) {
    throw new ApiError('booking: saved with other hours', 422, { error: 'booking_replay_mismatch' });
  }
  return row;
}

export const arriveBookingOnline = (id: string, body: ArriveBooking) => act(id, '/arrive', body);
export const editBookingOnline = (id: string, body: EditBooking) => act(id, '/edit', body);
export const moveBookingOnline = (id: string, body: MoveBooking) => act(id, '/move', body);
/** Asked again, the server answers that they come: no press has to be remembered. */
export const restoreBookingOnline = (id: string) =>
  act(id, '/restore', { client_event_id: newClientEventId() });
export const undoLinkActionOnline = (id: string) => act(id, '/undo-link-action', {});
/** A code for exactly this amount. Once it is paid, the booking has it, whoever waits for it. */
export const createBookingQris = (id: string, amount: number): Promise<QrisCharge> =>
  apiSend<QrisCharge>('POST', pathOf(id, '/qris'), { amount });

/** Answers the cash that the customer gets back now. */
export async function cancelBookingOnline(
  id: string,
  body: CancelBooking,
  approval?: string,
): Promise<number> {
  const answer = await apiSend<CancelledBooking>('POST', pathOf(id, '/cancel'), body, { approval });
  showBooking(answer.booking);
  return answer.cash_hand_over_minor;
}

export const bookingLinkOnline = async (id: string, rotate: boolean): Promise<string> =>
  (await apiSend<{ url: string }>('POST', pathOf(id, '/link'), { rotate })).url;

export const fetchBookingDetail = (id: string) => apiFetch<BookingDetail>(pathOf(id));

/** What a customer has paid by a code, on every schedule of this till. */
export async function readPaidBooking(id: string): Promise<ServiceBooking> {
  const { booking } = await fetchBookingDetail(id);
  return showBooking(booking);
}

export async function fetchBookingAttention(outletId: string): Promise<BookingAttention> {
  const { rows = [], credits = [] } = await apiFetch<Partial<BookingAttention>>(
    `/v1/bookings/attention?outlet=${encodeURIComponent(outletId)}`,
  );
  return { rows, credits };
}

/** Who welcomed the customer at another till, and when; null for any other failure. */
export function alreadyArrivedOf(error: unknown): { deviceName: string; at: string } | null {
  if (apiErrorCode(error) !== 'booking_already_arrived') return null;
  const body = isApiErrorLike(error) ? error.body : null;
  const textOf = (value: unknown) => (typeof value === 'string' ? value : '');
  return { deviceName: textOf(body?.device_name), at: textOf(body?.at) };
}
