import { noteCalledElsewhere, refusalOf } from '../../service/queueRefusal';
import { sendEntry } from '../drainRequest';
import type { DrainStep } from '../step';
import { knownIsDone, settled } from './settled';

export const drainQueueWrite: DrainStep<'queueWrite'> = (entry) => {
  const { entryId, op, outletId, clientEventId, body } = entry;
  const request =
    op === 'join'
      ? sendEntry(entry, 'POST', '/v1/service-queue', {
          id: entryId,
          client_event_id: clientEventId,
          outlet_id: outletId,
          queued: true,
          ...body,
        })
      : sendEntry(entry, 'POST', `/v1/service-queue/${encodeURIComponent(entryId)}/${op}`, {
          client_event_id: clientEventId,
          ...body,
        });
  return settled(
    request.catch((error: unknown) => {
      const taken = refusalOf(error);
      if (taken) noteCalledElsewhere(taken);
      throw error;
    }),
    knownIsDone,
  );
};
