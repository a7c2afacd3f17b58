import { getPairing } from '../../api/device/pairing';
import { lastAsked, type UnitAlarm } from './unitAlarms';

/** Who has asked the guests already, and whether at this till. Null while nobody has. */
export function askedBy(alarm: UnitAlarm): { staff: string; isHere: boolean } | null {
  if (alarm.ringAt <= alarm.dueAt) return null;
  const asked = lastAsked(alarm);
  const staff = asked?.payload?.['staff_name'];
  if (typeof staff !== 'string' || !staff) return null;
  return { staff, isHere: asked?.deviceId === getPairing()?.deviceId };
}
