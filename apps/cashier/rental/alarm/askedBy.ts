import { getPairing } from '../../api/device/pairing';
import type { UnitAlarm } from './unitAlarms';

/** Who has asked the guests already, and whether at this till. Null while nobody has. */
export function askedBy(alarm: UnitAlarm): { staff: string; isHere: boolean } | null {
  const { session, player, dueAt, ringAt } = alarm;
  if (player || ringAt <= dueAt) return null;
  const asked = session.record.events.findLast(({ type }) => type === 'asked');
  const staff = asked?.payload?.['staff_name'];
  if (typeof staff !== 'string' || !staff) return null;
  return { staff, isHere: asked?.deviceId === getPairing()?.deviceId };
}
