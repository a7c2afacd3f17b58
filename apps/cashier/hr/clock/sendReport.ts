/*
 * Sends what a member of staff reports, and keeps it on the device when the server can't be
 * reached or gives no final answer. Offline, it goes straight to keeping.
 */
import type { PunchKind, StaffReportFields } from '@meradin/wire/hr/attendance';
import { keepReport } from '../../api/hr/keepAttendance';
import { postReport } from '../../api/hr/punches';
import { settleAnswer } from '../../api/hr/sendAttendanceEntry';
import { timeOfPunch } from '../../api/http/serverClock';
import { currentStatus } from '../../api/online/onlineStatus';
import { newClientEventId } from '../../api/write/clientEventId';
import { peekLastPicture } from './clock';

interface Report {
  kind: StaffReportFields['kind'];
  employeeId: string;
  note: string;
  intendedKind?: PunchKind;
}

/**
 * `code` is a key of this program and not the server's word: `report_rate_limited` becomes
 * `error.code.reportRateLimited`.
 */
export type Said = { is: 'sent' | 'kept' } | { is: 'refused'; code: string };

/** Also without the server. Only a refusal leaves nothing behind. */
export async function sendReport(report: Report): Promise<Said> {
  // Made once for both ways, so a report that is posted and then kept bears the same id.
  const clientEventId = newClientEventId();
  const capturedAt = timeOfPunch();
  // Read before the first wait, since the next tap at the clock discards that picture.
  const picture = report.kind === 'attendance' ? (peekLastPicture() ?? undefined) : undefined;
  if (currentStatus() !== 'offline') {
    const answer = await postReport({ ...report, clientEventId, ...(picture && { picture }) });
    if (answer.kind === 'ok') return { is: 'sent' };
    if (answer.kind === 'http' && answer.code === 'report_rate_limited') {
      return { is: 'refused', code: 'error.code.reportRateLimited' };
    }
    // Any other outcome falls through, and the report is kept.
    if (settleAnswer(answer).outcome === 'quarantine') return { is: 'refused', code: 'hr.report.failed' };
  }
  try {
    await keepReport({ clientEventId, capturedAt, picture }, report);
    return { is: 'kept' };
  } catch (error) {
    console.warn('attendance: a report was not kept', error);
    return { is: 'refused', code: 'hr.report.failed' };
  }
}
