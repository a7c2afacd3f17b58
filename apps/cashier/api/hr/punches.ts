import type { PunchFields, PunchKind, StaffReportFields } from '@meradin/wire/hr/attendance';
import { postRetryingOnce, type TillAnswer } from '../device/tillFetch';
import { appendUpload, type UploadPart } from '../http/appendUpload';
import { timeOfPunch } from '../http/serverClock';

const REPORT_LIMIT_MS = 15_000;

/** What a punch or report says that comes out of the queue. */
export interface QueuedStamp {
  capturedAt?: string;
  sentAt: string;
  outletId: string;
  deviceId: string;
}

/** Makes the body of each try; only the first carries the time at which the queue sent it. */
function createBodies<Fields extends object>(
  fields: Fields,
  picture: UploadPart | undefined,
  queued: QueuedStamp | undefined,
) {
  let sentAt = queued?.sentAt;
  return () => {
    const form = new FormData();
    if (picture) appendUpload(form, 'picture', picture);
    const stamp = queued && {
      captured_at: queued.capturedAt,
      sent_at: sentAt,
      outlet_id: queued.outletId,
      device_id: queued.deviceId,
    };
    for (const [name, value] of Object.entries({ ...fields, ...stamp })) if (value) form.append(name, value);
    sentAt = timeOfPunch();
    return form;
  };
}

interface Punch {
  picture?: UploadPart;
  kind: PunchKind;
  clientEventId: string;
  surface?: string;
  /** Whoever tapped their own name. */
  employeeId?: string;
  /** What somebody has answered when the server asked what they meant. */
  confirm?: { kind: PunchKind; token: string };
  queued?: QueuedStamp;
  timeoutMs?: number;
}

/** Someone clocks in or out; the server finds the person by the face. */
export function postPunch(punch: Punch): Promise<TillAnswer> {
  const { picture, kind, clientEventId, surface, employeeId, confirm, queued, timeoutMs } = punch;
  const fields = {
    kind,
    client_event_id: clientEventId,
    surface,
    employee_id: employeeId,
    confirm_kind: confirm?.kind,
    confirm_token: confirm?.token,
  } satisfies PunchFields;
  return postRetryingOnce('/v1/attendance/punches', createBodies(fields, picture, queued), timeoutMs);
}

interface StaffReport {
  kind: StaffReportFields['kind'];
  employeeId: string;
  clientEventId: string;
  note?: string;
  picture?: UploadPart;
  intendedKind?: PunchKind;
  queued?: QueuedStamp;
}

/** A picture and a punch belong only to reports that stand for a punch. */
export function postReport(report: StaffReport): Promise<TillAnswer> {
  const { kind, employeeId, clientEventId, note, intendedKind, queued } = report;
  const isPunch = kind === 'attendance';
  const picture = isPunch && report.picture ? { ...report.picture, fileName: 'laporan.jpg' } : undefined;
  const fields = {
    kind,
    employee_id: employeeId,
    client_event_id: clientEventId,
    note: note?.trim(),
    intended_kind: isPunch ? intendedKind : undefined,
  } satisfies StaffReportFields;
  return postRetryingOnce('/v1/attendance/reports', createBodies(fields, picture, queued), REPORT_LIMIT_MS);
}
