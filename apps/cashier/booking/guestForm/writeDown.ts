import type { NewReservation, ReservationChange, SavedReservation } from '@meradin/wire/booking/reservations';
import type { NewWaitlistEntry } from '@meradin/wire/booking/waitlist';
import { saveBooking } from '../../api/booking/paidBookings';
import { changeReservation, createReservation } from '../../api/booking/reservations';
import { createWaitlistEntry, setWaitlistStatus } from '../../api/booking/waitlist';
import { isRefusal } from '../../api/write/refusal';
import { asManager } from '../asManager';
import type { GuestDraft } from '../desk';

/**
 * A reservation as it is typed now. After a lost answer nobody knows whether the server has it as it was typed before:
 * the first try goes out again, and what was typed since follows as a change.
 */
export async function writeDown(
  { id, clientEventId, wasSent = false }: Pick<GuestDraft, 'id' | 'clientEventId' | 'wasSent'>,
  body: NewReservation,
  /** As it stood before: what another till has changed meanwhile stays as it is. */
  before?: NewReservation,
): Promise<SavedReservation> {
  const { client_event_id: _event, outlet_id: _outlet, site_request_id: _site, payment, ...typed } = body;
  const change = before && !wasSent ? changedIn(typed, before) : typed;
  // Saying the same again changes nothing, so that it needs no id to be known by.
  const save = (known: string) =>
    asManager(body.contact_name, (request) => changeReservation(known, change, request));
  if (id && !payment) return save(id);
  const send = () =>
    asManager(body.contact_name, (request) =>
      payment ? saveBooking({ clientEventId, id, body, change }, request) : createReservation(body, request),
    );
  if (!wasSent) return send();
  const first = await send().catch((error) => {
    // Nothing came of it, and the refusal may be about what was typed before.
    if (isRefusal(error)) return send();
    throw error;
  });
  return { ...first, ...(await save(first.id)) };
}

const changedIn = (typed: ReservationChange, before: ReservationChange): ReservationChange =>
  Object.fromEntries(
    Object.entries(typed).filter(
      ([field, value]) => JSON.stringify(value) !== JSON.stringify(before[field as keyof ReservationChange]),
    ),
  );

/** The same for guests who wait. Nobody can change those: they are written down anew, and the first try leaves. */
export async function writeDownWaiting(
  { wasSent = false }: Pick<GuestDraft, 'wasSent'>,
  body: NewWaitlistEntry,
): Promise<void> {
  const first = await createWaitlistEntry(body);
  const said = ['contact_name', 'contact_phone', 'party_size', 'area_preference', 'note'] as const;
  if (!wasSent || said.every((field) => (first[field] ?? '') === (body[field] ?? ''))) return;
  await createWaitlistEntry({ ...body, client_event_id: `${body.client_event_id}:again` });
  await setWaitlistStatus(first.id, 'cancelled');
}
