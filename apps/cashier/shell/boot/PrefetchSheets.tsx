import { useEffect } from 'react';
import { prefetchLikelySheets } from '../../api/preload';

const AFTER_MS = 300;

/** Loads what is needed next while somebody still types a password or a PIN. */
export function PrefetchSheets() {
  useEffect(() => {
    const timer = setTimeout(prefetchLikelySheets, AFTER_MS);
    return () => clearTimeout(timer);
  }, []);
  return null;
}
