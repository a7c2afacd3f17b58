/*
 * Keeps the stamp cards of up to 500 customers on the device, however old, so that a card can be
 * shown without the server. A refresh brings one customer's card up to date, while the program and
 * the attention list are fetched on every call.
 */
import { USUAL_CARD } from '@meradin/domain/shift/stampCard';
import type {
  StampAttention,
  StampCard,
  StampProgram,
  StampProgramChange,
} from '@meradin/wire/packs/stampCards';
import { createKeyedCache } from '../cache/keyedCache';
import { apiFetch, apiSend } from '../http/client';

/** Of the customers who were here last. */
const cards = createKeyedCache<StampCard>({
  name: 'stamp-cards',
  maxAgeMs: Number.POSITIVE_INFINITY,
  maxEntries: 500,
});

export const loadCachedStampCard = async (customerId: string): Promise<StampCard | null> => {
  // Stored cards have to be read in first; peekStampCard doesn't wait for that.
  await cards.hydrate();
  return cards.get(customerId)?.data ?? null;
};

/** As the device knows it, for what is written while somebody pays. */
export const peekStampCard = (customerId: string): StampCard | null => cards.get(customerId)?.data ?? null;

/** Null without a card, or without an answer. */
export async function refreshStampCard(customerId: string): Promise<StampCard | null> {
  const path = `/v1/customers/${encodeURIComponent(customerId)}/stamp-cards`;
  // A failed request becomes null and leaves the kept card alone. An answer whose card is null
  // removes it. The caller gets null for both.
  const answer = await apiFetch<{ card: StampCard | null }>(path).catch(() => null);
  if (answer?.card) void cards.set(customerId, answer.card);
  else if (answer) void cards.remove(customerId);
  return answer?.card ?? null;
}

const program = '/v1/stamp-card-program';
export const fetchStampProgram = async (): Promise<StampProgram> =>
  (await apiFetch<{ program: StampProgram | null }>(program)).program ?? { id: '', ...USUAL_CARD };
export const patchStampProgram = (change: StampProgramChange): Promise<StampProgram> =>
  apiSend('PATCH', program, change);
export const fetchStampAttention = async (): Promise<StampAttention['items']> =>
  (await apiFetch<StampAttention>('/v1/stamp-cards/attention')).items;
