import { apiSend } from '../http/client';
import type { WriteOptions } from '../http/request';
import type { NewOutboxEntry } from '../outbox/queue/entry';
import { requestOf } from '../outbox/queue/kinds';

/** Sends a write now, by the very request that the queue would send. `more` is what counts only at this moment. */
export function sendWrite<T = unknown>(
  entry: NewOutboxEntry,
  { more, ...options }: WriteOptions & { more?: object } = {},
): Promise<T> {
  const { method, path, body, late: _, ...own } = requestOf(entry);
  return apiSend<T>(method, path, more ? { ...body, ...more } : body, { ...own, ...options });
}
