/*
 * Turns queued enrolments, cancellations and attendance marks into requests under the path of
 * their class session. The stored `outletId` is not part of these requests.
 */
import type { KelasMark, NewKelasEnrolment } from '@meradin/wire/classes/classes';
import type { WriteKinds } from '../outbox/queue/kind';

export interface ClassWrites {
  kelasEnrolment: { outletId: string; classSessionId: string; body: NewKelasEnrolment };
  kelasEnrolmentCancel: { outletId: string; classSessionId: string; enrolmentId: string; at: string };
  kelasAttendance: { outletId: string; classSessionId: string; mark: KelasMark };
}

const pathOf = ({ classSessionId }: { classSessionId: string }, action: string) =>
  `/v1/class-sessions/${encodeURIComponent(classSessionId)}/${action}`;

export const classWrites: WriteKinds<ClassWrites> = {
  kelasEnrolment: {
    kept: true,
    body: true,
    needs: ({ body }) => ({ customer: body.customer_id }),
    // The body goes out as it was stored; no event id is added here, unlike for a cancellation.
    request: (entry) => ({ path: pathOf(entry, 'enrolments'), body: entry.body }),
  },
  kelasEnrolmentCancel: {
    kept: true,
    // `at` comes from the entry, so a late request still carries the time that was stored with it.
    request: (entry) => ({
      path: pathOf(entry, `enrolments/${encodeURIComponent(entry.enrolmentId)}/cancel`),
      body: { client_event_id: entry.clientEventId, at: entry.at },
    }),
  },
  kelasAttendance: {
    kept: true,
    // Only a walk-in names a customer here; for other marks the value is undefined.
    needs: ({ mark }) => ({ customer: mark.walk_in?.customer_id }),
    request: (entry) => ({ path: pathOf(entry, 'attendance'), body: entry.mark }),
  },
};
