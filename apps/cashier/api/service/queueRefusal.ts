import type { QueueEntry } from '@meradin/wire/service/serviceQueue';
import { createChannel } from '../../platform/createChannel';
import { apiErrorCode } from '../http/errors';

/** The entry as another till has called it, where that is why a call was refused. */
export function refusalOf(error: unknown): QueueEntry | null {
  if (apiErrorCode(error) !== 'queue_already_called') return null;
  return (error as { body?: { entry?: QueueEntry } }).body?.entry ?? null;
}

const calledElsewhere = createChannel<QueueEntry>('calls of the queue');
/** Hears when a call that waited for the server comes too late: another till has called the same customer. */
export const onCalledElsewhere = calledElsewhere.subscribe;
export const noteCalledElsewhere = calledElsewhere.emit;
