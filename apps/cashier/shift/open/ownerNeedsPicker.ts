import { isOfflineConfirmed } from '../../api/online/onlineStatus';
import { listStaff } from '../../api/team/staff';
import { decideOnShiftOpen } from '../../session/gate/bootDecisions';
import type { StaffPinSession } from '../../session/types';

/**
 * The cash of a shift belongs to a person. An owner who came in without a PIN may have got colleagues since then, and
 * has to say who opens it.
 */
export async function ownerNeedsPickerAtShiftOpen(
  session: StaffPinSession,
  openPicker: () => void,
): Promise<boolean> {
  if (!session.ownerDirect) return false;
  const roster = isOfflineConfirmed() ? null : await listStaff({ revalidate: true }).catch(() => null);
  const decision = decideOnShiftOpen({ ownerDirect: true, roster, ownerUserId: session.staffId });
  if (decision === 'picker') openPicker();
  return decision === 'picker';
}
