import { leadDaysOf } from '@meradin/domain/preorder/leadDays';
import { addDays, outletClock } from '@meradin/domain/schedule/businessDay';
import { localDate } from '@meradin/domain/schedule/localDate';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import { clockNow } from '../../api/http/serverClock';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import type { PreorderMark } from '../../order/cartLine';

/** The server takes no day beyond it. */
export const MOST_DAYS_AHEAD = 364;

/** By the calendar on the outlet's wall. */
export const outletToday = (): string => localDate(clockNow(), outletOffset());
export const outletOffset = (): number => outletClock(getTillOutlet()).utcOffsetMin;

/**
 * What is ordered is ready after its own days or the outlet's usual ones, and paid as the outlet proposes. Until its
 * settings are known that is a deposit, of which the sheet before the payment says how much.
 */
export function newMark(
  settings: TitipanSettings | null,
  item?: Pick<CatalogItem, 'preorder_lead_days'>,
): PreorderMark {
  const { dp_default_kind: kind, dp_default_value = 0 } = settings ?? {};
  const isWithout = settings !== null && (!kind || kind === 'none' || dp_default_value === 0);
  return {
    readyDate: addDays(outletToday(), leadDaysOf(item, settings)),
    payTiming: isWithout ? 'pickup' : 'deposit',
  };
}
