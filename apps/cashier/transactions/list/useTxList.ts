/*
 * Keeps a feed of one outlet's sales open for as long as the component is mounted, and copies what
 * it reports into React state. Loading and catching up go through a ref to the current feed, so
 * both callbacks stay the same when the range changes.
 */
import { useCallback, useEffect, useRef, useState } from 'react';
import { useRetryWhenBack } from '../../kit/load/useRetryWhenBack';
import type { TxRange } from '../api/txPeriod';
import { EMPTY_FEED, openTxFeed } from './txFeed';

/** The outlet's sales of a period, as far as they are known. */
export function useTxList(outletId: string, { from, to, window }: TxRange) {
  const [state, setState] = useState(EMPTY_FEED);
  const feed = useRef<ReturnType<typeof openTxFeed>>(null);
  // Depends on the three values, not on the range object, which callers build anew on each render.
  useEffect(() => {
    setState(EMPTY_FEED);
    const opened = openTxFeed(outletId, { from, to, window }, setState);
    feed.current = opened;
    return opened.close;
  }, [outletId, from, to, window]);

  const load = useCallback(() => void feed.current?.load(), []);
  const catchUp = useCallback(() => void feed.current?.catchUp(), []);
  useRetryWhenBack(state.fetch.status === 'error', load);
  return { ...state, load, catchUp };
}
