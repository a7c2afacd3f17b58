/*
 * Describes how a queued change of an outlet's area order is sent: as a PUT of the complete list
 * to the outlet's own path, with the entry's client event id in the body.
 */
import type { AreaOrderChange } from '@meradin/wire/tables/floorPlans';
import type { WriteKinds } from '../outbox/queue/kind';

export interface TableWrites {
  areaOrder: { outletId: string; order: readonly string[] };
}

export const areaOrderPath = (outletId: string) => `/v1/outlets/${encodeURIComponent(outletId)}/area-order`;

export const tableWrites: WriteKinds<TableWrites> = {
  areaOrder: {
    about: 'outletId',
    knownIsDone: true,
    request: ({ outletId, order, clientEventId }) => ({
      method: 'PUT',
      path: areaOrderPath(outletId),
      body: { client_event_id: clientEventId, order: [...order] } satisfies AreaOrderChange,
    }),
  },
};
