import type { SetAvailabilitySchedule } from '@meradin/wire/catalog/itemAvailability';
import type { CatalogItem, SellingPeriod } from '@meradin/wire/catalog/items';
import { errorStatus } from '../http/errors';
import type { EntryOf, NewOutboxEntry, OutboxEntry } from '../outbox/queue/entry';
import { newWrite } from '../write/newWrite';
import { isHeldBack, raceOrEnqueue } from '../write/raceOrEnqueue';
import { sendWrite } from '../write/sendWrite';

const PATIENCE_MS = 3_000;

export type Schedule = SetAvailabilitySchedule['schedule'];
export type NewPeriod = Omit<SellingPeriod, 'id'>;
/** Whether it still has to reach the server. */
type Written = Promise<{ queued: boolean }>;

async function write(entry: NewOutboxEntry, send: () => Promise<unknown> = () => sendWrite(entry)): Written {
  return { queued: isHeldBack(await raceOrEnqueue(entry, send, PATIENCE_MS)) };
}

/** Null sells the item at all hours again. */
export const setAvailabilitySchedule = (itemId: string, schedule: Schedule): Written =>
  write({ ...newWrite(), kind: 'setAvailabilitySchedule', itemId, schedule });

/** The caller keeps the event id until it is done, so that a lost answer makes no second period. */
export const createAvailabilityPeriod = (itemId: string, period: NewPeriod, eventId: string): Written =>
  write({ ...newWrite(eventId), kind: 'createAvailabilityPeriod', itemId, body: period });

export function deleteAvailabilityPeriod(periodId: string): Written {
  const entry: EntryOf<'deleteAvailabilityPeriod'> = {
    ...newWrite(),
    kind: 'deleteAvailabilityPeriod',
    periodId,
  };
  return write(entry, () =>
    sendWrite(entry).catch((error: unknown) => {
      // A colleague was faster.
      if (errorStatus(error) !== 404) throw error;
    }),
  );
}

export interface SellingTimes {
  schedule: Schedule;
  /** One that waits for the server has no id yet. */
  periods: readonly (NewPeriod & { id?: string })[];
}

/** When an item is sold: as the server says, with what this till has changed and still has to send. */
export function timesWithWrites(item: CatalogItem, queue: readonly OutboxEntry[]): SellingTimes {
  let { availability_schedule: schedule = null, availability_periods = [] } = item;
  let periods: SellingTimes['periods'] = availability_periods;
  for (const entry of queue) {
    if (entry.kind === 'setAvailabilitySchedule' && entry.itemId === item.id) {
      schedule = entry.schedule;
    }
    if (entry.kind === 'deleteAvailabilityPeriod')
      periods = periods.filter(({ id }) => id !== entry.periodId);
    if (entry.kind === 'createAvailabilityPeriod' && entry.itemId === item.id) {
      const { label, starts_at, ends_at } = entry.body;
      // The server may have it, and only its answer got lost.
      const isThere = periods.some((one) => one.label === label && one.starts_at === starts_at);
      if (!isThere) periods = [...periods, { label, starts_at, ends_at }];
    }
  }
  return { schedule, periods };
}
