import type { TillAnswer } from '../device/tillFetch';
import { attendanceFiles } from '../outbox/files/attachedFiles';
import type { EntryOf } from '../outbox/queue/entry';
import { postPunch, postReport } from './punches';

const QUEUED_PUNCH_LIMIT_MS = 30_000;

export type AttendanceOutcome = { outcome: 'acked' } | { outcome: 'transient' | 'quarantine'; error: string };

/** Sends a punch or report that had to wait. Never throws. */
export async function sendAttendanceEntry(
  entry: EntryOf<'attendancePunch'>,
  sentAt: string,
): Promise<AttendanceOutcome> {
  const { clientEventId, fileUri, mimeType = 'image/jpeg', report, punchKind } = entry;
  const { capturedAt, outletId, deviceId } = entry;
  const queued = { capturedAt, sentAt, outletId, deviceId };
  // The time is what matters: without the picture a manager says whose it is.
  const picture = fileUri
    ? await attendanceFiles.part({ fileUri, mimeType }).catch(() => undefined)
    : undefined;
  if (entry.route === 'report' && report) {
    return settleAnswer(await postReport({ ...report, clientEventId, picture, queued }));
  }
  if (!punchKind) return { outcome: 'quarantine', error: '[attendance_invalid] nobody knows what it was' };
  const { surface, employeeId } = entry;
  const timeoutMs = QUEUED_PUNCH_LIMIT_MS;
  return settleAnswer(
    await postPunch({ picture, kind: punchKind, clientEventId, surface, employeeId, queued, timeoutMs }),
  );
}

/** The server keeps every punch that it takes, also when it doesn't know the face. */
export function settleAnswer(answer: TillAnswer): AttendanceOutcome {
  if (answer.kind === 'ok') return { outcome: 'acked' };
  if (answer.kind !== 'http') return { outcome: 'transient', error: `attendance_${answer.kind}` };
  const { status, code } = answer;
  const mayPass = [401, 408, 424, 429].includes(status) || status >= 500 || code === 'device_revoked';
  return { outcome: mayPass ? 'transient' : 'quarantine', error: `[${code}] ${status}` };
}
