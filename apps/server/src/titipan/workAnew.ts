/*
 * Works out what changes on an order's state when lines are added to it: whether it goes back from
 * ready to started, and until when it now takes. The added lines have to stand on the order
 * already, because their minutes are taken off the total to find what was there before. It reads
 * the outlet, the catalog and the standing lines, and returns a change without writing anything.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import { promisedAt, readyTooEarly, shopTimesOf } from '@meradin/domain/titipan/readyTime';
import { minutesLeft, workMinutes, workTimes } from '@meradin/domain/titipan/workMinutes';
import { standingLines } from '../bills/lines.ts';
import { items, itemVariants } from '../catalog/itemRows.ts';
import type { Db } from '../core/store/store.ts';
import type { Change } from '../core/store/table.ts';
import { outlets } from '../outlet/outlets.ts';
import { isWorkLine } from './openTitipan.ts';
import type { TitipanStateRow } from './rows.ts';
import type { NewWork } from './work.ts';

type Timed = Pick<NewWork, 'item_id' | 'item_variant_id' | 'quantity'>;

/** What was ready isn't any more once there is more to work on, and its owner comes back when that is done, too. */
export function workAnew(
  db: Db,
  state: TitipanStateRow,
  added: readonly NewWork[],
  now: string,
  /** Nobody has said until when it takes. */
  isUntimed = state.status === 'ready',
): Change<TitipanStateRow> {
  const { status, ready_at, outlet_id } = state;
  const work = added.filter((line) => isWorkLine(db, line));
  const outlet = db.find(outlets, outlet_id);
  // Goods alone, or an outlet that isn't found, give an empty change, so that a ready order stays
  // ready.
  if (work.length === 0 || !outlet) return {};
  const timed = ({ item_id, item_variant_id, quantity }: Timed) => ({
    name: '',
    item: db.find(items, item_id),
    size: db.find(itemVariants, item_variant_id),
    quantity,
  });
  const minutesOf = (lines: readonly Timed[]) =>
    addAmounts(lines.map((line) => workMinutes(timed(line), outlet.business_type)));
  // What is added stands there, too, by now.
  const standing = standingLines(db, state.id);
  // With 90 minutes standing, 30 of them just added, 60 were there before. Called before the lines
  // are put on, it would take off minutes that were never counted.
  const before = minutesLeft(minutesOf(standing) - minutesOf(work), state, Date.parse(now));
  const times = workTimes(work.map(timed), outlet.business_type, before);
  const shop = shopTimesOf(outlet);
  const isOver = status === 'ready' && ready_at <= now;
  // Without a needAt, only a ready order whose time has passed is promised a new one. Otherwise
  // this is false, and ready_at stays as it is.
  const later = readyTooEarly(times, ready_at, now, shop)?.needAt ?? (isOver && promisedAt(times, now, shop));
  return {
    ...(status === 'ready' && { status: 'started', status_changed_at: now }),
    ...(isUntimed && later && { ready_at: later }),
  };
}
