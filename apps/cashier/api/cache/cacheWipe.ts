import { emptyStores } from '../../platform/createStore';
import { files } from '../../platform/storage/files';
import { bumpCacheEpoch, removeOlderFile } from './cacheEpoch';

export interface WipeOptions {
  /** The carts that people have begun stay. */
  keepCarts?: boolean;
}

type Forget = (options: WipeOptions) => unknown;
const holders = new Set<Forget>();

/** What keeps data of a business elsewhere than in a store or a cache of files says here how to forget it. */
export function onCacheWipe(forget: Forget): void {
  holders.add(forget);
}

/** Afterwards nothing on the device answers with data of the former person or business. Fails when something stays. */
export async function wipeCaches(options: WipeOptions = {}): Promise<void> {
  bumpCacheEpoch();
  emptyStores('shop');
  const forgotten = await Promise.allSettled([...holders].map(async (forget) => forget(options)));
  // Also files of subjects and outlets that this run hasn't opened.
  const directory = files.documentDirectory;
  const names = directory === null ? [] : await files.list(directory);
  const cached = names.filter((name) => /^meradin-.+\.json$/.test(name));
  const removed = await Promise.allSettled(cached.map((name) => removeOlderFile(directory + name)));
  for (const step of [...forgotten, ...removed]) if (step.status === 'rejected') throw step.reason;
}
