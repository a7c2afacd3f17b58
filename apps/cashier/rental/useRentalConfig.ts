import type { RentalConfig } from '@meradin/domain/rental/config';
import { useCallback, useEffect, useRef, useState, useSyncExternalStore } from 'react';
import {
  loadCachedRentalConfig,
  peekCachedRentalConfig,
  reloadRentalConfig,
  subscribeRentalConfigCache,
} from '../api/rental/rentalConfig';
import { subscribeRentalConfigChange } from '../api/rental/rentalConfigChange';
import { onCatalogStreamSignal } from '../api/stream/streamSignals';
import { type FetchRecord, failedFetch, LOADING_FETCH, okFetch } from '../kit/load/loadState';
import { useOnAppResume } from '../kit/load/useOnAppResume';
import { useRetryWhenBack } from '../kit/load/useRetryWhenBack';
import { allOf } from '../platform/allOf';

export interface KnownRentalConfig {
  /** As the device knows it; null until it knows any. */
  config: RentalConfig | null;
  /** Of the latest request behind it. */
  fetched: FetchRecord;
  refresh: () => void;
}

/** Prices and rules of everything that is rented by the hour, kept up to date while it is used. */
export function useRentalConfig(): KnownRentalConfig {
  const config = useSyncExternalStore(subscribeRentalConfigCache, peekCachedRentalConfig);
  const [fetched, setFetched] = useState(LOADING_FETCH);
  const newest = useRef(0);
  const refresh = useCallback(() => {
    const round = ++newest.current;
    const tell = (record: FetchRecord) => {
      if (round === newest.current) setFetched(record);
    };
    reloadRentalConfig().then(
      () => tell(okFetch()),
      (error) => tell(failedFetch(error)),
    );
  }, []);
  useEffect(() => {
    void loadCachedRentalConfig();
    refresh();
    const ends = [
      subscribeRentalConfigChange(refresh),
      onCatalogStreamSignal('rental_config_changed', () => refresh()),
      // Something may have been missed while there was no stream.
      onCatalogStreamSignal('connected', () => refresh()),
    ];
    return () => {
      newest.current += 1;
      allOf(ends)();
    };
  }, [refresh]);
  useOnAppResume(refresh, true);
  useRetryWhenBack(fetched.status === 'error', refresh);
  return { config: config ?? null, fetched, refresh };
}
