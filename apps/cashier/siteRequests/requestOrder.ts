import type { SiteRequest } from '@meradin/wire/guests/siteRequests';
import { apiErrorCode, isApiErrorLike } from '../api/http/errors';
import { translateApiError } from '../api/http/translateApiError';
import type { Translate } from '../i18n/translate';

export const expiryMs = ({ expires_at }: SiteRequest): number => {
  const at = Date.parse(expires_at ?? '');
  return Number.isNaN(at) ? Number.POSITIVE_INFINITY : at;
};

/** Guests who want a table can wait until they would come. */
export const hasLapsed = (request: SiteRequest, now: number): boolean =>
  Math.min(
    expiryMs(request),
    request.kind === 'food_order' ? Number.POSITIVE_INFINITY : siteFoodReadyMs(request),
  ) <= now;

/** Whoever has the least time left comes first, and those for whom it is too late come last. */
export const sortFoodByExpiry = (requests: readonly SiteRequest[], now: number): SiteRequest[] =>
  [...requests].sort(
    (a, b) => Number(hasLapsed(a, now)) - Number(hasLapsed(b, now)) || compare(expiryMs(a), expiryMs(b)),
  );

/** Two without an end are equal, which a difference wouldn't say. */
const compare = (a: number, b: number): number => (a === b ? 0 : a < b ? -1 : 1);

/** Without a time that can be read, it counts as ready. */
export const siteFoodReadyMs = ({ ready_at, wanted_at }: SiteRequest): number =>
  Date.parse(ready_at ?? wanted_at) || 0;

/** "pesanan ke-3 · 1 kali tidak diambil" */
export function siteFoodHistory({ prior_orders = 0, prior_no_shows = 0 }: SiteRequest, t: Translate): string {
  const n = prior_orders + 1;
  const parts = [n <= 1 ? t('siteRequests.history.first') : t('siteRequests.history.nth', { n })];
  if (prior_no_shows > 0) parts.push(t('siteRequests.history.noShows', { n: prior_no_shows }));
  return parts.join(' · ');
}

export function siteRefusalText(error: unknown, t: Translate): string {
  const items = isApiErrorLike(error) ? error.body?.items : undefined;
  const names = Array.isArray(items) ? items.filter((name) => typeof name === 'string' && name.trim()) : [];
  return apiErrorCode(error) === 'site_order_items_unavailable' && names.length > 0
    ? t('siteRequests.itemsUnavailableNamed', { items: names.join(', ') })
    : translateApiError(error, t);
}

/** From here on somebody has to hurry. */
export const URGENT_MS = 2 * 60_000;
export const SOON_MS = 5 * 60_000;
