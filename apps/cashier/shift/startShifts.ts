import { onCacheWipe } from '../api/cache/cacheWipe';
import { slots as outbox } from '../api/outbox/slots';
import { loadCachedActiveShift, type Shift, saveCachedActiveShift } from '../api/shift/shifts';
import { askManager } from '../session/approval/askManager';
import { hasPendingFloorWork } from '../submit/floorWork';
import { clearAllCloseShiftNotices, saveCloseShiftNotice } from './closeShiftNotice';
import { slots } from './slots';

/** Once, when the program starts. */
export function startShifts(): void {
  outbox.openedAtServer = takeServerId;
  outbox.saveCloseShiftNotice = async (notice) => saveCloseShiftNotice(notice);
  slots.hasPendingFloorWork = hasPendingFloorWork;
  slots.askManager = (subtitle) => askManager({ subtitle, requireOnline: true });
  onCacheWipe(clearAllCloseShiftNotices);
}

/** A shift that was closed meanwhile must not open again, and the next one keeps its place. */
async function takeServerId(localShiftId: string, shift: Shift): Promise<void> {
  const current = await loadCachedActiveShift(shift.device_id);
  if (current?.id === localShiftId) {
    await saveCachedActiveShift(shift.device_id, shift);
  }
}
