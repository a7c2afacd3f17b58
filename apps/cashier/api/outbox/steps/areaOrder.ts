import type { AreaOrderChange } from '@meradin/wire/tables/floorPlans';
import { sendEntry } from '../drainRequest';
import type { DrainStep } from '../step';
import { knownIsDone, settled } from './settled';

export const areaOrderPath = (outletId: string) => `/v1/outlets/${encodeURIComponent(outletId)}/area-order`;

export const drainAreaOrder: DrainStep<'areaOrder'> = (entry) => {
  const { outletId, clientEventId, order } = entry;
  const body: AreaOrderChange = { client_event_id: clientEventId, order: [...order] };
  return settled(sendEntry(entry, 'PUT', areaOrderPath(outletId), body), knownIsDone);
};
