/*
 * Looks through the catalog for items that match the query but aren't offered now, and tells when
 * each is offered next. The outlet's id, clock offset and channel go into both questions, so "not
 * now" and "from when" are judged alike.
 */
import { isOffered, nextOffered, tillChannel } from '@meradin/domain/catalog/offered';
import { dateNow } from '../../api/http/serverClock';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { catalogProduct } from '../../catalog/catalogProduct';
import { getCatalog } from '../../catalog/useCatalog';

const MOST = 3;

/** What a search would find at another hour or on other days, and from when on. */
export function soldLater(query: string, locale: string): { id: string; name: string; from: Date }[] {
  const now = dateNow();
  const outlet = getTillOutlet();
  const channel = tillChannel(outlet?.vertical);
  const offer = {
    outletId: outlet?.id,
    utcOffsetMin: outlet?.utc_offset_min,
    ...(channel && { channels: [channel] }),
  };
  const found: ReturnType<typeof soldLater> = [];
  for (const item of getCatalog().itemsById.values()) {
    const { availability_schedule, availability_periods, availability_windows } = item;
    // Without any schedule there is no hour to wait for, so such items are passed over before
    // their search text is built.
    if (!availability_schedule && !availability_periods?.length && !availability_windows?.length) continue;
    const { id, name, searchText } = catalogProduct(item, locale, now);
    if (!searchText.includes(query.toLowerCase()) || isOffered(item, now, offer)) continue;
    const from = nextOffered(item, now, offer);
    if (from) found.push({ id, name, from });
    // Counts only what was added, so these are the first three in catalog order, not the three
    // soonest.
    if (found.length === MOST) break;
  }
  return found;
}
