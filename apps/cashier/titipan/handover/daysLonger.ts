import { dayAt } from '@meradin/domain/titipan/waiting';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { getCatalog } from '../../catalog/useCatalog';
import type { BoardTime } from '../board/boardRules';
import { type Goods, isOpenGoods } from '../board/goods';
import { isNight } from '../intake/dropOff';

/** How many days ago guests that stay by the night, and are still here, were to be fetched. */
export function daysLonger(goods: Goods, { now, offsetMin }: BoardTime): number {
  const outlet = getTillOutlet();
  const items = getCatalog().knownItemsById;
  const stays = outlet && goods.lines.some(({ item_id }) => isNight(outlet, items.get(item_id)));
  if (!stays || !isOpenGoods(goods) || goods.isShort) return 0;
  return Math.max(0, dayAt(now, offsetMin) - dayAt(Date.parse(goods.ready_at), offsetMin));
}
