import { DEFAULT_SERVICE_MIN } from '@meradin/domain/service/queueTimes';
import { settingsOf } from '../booking/bookingSettings.ts';
import { items } from '../catalog/itemRows.ts';
import { lookUp } from '../core/store/lookUp.ts';
import type { Db } from '../core/store/store.ts';
import type { BusySpan, BusyTime } from './busy.ts';
import { queueEntries } from './queueRows.ts';

const MINUTE_MS = 60_000;

/** Of whoever serves somebody out of the queue, for as long as what they want takes, unless that keeps nobody's hours. */
export const queueHolds = (db: Db, span: BusySpan): BusyTime[] =>
  settingsOf(db, span.outletId).walkin_blocks_calendar ? queueTimes(db, span) : [];

export function queueTimes(db: Db, { outletId, from, until }: BusySpan): BusyTime[] {
  const called = db
    .list(queueEntries, { outlet_id: outletId, status: 'called' })
    .filter(({ called_at }) => called_at !== null && called_at < until);
  const itemOf = lookUp(
    db,
    items,
    called.flatMap(({ wanted_item_ids }) => wanted_item_ids),
  );
  return called.flatMap(({ id, called_staff_id, called_at, wanted_item_ids }) => {
    if (!called_staff_id) return [];
    const minutes = wanted_item_ids.reduce(
      (sum, item) => sum + (itemOf(item)?.duration_minutes ?? DEFAULT_SERVICE_MIN),
      0,
    );
    const end = new Date(Date.parse(called_at!) + (minutes || DEFAULT_SERVICE_MIN) * MINUTE_MS).toISOString();
    return end > from ? [{ of: id, staff_id: called_staff_id, from: called_at!, until: end }] : [];
  });
}
