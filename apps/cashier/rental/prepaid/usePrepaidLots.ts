import { useCallback, useEffect } from 'react';
import { readHours, useKnownHours } from './knownHours';

/** The hours that a member has bought ahead; undefined until the server has said it. */
export function usePrepaidLots(customerId: string | undefined) {
  const lots = useKnownHours(customerId);
  const read = useCallback(async () => {
    if (customerId) await readHours(customerId);
  }, [customerId]);
  useEffect(() => void read(), [read]);
  return { lots, read };
}
