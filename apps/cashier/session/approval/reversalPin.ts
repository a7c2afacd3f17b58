import type { CapabilityKey } from '@meradin/domain/access/matrix';
import { useCallback } from 'react';
import { apiErrorCode } from '../../api/http/errors';
import { isOfflineConfirmed } from '../../api/online/onlineStatus';
import { useCan } from '../permissions/useCan';

/** The server wants an approval for what the till took for the person's own right. */
export const isManagerOverrideRequired = (failure: unknown): boolean =>
  apiErrorCode(failure) === 'manager_override_required';

/** Money goes back: without a connection nobody else would see it. */
export const reversalNeedsPin = (may: boolean, isOffline: boolean): boolean => !may || isOffline;

/** Asks at the moment of the tap, not of the last drawing. */
export function useReversalNeedsPin(capability: CapabilityKey): () => boolean {
  const may = useCan(capability);
  return useCallback(() => reversalNeedsPin(may, isOfflineConfirmed()), [may]);
}
