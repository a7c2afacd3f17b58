import { leadDaysOf } from '@meradin/domain/preorder/leadDays';
import { addDays, outletClock } from '@meradin/domain/schedule/businessDay';
import { localDate } from '@meradin/domain/schedule/localDate';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import { clockNow } from '../../api/http/serverClock';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { getCart } from '../../cart/cartStore';
import { getCatalog } from '../../catalog/useCatalog';
import type { PreorderMark } from '../../order/cartLine';

/** The server takes no day beyond it. */
export const MOST_DAYS_AHEAD = 364;

/** By the calendar on the outlet's wall. */
export const outletToday = (): string => localDate(clockNow(), outletOffset());
export const outletOffset = (): number => outletClock(getTillOutlet()).utcOffsetMin;

/**
 * What is ordered is ready with the rest of the order, or else after its own days or the outlet's usual ones, and paid as
 * the outlet proposes. Until its settings are known that is a deposit, of which the sheet before the payment says how much.
 */
export function newMark(
  settings: TitipanSettings | null,
  item?: Pick<CatalogItem, 'preorder_lead_days'>,
): PreorderMark {
  const { dp_default_kind: kind, dp_default_value = 0 } = settings ?? {};
  const isWithout = settings !== null && (!kind || kind === 'none' || dp_default_value === 0);
  return { readyDate: readyDateOf(settings, item), payTiming: isWithout ? 'pickup' : 'deposit' };
}

function readyDateOf(settings: TitipanSettings | null, item?: Pick<CatalogItem, 'preorder_lead_days'>) {
  const today = outletToday();
  const usual = addDays(today, leadDaysOf(item, settings));
  const other = getCart().order.findLast(({ preorderMark }) => preorderMark);
  const day = other?.preorderMark?.readyDate;
  if (!day || day < today) return usual;
  const otherItem = getCatalog().knownItemsById.get(other?.itemId ?? '');
  const isChosen = day !== addDays(today, leadDaysOf(otherItem, settings));
  // Where somebody has promised a day, only what takes longer by itself comes later.
  const soonest = isChosen ? addDays(today, item?.preorder_lead_days ?? 0) : usual;
  return day > soonest ? day : soonest;
}
