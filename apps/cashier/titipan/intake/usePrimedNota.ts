import { useEffect } from 'react';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { primeNotaLetter } from '../../api/titipan/notaNumbers';
import { notaScopeOf } from './saveDropOff';

/** The first customer may come when there is no connection, and wants a number all the same. */
export function usePrimedNota(outletId: string | undefined): void {
  const isOnline = useOnlineStatus() === 'online';
  useEffect(() => {
    const scope = outletId && isOnline ? notaScopeOf(outletId) : null;
    if (scope) primeNotaLetter(scope).catch(() => undefined);
  }, [outletId, isOnline]);
}
