import { useCallback, useEffect } from 'react';
import { useOutboxValue } from '../../api/outbox/useOutboxValue';
import { countUnsent, readHours, useKnownHours } from './knownHours';

/** The hours that a member has bought ahead; undefined until the server has said it. */
export function usePrepaidLots(customerId: string | undefined) {
  const lots = useKnownHours(customerId);
  const unsent = useOutboxValue(countUnsent, 0);
  const read = useCallback(async () => {
    if (customerId) await readHours(customerId);
  }, [customerId]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: what was sent meanwhile is in the server's answer.
  useEffect(() => void read(), [read, unsent]);
  return { lots, read };
}
