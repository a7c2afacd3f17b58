import type { QueueEntryAnswer } from '@meradin/wire/service/serviceQueue';
import { keepEntry } from '../../service/queueCache';
import { noteCalledElsewhere, refusalOf } from '../../service/queueRefusal';
import { sendEntry } from '../drainRequest';
import type { DrainStep } from '../step';
import { knownIsDone, settled } from './settled';

export const drainQueueWrite: DrainStep<'queueWrite'> = (entry) => {
  const { entryId, op, outletId, clientEventId, body } = entry;
  const request =
    op === 'join'
      ? sendEntry<QueueEntryAnswer>(entry, 'POST', '/v1/service-queue', {
          id: entryId,
          client_event_id: clientEventId,
          outlet_id: outletId,
          queued: true,
          ...body,
        })
      : sendEntry<QueueEntryAnswer>(entry, 'POST', `/v1/service-queue/${encodeURIComponent(entryId)}/${op}`, {
          client_event_id: clientEventId,
          ...body,
        });
  return settled(
    request.then(
      // Before it leaves the till's own list, or the customer would be gone until the queue is read again.
      (answer) => keepEntry(outletId, answer.entry),
      (error: unknown) => {
        const taken = refusalOf(error);
        if (taken) noteCalledElsewhere(taken);
        throw error;
      },
    ),
    knownIsDone,
  );
};
