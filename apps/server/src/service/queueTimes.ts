/*
 * Turns queue entries into spans in which a person is busy. Entries are picked by when they were
 * called, narrowed by how the outlet takes payment or by the state of what was left there, and
 * then given a length. Minutes from the bill come first, the wishes noted in the queue second, and
 * a default last.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import { asServicePayTiming, DEFAULT_SERVICE_MIN, isPaidFirst } from '@meradin/domain/service/queueTimes';
import { wishMinutes } from '@meradin/domain/service/wishMinutes';
import { bundleSlotsOf } from '../catalog/bundleRows.ts';
import { items, itemVariants } from '../catalog/itemRows.ts';
import { lookUp, lookUpBy } from '../core/store/lookUp.ts';
import type { Db } from '../core/store/store.ts';
import { outlets } from '../outlet/outlets.ts';
import { titipanStates } from '../titipan/rows.ts';
import type { BusySpan, BusyTime } from './busyTime.ts';
import { minutesServed } from './minutesServed.ts';
import { type QueueRow, queueEntries } from './queueRows.ts';

const MINUTE_MS = 60_000;
const DAY_MS = 86_400_000;

/** Nobody is served for longer. */
const LONGEST_MS = 12 * 60 * MINUTE_MS;

/**
 * Of whoever serves somebody out of the queue, for as long as what they want takes. Who has paid first is served by all
 * on the bill, for as long as its services take. Of what a customer has left here nothing is paid by that: whoever was
 * called to it is at it until it is ready.
 */
export function queueTimes(db: Db, { outletId, from, until }: BusySpan): BusyTime[] {
  const timing = asServicePayTiming(db.get(outlets, outletId).service_pay_timing);
  const since = new Date(Date.parse(from) - LONGEST_MS).toISOString();
  // Entries still called have no lower bound, however old. Served ones must be called after since:
  // with from at 05:00 UTC on 21 March that is 17:00 on the 20th, and day is the 19th, a day of
  // slack because a business date can lag behind the UTC one. A null called_at fails the
  // comparison, which is why it can be asserted below.
  const found = db.where(
    queueEntries,
    `outlet_id = :outlet AND called_at <= :until
        AND (status = 'called' OR (status = 'served' AND business_date >= :day AND called_at > :since))`,
    {
      outlet: outletId,
      until,
      since,
      day: new Date(Date.parse(since) - DAY_MS).toISOString().slice(0, 10),
    },
  );
  const leftAs = lookUp(db, titipanStates, found, ({ order_id }) => order_id);
  const called = found.filter(({ status, called_at, ended_at, order_id }) => {
    const left = leftAs(order_id);
    if (left) return left.status === 'received';
    return (
      status === 'called' || isPaidFirst(timing, Date.parse(called_at!), Date.parse(ended_at ?? called_at!))
    );
  });
  const served = minutesServed(
    db,
    called.flatMap(({ order_id }) => order_id ?? []),
  );
  const minutesOf = wishedMinutes(
    db,
    called.flatMap(({ wanted_item_ids }) => wanted_item_ids),
  );
  const peopleOf = ({ order_id, called_staff_id, wanted_item_ids }: QueueRow): [string, number][] => {
    // People on the bill with 0 minutes drop out here. If nobody remains, the one who called
    // stands in with the wished minutes: 30 and 45 make 75, and no wishes at all give the default.
    const billed = order_id ? [...served(order_id).minutes].filter(([, minutes]) => minutes > 0) : [];
    if (billed.length > 0 || !called_staff_id) return billed;
    const wanted = addAmounts(wanted_item_ids.map(minutesOf));
    return [[called_staff_id, wanted || DEFAULT_SERVICE_MIN]];
  };
  return called.flatMap((entry) =>
    peopleOf(entry).flatMap(([staff_id, minutes]) => {
      // Compared as text, which works while both are ISO strings in UTC of the same form. Called
      // at 10:00 for 45 minutes, an entry is gone for a from of 10:45.
      const end = new Date(Date.parse(entry.called_at!) + minutes * MINUTE_MS).toISOString();
      return end > from ? [{ of: entry.id, staff_id, from: entry.called_at!, until: end }] : [];
    }),
  );
}

function wishedMinutes(db: Db, itemIds: string[]): (itemId: string) => number {
  const slotsOf = bundleSlotsOf(db, itemIds);
  const inSets = itemIds
    .flatMap(slotsOf)
    .flatMap(({ options }) => options.flatMap(({ item_id }) => item_id ?? []));
  const ids = [...itemIds, ...inSets];
  // Covers the options inside sets as well, because wishMinutes is handed timedOf to look up
  // further items by id.
  const itemOf = lookUp(db, items, ids);
  const sizesOf = lookUpBy(db, itemVariants, 'item_id', ids);
  const timedOf = (id: string) => ({
    duration_minutes: itemOf(id)?.duration_minutes,
    variants: sizesOf(id),
    bundle_slots: slotsOf(id),
  });
  return (id) => wishMinutes(timedOf(id), timedOf) ?? DEFAULT_SERVICE_MIN;
}
