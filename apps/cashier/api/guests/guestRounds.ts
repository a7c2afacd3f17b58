import type { GuestRound, GuestRoundList } from '@meradin/wire/guests/guestRounds';
import { apiFetch } from '../http/client';

/** What guests of the outlet ordered by themselves within the last hour. */
export async function fetchGuestRounds(outletId: string): Promise<GuestRound[]> {
  const path = `/v1/guest-rounds?outlet_id=${encodeURIComponent(outletId)}`;
  return (await apiFetch<GuestRoundList>(path, { revalidateBootReuse: true })).rounds;
}
