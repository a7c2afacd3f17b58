import { slots as outbox } from '../api/outbox/slots';
import { loadCachedActiveShift, type Shift, saveCachedActiveShift } from '../api/shifts';
import { saveCloseShiftNotice } from './closeShiftNotice';

/** Once, when the program starts: what the outbox learns of shifts that were opened or closed offline. */
export function startShifts(): void {
  outbox.openedAtServer = takeServerId;
  outbox.saveCloseShiftNotice = async (notice) => saveCloseShiftNotice(notice);
}

/** A shift that was closed meanwhile must not open again, and the next one keeps its place. */
async function takeServerId(localShiftId: string, shift: Shift): Promise<void> {
  const current = await loadCachedActiveShift(shift.device_id);
  if (current?.id === localShiftId) {
    await saveCachedActiveShift(shift.device_id, shift);
  }
}
