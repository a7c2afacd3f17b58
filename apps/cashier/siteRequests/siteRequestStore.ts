import type { AcceptedSiteOrder, SiteRequest } from '@meradin/wire/guests/siteRequests';
import { onCacheWipe } from '../api/cache/cacheWipe';
import { createScopedFileCache } from '../api/cache/fileCache';
import { acceptSiteOrder, declineSiteRequests, fetchSiteRequests } from '../api/guests/siteRequests';
import { apiErrorCode, isNetworkFailure } from '../api/http/errors';
import { clockNow } from '../api/http/serverClock';
import { createOnce } from '../api/write/once';
import { createChannel } from '../platform/createChannel';
import { createStore, useStore } from '../platform/createStore';
import { hasLapsed } from './requestOrder';

export interface SiteRequestAnswer {
  request: SiteRequest;
  outcome: 'accepted' | 'declined';
  orderNumber?: string;
  reason?: string;
}

interface SiteRequests {
  outletId: string | null;
  open: readonly SiteRequest[];
  /** Accepted, and not fetched yet. */
  waiting: readonly SiteRequest[];
  declineReasons: readonly string[];
  /** The page takes no orders until tomorrow. */
  isPaused: boolean;
  /** Given on this till since it was started, the newest first. */
  answers: readonly SiteRequestAnswer[];
}

const NONE: SiteRequests = {
  outletId: null,
  open: [],
  waiting: [],
  declineReasons: [],
  isPaused: false,
  answers: [],
};

const requests = createStore(NONE);
export const getSiteRequests = requests.get;
export const useSiteRequests = () => useStore(requests);

const arrivals = createChannel<readonly SiteRequest[]>('web orders');
/** Heard once on this device for each request that can still be answered, however many reads and starts there are. */
export const onNewSiteRequests = arrivals.subscribe;
const recovered = createChannel<AcceptedSiteOrder>('web order accepted after all');
/** Accepted a moment ago, though this till had no answer then. */
export const onRecoveredSiteOrder = recovered.subscribe;

/** By their ids, also those of before the last start. */
const announced = createScopedFileCache<string[]>({
  name: 'site-requests-announced',
  field: 'ids',
  scopeKey: 'outletId',
});
/** Answered or lapsed: an older read that still lists them must not bring them back. */
const settled = new Set<string>();
/** Nobody came for them. */
const missed = new Set<string>();
/** Only by its id the server knows a repeat from another till. */
const once = createOnce();
/** Without an answer so far. */
const unsure = new Set<string>();
const underWay = new Set<string>();

/** For a till that hears nothing at the moment. */
export const SITE_REQUESTS_POLL_MS = 15_000;

let asked = 0;
let shown = 0;

function reset(): void {
  for (const known of [settled, missed, unsure, underWay, handedOver]) known.clear();
  // What is still on its way belongs to the former business.
  shown = asked;
  requests.set(NONE);
}
onCacheWipe(reset);

export function serveSiteRequests(outletId: string): void {
  if (requests.get().outletId !== outletId) requests.set({ ...NONE, outletId });
}

/** Never rejects: the next look brings what this one missed. Without `tells`, so does the news of it. */
export async function refreshSiteRequests(outletId: string, { tells = true } = {}): Promise<void> {
  const number = ++asked;
  try {
    await announced.load(outletId);
    const answer = await fetchSiteRequests(outletId);
    if (number <= shown || requests.get().outletId !== outletId) return;
    shown = number;
    const open = answer.requests.filter(({ id }) => !settled.has(id));
    const waiting = answer.accepted_food.filter(({ id }) => !missed.has(id));
    const { decline_reasons: declineReasons, is_paused_today: isPaused = false } = answer;
    requests.set((all) => ({ ...all, open, waiting, declineReasons, isPaused }));
    if (tells) announce(outletId, open);
    void recoverLostFoodAccepts(waiting);
  } catch {
    // What is known stays.
  }
}

function announce(outletId: string, open: readonly SiteRequest[]): void {
  const known = announced.peek(outletId) ?? [];
  const fresh = open.filter((request) => !known.includes(request.id) && !hasLapsed(request, clockNow()));
  if (fresh.length === 0) return;
  const still = known.filter((id) => open.some((request) => request.id === id));
  void announced.save(outletId, [...still, ...fresh.map(({ id }) => id)]);
  arrivals.emit(fresh);
}

/** These orders are there, so their accepts have arrived: the same press asks what became of it. */
async function recoverLostFoodAccepts(waiting: readonly SiteRequest[]): Promise<void> {
  for (const request of waiting) {
    if (!unsure.has(request.id) || underWay.has(request.id)) continue;
    const answer = await acceptFoodSiteRequest(request).catch(() => undefined);
    if (answer) recovered.emit(answer);
  }
}

export async function acceptFoodSiteRequest(request: SiteRequest): Promise<AcceptedSiteOrder> {
  const { id } = request;
  underWay.add(id);
  try {
    const answer = await once(id, (tap) => acceptSiteOrder(id, tap));
    unsure.delete(id);
    note({ request, outcome: 'accepted', orderNumber: answer.order_number });
    return answer;
  } catch (error) {
    if (isNetworkFailure(error)) unsure.add(id);
    else unsure.delete(id);
    dropIfGone(id, error);
    throw error;
  } finally {
    underWay.delete(id);
  }
}

/** Handed to the form of reservations, by their ids: the next look may leave them out before it is saved. */
const handedOver = new Map<string, SiteRequest>();
export const handOver = (request: SiteRequest) => handedOver.set(request.id, request);

/** Their reservation was written at this till. False for those that it doesn't know. */
export function noteReservedRequest(id: string, wanted_at: string): boolean {
  const request = handedOver.get(id);
  if (request) note({ request: { ...request, wanted_at }, outcome: 'accepted' });
  return request !== undefined;
}

/** Answers how many it declined; the others had an answer already, and leave the list as well. */
export async function declineManySiteRequests(
  given: readonly SiteRequest[],
  reason: string,
): Promise<number> {
  const declined = await declineSiteRequests(
    given.map(({ id }) => id),
    reason.trim(),
  );
  const ids = new Set(declined.map(({ id }) => id));
  for (const request of given) {
    if (ids.has(request.id)) note({ request, outcome: 'declined', reason: reason.trim() });
    else dropSiteRequest(request.id);
  }
  return ids.size;
}

function note(answer: SiteRequestAnswer): void {
  const { id } = answer.request;
  requests.set((all) => ({
    ...all,
    answers: [answer, ...all.answers.filter(({ request }) => request.id !== id)],
  }));
  dropSiteRequest(id);
}

/** Somebody else has answered it, or it has lapsed. */
export function dropSiteRequest(id: string): void {
  settled.add(id);
  requests.set((all) => ({ ...all, open: all.open.filter((request) => request.id !== id) }));
}

const GONE: (string | null)[] = ['site_request_taken', 'site_request_expired'];

function dropIfGone(id: string, error: unknown): void {
  if (GONE.includes(apiErrorCode(error))) dropSiteRequest(id);
}

/** Nobody came for it. */
export function dropWaiting(id: string): void {
  missed.add(id);
  requests.set((all) => ({ ...all, waiting: all.waiting.filter((request) => request.id !== id) }));
}
