import type { PunchKind, StaffReportFields } from '@meradin/wire/hr/attendance';
import type { UploadBackoff, WriteKinds } from '../outbox/queue/kind';

export interface HrWrites {
  attendancePunch: UploadBackoff & {
    fileUri?: string;
    mimeType?: string;
    capturedAt?: string;
    outletId: string;
    deviceId: string;
    route: 'punch' | 'report';
    punchKind?: PunchKind;
    /** Whoever tapped their own name, since no camera knows them. */
    employeeId?: string;
    surface?: string;
    report?: {
      kind: StaffReportFields['kind'];
      employeeId: string;
      note?: string;
      intendedKind?: PunchKind;
    };
    seenAt?: string;
  };
}

export const hrWrites: WriteKinds<HrWrites> = { attendancePunch: { kept: true, request: null } };
