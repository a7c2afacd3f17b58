import { useIsOwner } from '../../../session/permissions/useCan';
import { useOwnEntry } from '../../../session/useOwnOutlets';

/** Whether the official name and tax number of the business are theirs to see and to change. */
export function useHoldsPapers(): boolean {
  const isAdmin = useOwnEntry()?.isAdmin === true;
  return useIsOwner() && !isAdmin;
}
