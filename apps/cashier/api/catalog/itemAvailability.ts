import type { SetAvailabilitySchedule } from '@meradin/wire/catalog/itemAvailability';
import type { CatalogItem, SellingPeriod } from '@meradin/wire/catalog/items';
import { apiSend } from '../http/client';
import { errorStatus } from '../http/errors';
import type { OutboxEntry } from '../outbox/queue/entry';
import { newWrite } from '../write/newWrite';
import { isHeldBack, raceOrEnqueue } from '../write/raceOrEnqueue';

const PATIENCE_MS = 3_000;

export type Schedule = SetAvailabilitySchedule['schedule'];
export type NewPeriod = Omit<SellingPeriod, 'id'>;
/** Whether it still has to reach the server. */
type Written = Promise<{ queued: boolean }>;

const ofItem = (itemId: string, what: string) => `/v1/items/${encodeURIComponent(itemId)}/${what}`;

async function write(...race: Parameters<typeof raceOrEnqueue<unknown>>): Written {
  return { queued: isHeldBack(await raceOrEnqueue(...race)) };
}

/** Null sells the item at all hours again. */
export function setAvailabilitySchedule(itemId: string, schedule: Schedule): Written {
  const about = newWrite();
  const body = { schedule, client_event_id: about.clientEventId };
  return write(
    { ...about, kind: 'setAvailabilitySchedule', itemId, schedule },
    () => apiSend('PATCH', ofItem(itemId, 'availability-schedule'), body),
    PATIENCE_MS,
  );
}

/** The caller keeps the event id until it is done, so that a lost answer makes no second period. */
export function createAvailabilityPeriod(itemId: string, period: NewPeriod, eventId: string): Written {
  const body = { ...period, client_event_id: eventId };
  return write(
    { ...newWrite(eventId), kind: 'createAvailabilityPeriod', itemId, body: period },
    () => apiSend('POST', ofItem(itemId, 'availability-periods'), body),
    PATIENCE_MS,
  );
}

export const deleteAvailabilityPeriod = (periodId: string): Written =>
  write(
    { ...newWrite(), kind: 'deleteAvailabilityPeriod', periodId },
    () =>
      apiSend('DELETE', `/v1/availability-periods/${encodeURIComponent(periodId)}`).catch(
        (error: unknown) => {
          // A colleague was faster.
          if (errorStatus(error) !== 404) throw error;
        },
      ),
    PATIENCE_MS,
  );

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
