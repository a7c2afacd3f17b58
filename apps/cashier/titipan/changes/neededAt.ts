import { readyTooEarly } from '@meradin/domain/titipan/readyTime';
import { workMinutes } from '@meradin/domain/titipan/workMinutes';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import type { Goods } from '../board/goods';
import { shopTimes } from '../intake/dropOff';
import type { Draft } from './draft';

/** When the work that is added can be done, where that is later than what was promised. */
export function neededAt(
  { added }: Draft,
  { ready_at, pindahan }: Pick<Goods, 'ready_at' | 'pindahan'>,
  now: number,
): string | null {
  const outlet = getTillOutlet();
  if (!outlet || pindahan) return null;
  const work = added.map(({ name, item }) => ({
    name,
    minutes: workMinutes(item, outlet.business_type),
    options: [],
  }));
  return readyTooEarly(work, ready_at, new Date(now).toISOString(), shopTimes(outlet))?.needAt ?? null;
}
