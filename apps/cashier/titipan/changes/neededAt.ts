import { addAmounts } from '@meradin/domain/money/amounts';
import { wishMinutes } from '@meradin/domain/service/wishMinutes';
import { readyTooEarly, shopTimesOf } from '@meradin/domain/titipan/readyTime';
import { minutesLeft, workMinutes, workTimes } from '@meradin/domain/titipan/workMinutes';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { getCatalog } from '../../catalog/useCatalog';
import type { Goods } from '../board/goods';
import { DAY_MINUTES, isNight, nightsOf } from '../intake/dropOff';
import type { Draft } from './draft';

const DAY_MS = 86_400_000;

/** When the work that is added can be done, where that is later than what was promised. */
export function neededAt({ added, removed }: Draft, goods: Goods, now: number): string | null {
  const { ready_at, pindahan, lines } = goods;
  const outlet = getTillOutlet();
  if (!outlet || pindahan) return null;
  const items = getCatalog().knownItemsById;
  const before = lines.map(({ id, item_id, quantity }) => ({
    id,
    itemId: item_id,
    item: items.get(item_id),
    quantity: Number(quantity),
  }));
  const isStay = ({ item }: { item?: CatalogItem | undefined }) => isNight(outlet, item);
  const gone = before.filter(({ id }) => removed.includes(id));
  const after = [...before.filter((line) => !gone.includes(line)), ...added];
  const nights = nightsOf(after.filter(isStay)) - nightsOf(before.filter(isStay));
  // One night follows the others.
  if (nights > 0) return new Date(Date.parse(ready_at) + nights * DAY_MS).toISOString();
  const times = workTimes(
    added
      .filter((each) => !isStay(each))
      .map((each) => ({ ...each, size: each.item?.variants?.find(({ id }) => id === each.variantId) })),
    outlet.business_type,
    stillToDo(outlet, goods, removed, now),
  );
  // A dog that joins a cat has its own nights before it, but not one that was written down as a cat.
  const joining = (nightsOf(added.filter(isStay)) - nightsOf(gone.filter(isStay))) * DAY_MINUTES;
  const work = [...times, { name: '', minutes: joining, options: [] }];
  return readyTooEarly(work, ready_at, new Date(now).toISOString(), shopTimesOf(outlet))?.needAt ?? null;
}

/** How long the work takes that stands on the order already, and stays there. */
function stillToDo(outlet: Outlet, goods: Goods, removed: Draft['removed'], now: number): number {
  const items = getCatalog().knownItemsById;
  const minutes = goods.lines
    .filter(({ id }) => !removed.includes(id))
    .map(({ item_id, variant_id, quantity }) => {
      const item = items.get(item_id);
      const size = item?.variants?.find(({ id }) => id === variant_id);
      // A set stands there without its parts.
      const set = item?.bundle_slots && { duration_minutes: wishMinutes(item, (id) => items.get(id)) };
      return workMinutes({ item: set ?? item, size, quantity: Number(quantity) }, outlet.business_type);
    });
  return minutesLeft(addAmounts(minutes), goods, now);
}
