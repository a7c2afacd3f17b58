import { useStaffSession } from '../../session/staffSession';
import { useOwnEntry } from '../../session/useOwnOutlets';

/**
 * Whose answer it is. People of one role who work at the same outlets are told the same; what one of them has looked
 * at must reach nobody else on this device.
 */
export function useReportReader(): string {
  const session = useStaffSession();
  const own = useOwnEntry();
  if (!session) return '';
  // Before the list of staff has come, only owners are known to work everywhere.
  if (!own && session.roleKey !== 'owner') return session.staffId;
  return [session.roleKey, ...[...(own?.outletIds ?? [])].sort()].join(' ');
}
