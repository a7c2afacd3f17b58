import { useEffect } from 'react';
import { onCatalogStreamSignal } from '../api/stream/streamSignals';
import { useStaffSession } from '../session/staffSession';
import { refreshCatalogCache } from './catalogStore';

/** Longer than most tills stay locked between two customers. */
const IDLE_MS = 120_000;

/** A till that stays locked overnight knows the evening's new prices, also when the morning has no connection. */
export function MenuNews() {
  const isLocked = useStaffSession() === null;
  useEffect(() => {
    if (!isLocked) return;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const end = onCatalogStreamSignal('catalog_changed', () => {
      timer ??= setTimeout(() => {
        timer = undefined;
        void refreshCatalogCache();
      }, IDLE_MS);
    });
    return () => {
      end();
      clearTimeout(timer);
    };
  }, [isLocked]);
  return null;
}
