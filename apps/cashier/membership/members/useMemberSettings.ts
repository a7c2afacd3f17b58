import { useEffect, useSyncExternalStore } from 'react';
import {
  followMemberSettings,
  type MemberSettings,
  peekMemberSettings,
  subscribeMemberSettings,
} from '../../api/membership/memberSettings';

/** How the outlet treats its members; null until it is known. */
export function useMemberSettings(outletId: string | undefined): MemberSettings | null {
  useEffect(() => (outletId ? followMemberSettings(outletId) : undefined), [outletId]);
  const read = () => (outletId ? peekMemberSettings(outletId) : undefined);
  return useSyncExternalStore(subscribeMemberSettings, read) ?? null;
}
