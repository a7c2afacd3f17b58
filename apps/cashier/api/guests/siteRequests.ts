/*
 * Calls the API about what guests ask for on an outlet's page: listing, accepting, declining and
 * noting a no-show, and the outlet's settings for such orders. Ids are escaped wherever they enter
 * a path or query. Nothing is kept here, and accepting also reads the till's outlet for its
 * kitchen print mode.
 */
import type {
  AcceptedSiteOrder,
  DeclinedSiteRequests,
  SiteRequest,
  SiteRequestList,
  SiteSettingsAnswer,
  SiteSettingsChange,
} from '@meradin/wire/guests/siteRequests';
import { apiFetch, apiSend } from '../http/client';
import { getTillOutlet } from '../outlet/useTillOutlet';

const of = (requestId: string) => `/v1/site-requests/${encodeURIComponent(requestId)}`;
const settingsOf = (outletId: string) => `/v1/site-order-settings?outlet_id=${encodeURIComponent(outletId)}`;

/** What guests of the outlet's page wait for. */
export const fetchSiteRequests = (outletId: string): Promise<SiteRequestList> =>
  apiFetch(`/v1/site-requests?outlet_id=${encodeURIComponent(outletId)}`, { revalidateBootReuse: true });

/** The same press may be sent again: it makes one bill. */
export const acceptSiteOrder = (requestId: string, accept_tap: string): Promise<AcceptedSiteOrder> =>
  apiSend('POST', `${of(requestId)}/accept-order`, {
    accept_tap,
    kitchen_print_client_mode: getTillOutlet()?.kitchen_print_mode ?? 'cashier',
  });

/** Answers those that nobody had answered before. */
export const declineSiteRequests = async (ids: readonly string[], reason: string): Promise<SiteRequest[]> =>
  (await apiSend<DeclinedSiteRequests>('POST', '/v1/site-requests/decline', { ids, reason })).requests;

/**
 * The caller supplies the event id, so it can send the same one again for the same press. The
 * approval goes into the request options, not the body.
 */
export const noteSiteNoShow = (
  requestId: string,
  { eventId, approval }: { eventId: string; approval?: string },
): Promise<void> => apiSend('POST', `${of(requestId)}/no-show`, { client_event_id: eventId }, { approval });

export const fetchSiteSettings = (outletId: string): Promise<SiteSettingsAnswer> =>
  apiFetch(settingsOf(outletId), { revalidateBootReuse: true });

/**
 * The outlet is named in the query; the body is just the change.
 */
export const changeSiteSettings = (outletId: string, change: SiteSettingsChange): Promise<void> =>
  apiSend('PATCH', settingsOf(outletId), change);

export const unblockSitePhone = (phone: string): Promise<void> =>
  apiSend('POST', '/v1/site-order-settings/unblock', { phone });
