import { useCallback, useEffect, useEffectEvent, useState } from 'react';
import { subscribeOnlineStatus } from '../../api/online/onlineStatus';
import { onCatalogStreamSignal } from '../../api/stream/streamSignals';
import { allOf } from '../../platform/allOf';

export interface Read<T> {
  data: T | undefined;
  error: unknown;
  reload: () => void;
}

/** What the server says now, and again whenever somebody comes, leaves, or settles something. */
export function useOfficeRead<T>(key: string, fetch: () => Promise<T>): Read<T> {
  const [read, setRead] = useState<{ key: string; data?: T; error?: unknown }>({ key });
  const ask = useEffectEvent(fetch);
  const [turn, setTurn] = useState(0);
  const reload = useCallback(() => setTurn((last) => last + 1), []);
  // biome-ignore lint/correctness/useExhaustiveDependencies: `turn` asks once more
  useEffect(() => {
    let isOver = false;
    ask().then(
      (data) => !isOver && setRead({ key, data }),
      // What was there stays: an old list is better than none.
      (error) => !isOver && setRead((last) => ({ ...(last.key === key ? last : { key }), error })),
    );
    return () => {
      isOver = true;
    };
  }, [key, turn]);
  useEffect(() => {
    const ends = [
      onCatalogStreamSignal('attendance_changed', reload),
      subscribeOnlineStatus((status) => status === 'online' && reload()),
    ];
    return allOf(ends);
  }, [reload]);
  return read.key === key
    ? { data: read.data, error: read.error, reload }
    : { data: undefined, error: undefined, reload };
}
