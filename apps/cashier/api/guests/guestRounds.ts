import type { GuestRound, GuestRoundList } from '@meradin/wire/guests/guestRounds';
import { apiFetch } from '../http/client';

const own = new Set<string>();
/** Guests have keyed it on this very till, which needn't ring for them. */
export const noteOwnRound = (id: string) => void own.add(id);

/** What guests of the outlet ordered by themselves within the last hour, elsewhere. */
export async function fetchGuestRounds(outletId: string): Promise<GuestRound[]> {
  const path = `/v1/guest-rounds?outlet_id=${encodeURIComponent(outletId)}`;
  const { rounds } = await apiFetch<GuestRoundList>(path, { revalidateBootReuse: true });
  return rounds.filter(({ id }) => !own.has(id));
}
