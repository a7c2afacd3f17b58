import type { GuestRound, GuestRoundList, TakenTickets } from '@meradin/wire/guests/guestRounds';
import { apiFetch, apiSend } from '../http/client';

/** What guests of the outlet ordered by themselves within the last hour. */
export async function fetchGuestRounds(outletId: string): Promise<GuestRound[]> {
  const path = `/v1/guest-rounds?outlet_id=${encodeURIComponent(outletId)}`;
  return (await apiFetch<GuestRoundList>(path, { revalidateBootReuse: true })).rounds;
}

/** From now on this till prints them. The same event gets the same tickets again. */
export async function takeGuestTickets(eventId: string, outletId: string): Promise<TakenTickets['tickets']> {
  const body = { client_event_id: eventId, outlet_id: outletId };
  return (await apiSend<TakenTickets>('POST', '/v1/guest-rounds/tickets', body)).tickets;
}
