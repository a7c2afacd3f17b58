import { failureOutcome } from '../classify';
import type { DrainOutcome } from '../outcome';
import { acked } from '../step';

/** What became of an entry that one request is all about. */
export async function settled(
  request: Promise<unknown>,
  rule?: Parameters<typeof failureOutcome>[1],
): Promise<DrainOutcome> {
  try {
    await request;
    return acked;
  } catch (error) {
    return failureOutcome(error, rule);
  }
}

/** For writes of which the server says with a conflict that it has them. */
export const knownIsDone = { conflict: 'acked' } as const;
