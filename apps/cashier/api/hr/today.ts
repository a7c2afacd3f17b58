import { ATTENDANCE_LONGEST_SESSION_MIN } from '@meradin/domain/schedule/attendancePairings';
import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import type { AttendanceToday, PunchKind } from '@meradin/wire/hr/attendance';
import { createStore, useStore } from '../../platform/createStore';
import { getPairing } from '../device/pairing';
import { tillFetch } from '../device/tillFetch';
import { clockNow } from '../http/serverClock';
import { getTillOutlet } from '../outlet/useTillOutlet';
import { getStringSync, setStringSync } from '../storage/fastStorage';
import { ATTENDANCE_TODAY_KEY } from '../storage/keys';

interface Kept {
  outletId: string;
  today: AttendanceToday;
}

const LIMIT_MS = 10_000;

const read = createStore<Kept | null>(null);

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
  return kept && todayOf(kept.today);
}

/** As the server would say it by now: who is at work stays so past midnight, until they leave. */
function todayOf(today: AttendanceToday): AttendanceToday {
  const now = clockNow();
  const dayOf = (at: string | number) => businessToday(new Date(at), outletClock(getTillOutlet()));
  return {
    ...today,
    in: today.in.filter(({ at }) => now - Date.parse(at) <= ATTENDANCE_LONGEST_SESSION_MIN * 60_000),
    left: today.left.filter(({ out_at }) => dayOf(out_at) === dayOf(now)),
  };
}

/** With the bearer of the till: people come before anybody has signed in. */
export async function loadAttendanceToday(): Promise<void> {
  const outletId = getPairing()?.outletId;
  const answer = await tillFetch('/v1/attendance/today', { method: 'GET', timeoutMs: LIMIT_MS });
  if (answer.kind !== 'ok' || !outletId) return;
  keepToday(outletId, answer.body as AttendanceToday);
}

function keepToday(outletId: string, today: AttendanceToday): void {
  const kept: Kept = { outletId, today };
  read.set(kept);
  setStringSync(ATTENDANCE_TODAY_KEY, JSON.stringify(kept));
}

/** Somebody has come or left while nobody can ask the server: the list says so until it answers. */
export function noteKept(
  { id, name }: { id: string; name: string },
  { kind, at }: { kind: PunchKind; at: string },
): void {
  const kept = keptHere();
  const today = kept && todayOf(kept.today);
  if (!today || (kind !== 'in' && kind !== 'out')) return;
  const others = today.in.filter((one) => one.id !== id);
  const came = today.in.find((one) => one.id === id);
  keepToday(kept.outletId, {
    ...today,
    in: kind === 'in' ? [came ?? { id, name, at }, ...others] : others,
    left: kind === 'in' ? today.left : [{ id, name, in_at: came?.at ?? null, out_at: at }, ...today.left],
  });
}
