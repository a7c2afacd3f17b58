import type {
  MarkTempOut,
  NewAvailabilityPeriod,
  SetAvailabilitySchedule,
} from '@meradin/wire/catalog/itemAvailability';
import { sendEntry } from '../drainRequest';
import type { DrainStep } from '../step';
import { deleteRecord } from './deleteRecord';
import { knownIsDone, settled } from './settled';

const itemUrl = (itemId: string, what: string) => `/v1/items/${encodeURIComponent(itemId)}/${what}`;

export const drainItemTempOut: DrainStep<'itemTempOut'> = (entry) => {
  const { itemId, outletId, action, until, clientEventId } = entry;
  const path = itemUrl(itemId, 'temp-out');
  if (action !== 'mark') {
    const place = outletId ? `&outlet_id=${encodeURIComponent(outletId)}` : '';
    const query = `?client_event_id=${encodeURIComponent(clientEventId)}${place}`;
    return settled(sendEntry(entry, 'DELETE', path + query), knownIsDone);
  }
  const reason = entry.reason?.trim() || undefined;
  const body = { reason, until, outlet_id: outletId, client_event_id: clientEventId } satisfies MarkTempOut;
  return settled(sendEntry(entry, 'POST', path, body), knownIsDone);
};

export const drainSetAvailabilitySchedule: DrainStep<'setAvailabilitySchedule'> = (entry) => {
  const body = {
    schedule: entry.schedule,
    client_event_id: entry.clientEventId,
  } satisfies SetAvailabilitySchedule;
  const offline = { actor_authenticated_offline: entry.authoredOffline === true };
  const path = itemUrl(entry.itemId, 'availability-schedule');
  return settled(sendEntry(entry, 'PATCH', path, { ...body, ...offline }), knownIsDone);
};

export const drainCreateAvailabilityPeriod: DrainStep<'createAvailabilityPeriod'> = (entry) => {
  const { label, starts_at, ends_at } = entry.body;
  const body = {
    label,
    starts_at,
    ends_at,
    client_event_id: entry.clientEventId,
  } satisfies NewAvailabilityPeriod;
  const offline = { actor_authenticated_offline: entry.authoredOffline === true };
  const path = itemUrl(entry.itemId, 'availability-periods');
  return settled(sendEntry(entry, 'POST', path, { ...body, ...offline }), knownIsDone);
};

export const drainDeleteAvailabilityPeriod: DrainStep<'deleteAvailabilityPeriod'> = (entry) =>
  deleteRecord(entry, `/v1/availability-periods/${encodeURIComponent(entry.periodId)}`);
