import type { AttendanceToday } from '@meradin/wire/hr/attendance';
import { createStore, useStore } from '../../platform/createStore';
import { getPairing } from '../device/pairing';
import { tillFetch } from '../device/tillFetch';
import { getStringSync, setStringSync } from '../storage/fastStorage';
import { ATTENDANCE_TODAY_KEY } from '../storage/keys';

interface Kept {
  outletId: string;
  /** By the device's calendar. */
  day: string;
  today: AttendanceToday;
}

const LIMIT_MS = 10_000;

const read = createStore<Kept | null>(null);

const dayNow = () => new Date().toDateString();

function keptHere(): Kept | null {
  const outletId = getPairing()?.outletId;
  try {
    const kept = read.get() ?? (JSON.parse(getStringSync(ATTENDANCE_TODAY_KEY) ?? 'null') as Kept | null);
    return kept?.outletId === outletId ? kept : null;
  } catch {
    return null;
  }
}

/** Who works at the outlet of this till, who has come and who has left; null until that is known. */
export function useAttendanceToday(): AttendanceToday | null {
  useStore(read);
  const kept = keptHere();
  if (!kept || kept.day === dayNow()) return kept?.today ?? null;
  // The people are still the same, their day isn't.
  return { ...kept.today, in: [], left: [] };
}

/** With the bearer of the till: people come before anybody has signed in. */
export async function loadAttendanceToday(): Promise<void> {
  const outletId = getPairing()?.outletId;
  const answer = await tillFetch('/v1/attendance/today', { method: 'GET', timeoutMs: LIMIT_MS });
  if (answer.kind !== 'ok' || !outletId) return;
  const kept: Kept = { outletId, day: dayNow(), today: answer.body as AttendanceToday };
  read.set(kept);
  setStringSync(ATTENDANCE_TODAY_KEY, JSON.stringify(kept));
}
