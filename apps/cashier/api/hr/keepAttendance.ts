/*
 * Puts a clock-in or a staff report into the outbox, for the pairing that the till has at that
 * moment. Both exports lead to `keep`, which stores the picture, queues the entry and then sets
 * off an upload. The promise resolves once the entry is queued, which says nothing about the
 * server having it.
 */
import type { PunchKind, StaffReportFields } from '@meradin/wire/hr/attendance';
import { getPairing } from '../device/pairing';
import type { UploadPart } from '../http/appendUpload';
import { attendanceFiles } from '../outbox/files/attachedFiles';
import { uploadAttendanceNow } from '../outbox/files/attendance';
import { enqueue } from '../outbox/queue/queue';
import { newWrite } from '../write/newWrite';

interface Happened {
  clientEventId: string;
  /** By `timeOfPunch`, which also says when it is sent. */
  capturedAt: string;
  picture?: UploadPart | undefined;
}

/**
 * Both routes are queued as the same kind, and `route` tells them apart.
 */
async function keep(
  { clientEventId, capturedAt, picture }: Happened,
  what:
    | { route: 'punch'; punchKind: PunchKind; employeeId?: string | undefined }
    | {
        route: 'report';
        report: {
          kind: StaffReportFields['kind'];
          employeeId: string;
          note?: string;
          intendedKind?: PunchKind;
        };
      },
): Promise<void> {
  const pairing = getPairing();
  if (!pairing) throw new Error('attendance: this device works for no outlet');
  // Read before the first `await`, so a pairing that changes meanwhile can't move the entry to
  // another outlet.
  const { tenantId, outletId, deviceId } = pairing;
  const kept = picture && (await attendanceFiles.keep(picture));
  const where = { tenantId, outletId, deviceId, surface: SURFACE };
  await enqueue({
    kind: 'attendancePunch',
    ...newWrite(clientEventId),
    ...where,
    ...kept,
    capturedAt,
    ...what,
  });
  // Not awaited: the entry is already queued, and a slow upload must not hold up the caller.
  void uploadAttendanceNow();
}

/** Where people clock in, for whoever looks into what went wrong. */
export const SURFACE = 'till';

/** A clock-in that waits for the server. Rejects when the device can't keep it. */
export const keepPunch = (
  happened: Happened & { kind: PunchKind; employeeId?: string | undefined },
): Promise<void> =>
  keep(happened, { route: 'punch', punchKind: happened.kind, employeeId: happened.employeeId });

/**
 * The conditional type picks `report` out of the union that `keep` accepts, so its fields are
 * declared only there.
 */
export const keepReport = (
  happened: Happened,
  report: Parameters<typeof keep>[1] extends infer What
    ? What extends { report: infer Report }
      ? Report
      : never
    : never,
): Promise<void> => keep(happened, { route: 'report', report });
