import { files } from '../../platform/storage/files';

/** The code of an answer that is refused because the caches were wiped while it was under way. */
export const CACHE_EPOCH_MOVED = 'cache_epoch_moved';

/** Each wipe of the device's caches begins a new epoch; what was asked for or begun in an older one is void. */
let epoch = 0;

export const cacheEpoch = () => epoch;
export const isCurrentCacheEpoch = (taken: number) => taken === epoch;
export function bumpCacheEpoch() {
  epoch += 1;
}

const stamps = new WeakMap<object, number>();

/** Notes in which epoch a record was obtained, so that a later save of it can tell whether it is still good. */
export function stampEpoch<T extends object>(record: T, taken: number): T {
  stamps.set(record, taken);
  return record;
}

export const stampStillCurrent = (record: object) => (stamps.get(record) ?? epoch) === epoch;

const lastWork = new Map<string, Promise<unknown>>();

/** One at a time for each path: an old write that undoes itself must not hit the newer file. */
function inTurn<T>(path: string, work: () => Promise<T>): Promise<T> {
  const mine = (lastWork.get(path) ?? Promise.resolve()).then(work);
  const settled = mine.catch(() => {});
  lastWork.set(path, settled);
  void settled.then(() => {
    if (lastWork.get(path) === settled) lastWork.delete(path);
  });
  return mine;
}

/** In which epoch a file was written last by this run. */
const writtenIn = new Map<string, number>();

/** Whether the file was written and no wipe came meanwhile; otherwise nothing of it stays. */
export function persistCacheFile(path: string, text: string, taken = epoch): Promise<boolean> {
  return inTurn(path, async () => {
    if (!isCurrentCacheEpoch(taken)) return false;
    await files.writeText(path, text);
    writtenIn.set(path, taken);
    if (isCurrentCacheEpoch(taken)) return true;
    await files.remove(path);
    return false;
  });
}

/** Also ends what a write in progress would leave behind. */
export const removeCacheFile = (path: string): Promise<void> => inTurn(path, () => files.remove(path));

/** For a wipe, which takes its time: what was written since it began is of the new epoch, and stays. */
export const removeOlderFile = (path: string): Promise<void> =>
  inTurn(path, async () => {
    if (writtenIn.get(path) !== epoch) await files.remove(path);
  });
