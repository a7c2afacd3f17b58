import { getStringSync, setStringSync } from '../../api/storage/fastStorage';
import { RENTAL_ALARM_TESTED_KEY } from '../../api/storage/keys';

function readAll(): Record<string, unknown> {
  try {
    const all: unknown = JSON.parse(getStringSync(RENTAL_ALARM_TESTED_KEY) ?? '');
    return typeof all === 'object' && all !== null ? (all as Record<string, unknown>) : {};
  } catch {
    return {};
  }
}

/** When somebody last heard the alarm of a device; null for never. */
export function readAlarmTested(deviceId: string): string | null {
  const at = readAll()[deviceId];
  return typeof at === 'string' ? at : null;
}

export function markAlarmTested(deviceId: string, at: string): void {
  try {
    setStringSync(RENTAL_ALARM_TESTED_KEY, JSON.stringify({ ...readAll(), [deviceId]: at }));
  } catch {
    // It is only a reminder.
  }
}
