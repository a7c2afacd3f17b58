import type { QueueEntryAnswer } from '@meradin/wire/service/serviceQueue';
import { keepEntry } from '../../service/queueCache';
import { noteCalledElsewhere, refusalOf } from '../../service/queueRefusal';
import { sendEntry } from '../drainRequest';
import type { DrainStep } from '../step';
import { settled } from './settled';

export const drainQueueWrite: DrainStep<'queueWrite'> = (entry) =>
  settled(
    entry,
    sendEntry<QueueEntryAnswer>(entry).then(
      // Before it leaves the till's own list, or the customer would be gone until the queue is read again.
      (answer) => keepEntry(entry.outletId, answer.entry),
      (error: unknown) => {
        const taken = refusalOf(error);
        if (taken) noteCalledElsewhere(taken);
        throw error;
      },
    ),
  );
