import { createChannel } from '../../platform/createChannel';
import type { NewOutboxEntry } from '../outbox/queue/entry';

const REMEMBERED = 500;
const told = new Set<string>();
const taken = createChannel<NewOutboxEntry>('taken writes');

/** Hears of each write of this till once, as soon as the server has it. */
export const subscribeTakenWrites = taken.subscribe;

/** The same write may be answered late and be sent from the queue as well. */
export function noteTakenWrite(write: NewOutboxEntry): void {
  if (told.has(write.clientEventId)) return;
  told.add(write.clientEventId);
  if (told.size > REMEMBERED) told.delete(told.values().next().value!);
  taken.emit(write);
}
