import { type ClassifyOptions, failureOutcome } from '../classify';
import { sendEntry } from '../drainRequest';
import type { DrainOutcome } from '../outcome';
import type { OutboxEntry } from '../queue/entry';
import { rulesOf } from '../queue/kinds';
import { acked } from '../step';

/** What became of an entry that one request is all about. */
export async function settled(entry: OutboxEntry, request = sendEntry(entry)): Promise<DrainOutcome> {
  try {
    await request;
    return acked;
  } catch (error) {
    return failureOf(entry, error);
  }
}

/** What a failed request means for an entry, unless its kind knows better. */
export const failureOf = (entry: OutboxEntry, error: unknown, options?: ClassifyOptions): DrainOutcome =>
  failureOutcome(error, { ...options, conflict: rulesOf(entry.kind)?.knownIsDone ? 'acked' : 'quarantine' });
