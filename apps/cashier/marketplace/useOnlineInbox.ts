/*
 * Feeds a screen with one outlet's online orders out of a store that lives outside React. Neither
 * the cached load nor the server read hands its orders back here: the hook picks them up through
 * peekMarketplaceInbox, and its own state only tells how the latest fetch ended.
 */
import { useCallback, useEffect, useRef, useState, useSyncExternalStore } from 'react';
import {
  loadCachedMkInbox,
  marketplaceInboxSavedAt,
  peekMarketplaceInbox,
  refreshMkInbox,
  subscribeMarketplaceInbox,
} from '../api/marketplace/marketplaceOrders';
import { failedFetch, LOADING_FETCH, okFetch } from '../kit/load/loadState';
import { useLoadView } from '../kit/load/useLoadView';
import { useRetryWhenBack } from '../kit/load/useRetryWhenBack';
import { keepReading } from './keepReading';

/** All online orders of the outlet: what was known last at once, then what the server says, again and again. */
export function useOnlineInbox(outletId: string) {
  const [fetched, setFetched] = useState(LOADING_FETCH);
  // Number of the latest reload. With reloads 1 and 2 under way, only 2 still matches when it ends
  // and may set the state; the cleanup raises the number too, so a late answer for the outlet just
  // left is dropped.
  const run = useRef(0);
  const reload = useCallback(async () => {
    const mine = ++run.current;
    const outcome = await refreshMkInbox(outletId).then(() => okFetch(), failedFetch);
    if (mine === run.current) setFetched(outcome);
  }, [outletId]);
  useEffect(() => {
    void loadCachedMkInbox(outletId);
    void reload();
    const end = keepReading(outletId, () => void reload());
    return () => {
      end();
      run.current++;
    };
  }, [outletId, reload]);
  useRetryWhenBack(fetched.status === 'error', () => void reload());

  const inbox = useSyncExternalStore(subscribeMarketplaceInbox, () => peekMarketplaceInbox(outletId));
  return {
    inbox,
    state: useLoadView(fetched, inbox !== undefined, false),
    savedAt: marketplaceInboxSavedAt(outletId),
    reload,
  };
}
