import { utcOffsetOf } from '@meradin/domain/schedule/outletOffset';
import { promisedAt, readyTooEarly } from '@meradin/domain/titipan/readyTime';
import { workTimes } from '@meradin/domain/titipan/workMinutes';
import { items, itemVariants } from '../catalog/itemRows.ts';
import type { Db } from '../core/store/store.ts';
import type { Change } from '../core/store/table.ts';
import { outlets } from '../outlet/outlets.ts';
import { isWorkLine } from './openTitipan.ts';
import type { TitipanStateRow } from './rows.ts';
import type { NewWork } from './work.ts';

/** What was ready isn't any more once there is more to work on, and its owner comes back when that is done, too. */
export function workAnew(
  db: Db,
  { status, ready_at, outlet_id }: TitipanStateRow,
  added: readonly NewWork[],
  now: string,
  /** Nobody has said until when it takes. */
  isUntimed = status === 'ready',
): Change<TitipanStateRow> {
  const work = added.filter((line) => isWorkLine(db, line));
  const outlet = outlet_id && db.find(outlets, outlet_id);
  if (work.length === 0 || !outlet) return {};
  const lines = work.map(({ item_id, item_variant_id, quantity }) => ({
    name: '',
    item: item_id ? db.find(items, item_id) : undefined,
    size: item_variant_id ? db.find(itemVariants, item_variant_id) : undefined,
    quantity,
  }));
  const times = workTimes(lines, outlet.business_type);
  const { opens_at: opensAt = null, closes_at: closesAt = null } = outlet;
  const shop = { opensAt, closesAt, utcOffsetMin: utcOffsetOf(outlet) };
  const isOver = status === 'ready' && ready_at <= now;
  const later = readyTooEarly(times, ready_at, now, shop)?.needAt ?? (isOver && promisedAt(times, now, shop));
  return {
    ...(status === 'ready' && { status: 'started', status_changed_at: now }),
    ...(isUntimed && later && { ready_at: later }),
  };
}
