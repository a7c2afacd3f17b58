/*
 * Reads an outlet's first queue number from the shared cache and shows it as a short text. The
 * hook asks for a refresh on mounting and when the outlet changes, while its subscription redraws
 * the component once the cached number is another.
 */
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useEffect, useSyncExternalStore } from 'react';
import {
  peekCachedServiceQueue,
  refreshServiceQueueCache,
  subscribeServiceQueueCache,
} from '../../../api/service/serviceQueue';
import { useT } from '../../../i18n/I18nProvider';
import { FeatureState } from '../features/FeatureState';

/** As customers read it. */
export const queueNumber = (number: number): string => String(number).padStart(2, '0');

/** The first number of a day; undefined until it is known. */
export function useFirstNumber(outletId: string): number | undefined {
  // Gives a plain number, which compares equal between reads; a new object each time would keep
  // useSyncExternalStore redrawing.
  const read = () => peekCachedServiceQueue(outletId)?.number_start;
  useEffect(() => void refreshServiceQueueCache(outletId), [outletId]);
  return useSyncExternalStore(subscribeServiceQueueCache, read);
}

export function FirstNumber({ outlet }: { outlet: Outlet }) {
  const t = useT();
  const number = useFirstNumber(outlet.id);
  return number === undefined ? null : (
    <FeatureState>{t('fitur.firstNumberTpl', { number: queueNumber(number) })}</FeatureState>
  );
}
