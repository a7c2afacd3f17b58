import { isCurrentCacheEpoch } from '../cache/cacheEpoch';

/** A list as the server last gave it, with the tag by which it recognises that nothing has changed. */
export interface TaggedBody {
  tag: string;
  body: unknown;
}

const CAPACITY = 200;
const known = new Map<string, TaggedBody>();
let knownIn = 0;

export const taggedBody = (key: string): TaggedBody | undefined => known.get(key);

export function rememberBody(key: string, epoch: number, tagged: TaggedBody): void {
  if (!isCurrentCacheEpoch(epoch)) return;
  // The lists of a business that was left are large and of no more use.
  if (known.size >= CAPACITY || epoch !== knownIn) known.clear();
  knownIn = epoch;
  known.set(key, tagged);
}
