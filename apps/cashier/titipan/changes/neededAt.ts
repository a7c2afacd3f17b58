import { addAmounts } from '@meradin/domain/money/amounts';
import { readyTooEarly } from '@meradin/domain/titipan/readyTime';
import { workMinutes } from '@meradin/domain/titipan/workMinutes';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { getCatalog } from '../../catalog/useCatalog';
import type { Goods } from '../board/goods';
import { isNight, shopTimes } from '../intake/dropOff';
import type { Draft } from './draft';

const DAY_MS = 86_400_000;

/** When the work that is added can be done, where that is later than what was promised. */
export function neededAt(
  { added, removed }: Draft,
  { ready_at, pindahan, lines }: Pick<Goods, 'ready_at' | 'pindahan' | 'lines'>,
  now: number,
): string | null {
  const outlet = getTillOutlet();
  if (!outlet || pindahan) return null;
  const items = getCatalog().knownItemsById;
  const nightsOf = (stays: readonly { item?: CatalogItem | undefined; quantity: number }[]) =>
    addAmounts(stays.map(({ item, quantity }) => (isNight(outlet, item) ? quantity : 0)));
  const gone = lines.filter(({ id }) => removed.includes(id));
  const nights =
    nightsOf(added) -
    nightsOf(gone.map(({ item_id, quantity }) => ({ item: items.get(item_id), quantity: Number(quantity) })));
  // One night follows the others.
  if (nights > 0) return new Date(Date.parse(ready_at) + nights * DAY_MS).toISOString();
  const work = added.map(({ name, item }) => ({
    name,
    minutes: workMinutes(item, outlet.business_type),
    options: [],
  }));
  return readyTooEarly(work, ready_at, new Date(now).toISOString(), shopTimes(outlet))?.needAt ?? null;
}
