import { allOf } from '../../platform/allOf';
import { subscribeOnlineStatus } from '../online/onlineStatus';
import { createFollower } from './createFollower';
import type { ScopedFileCache } from './fileCache';

/**
 * Keeps the copy that a till has of something current for as long as anybody looks at it: it is read at once, when the
 * connection is back, and whenever one of `news` comes, each of which answers what ends it.
 */
export const followCopy = (
  cache: Pick<ScopedFileCache<unknown>, 'load'>,
  refresh: (outletId: string) => Promise<void>,
  news: (read: () => void, outletId: string) => readonly (() => void)[],
) =>
  createFollower((outletId) => {
    const read = () => void refresh(outletId);
    void cache.load(outletId).then(read);
    return allOf([...news(read, outletId), subscribeOnlineStatus((status) => status === 'online' && read())]);
  });
