import { tooMany } from '../core/refusal.ts';

const MOST_A_MINUTE = 120;
const MINUTE_MS = 60_000;

const recent = new Map<string, number[]>();

/** People look into the camera for seconds, a faulty program for ever. Refuses with 429 once a till sends too many. */
export function countStill(deviceId: string, now: number): void {
  const within = (recent.get(deviceId) ?? []).filter((at) => at > now - MINUTE_MS);
  if (within.length >= MOST_A_MINUTE)
    tooMany('attendance_rate_limited', (within[0]! + MINUTE_MS - now) / 1000);
  recent.set(deviceId, [...within, now]);
}
