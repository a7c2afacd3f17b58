/*
 * Turns outbox entries for service staff, the service queue and staff payouts into HTTP requests.
 * `ServiceWrites` says which fields an entry of each kind holds, and `serviceWrites` builds path
 * and body out of that entry when it is sent. Callers such as `putServiceStaff`, `markStaffDay`
 * and `payStaff` fill the entries in camelCase; the snake_case names of the wire are set here or
 * come ready inside `body`.
 */
import type {
  CallQueueEntry,
  EndQueueEntry,
  JoinQueue,
  RestoreQueueEntry,
} from '@meradin/wire/service/serviceQueue';
import type { PutServiceStaff, StaffDay } from '@meradin/wire/service/serviceStaff';
import type { NewStaffPayout } from '@meradin/wire/service/staffPayouts';
import { byWhom, type WriteKinds } from '../outbox/queue/kind';

export interface ServiceWrites {
  serviceStaffPut: { staffId: string; body: PutServiceStaff };
  serviceStaffArchive: { staffId: string };
  serviceStaffRestore: { staffId: string };
  /**
   * Holds only a set status. When `markStaffDay` gets null, it writes a `serviceStaffDayClear`
   * instead.
   */
  serviceStaffDay: { staffId: string; businessDate: string; status: StaffDay['status']; until?: string };
  serviceStaffDayClear: { staffId: string; businessDate: string };
  queueWrite: { entryId: string; outletId: string } & QueueOp;
  /** Commission and tips that somebody got. */
  staffPayout: {
    outletId: string;
    staffId: string;
    name: string;
    /**
     * `payStaff` splits one amount into these two with `splitPayout`, and `unsentPayouts` adds
     * them up again to get what was paid.
     */
    commissionMinor: number;
    tipsMinor: number;
    actorUserId: string;
    /**
     * What was owed according to the balance that the payer had on screen, not what is owed at the
     * time of sending.
     */
    owedSeenMinor: number;
    /** Of the drawer that it came out of. */
    shiftId?: string;
    /**
     * `payStaff` sets it only along with `shiftId`; a payout from outside a drawer names no
     * device.
     */
    deviceId?: string | undefined;
    managerOverrideUserId?: string;
  };
}

/** The request adds which entry it is and where it stands. */
type QueueOp =
  | { op: 'join'; body: Omit<JoinQueue, 'id' | 'client_event_id' | 'outlet_id' | 'queued'> }
  | { op: 'call'; body: Omit<CallQueueEntry, 'client_event_id'> }
  | { op: 'end'; body: Omit<EndQueueEntry, 'client_event_id'> }
  | { op: 'restore'; body: Omit<RestoreQueueEntry, 'client_event_id'> };

/**
 * Encodes the id but appends `part` as it is, so a caller has to encode values within it, as
 * `serviceStaffDayClear` does with its date.
 */
const staffPath = ({ staffId }: { staffId: string }, part = '') =>
  `/v1/service-staff/${encodeURIComponent(staffId)}${part}`;

export const serviceWrites: WriteKinds<ServiceWrites> = {
  serviceStaffPut: {
    about: 'staffId',
    body: true,
    request: (entry) => ({ method: 'PUT', path: staffPath(entry), body: entry.body }),
  },
  serviceStaffArchive: {
    about: 'staffId',
    request: (entry) => ({ path: staffPath(entry, '/archive') }),
  },
  serviceStaffRestore: {
    about: 'staffId',
    request: (entry) => ({ path: staffPath(entry, '/restore') }),
  },
  serviceStaffDay: {
    about: 'staffId',
    request: (entry) => ({
      method: 'PUT',
      path: staffPath(entry, '/day'),
      body: {
        business_date: entry.businessDate,
        status: entry.status,
        until: entry.until || undefined,
      } satisfies StaffDay,
    }),
  },
  serviceStaffDayClear: {
    about: 'staffId',
    request: (entry) => ({
      method: 'DELETE',
      path: staffPath(entry, `/day?business_date=${encodeURIComponent(entry.businessDate)}`),
    }),
  },
  queueWrite: {
    about: 'entryId',
    body: true,
    knownIsDone: true,
    // A join posts to the collection with the entry's id in the body; the other operations put the
    // id and their own name in the path, so `call` for entry `q1` goes to
    // `/v1/service-queue/q1/call`. Only a join sends the outlet.
    request: ({ entryId, op, outletId, clientEventId, body }) =>
      op === 'join'
        ? {
            path: '/v1/service-queue',
            body: { id: entryId, client_event_id: clientEventId, outlet_id: outletId, ...body },
            late: { queued: true },
          }
        : {
            path: `/v1/service-queue/${encodeURIComponent(entryId)}/${op}`,
            body: { client_event_id: clientEventId, ...body },
          },
  },
  // They have their money: the server books it, whatever it knows by then.
  staffPayout: {
    money: true,
    kept: true,
    // A payout may be queued while its shift has only a local id. Without a drawer this is
    // undefined.
    needs: ({ shiftId }) => ({ 'parent shift': shiftId }),
    // The source follows from `shiftId`: with one it is `drawer`, without one `outside`.
    request: (entry) => ({
      path: '/v1/staff-payouts',
      body: {
        client_event_id: entry.clientEventId,
        client_created_at: entry.clientCreatedAt,
        outlet_id: entry.outletId,
        service_staff_id: entry.staffId,
        commission_minor: entry.commissionMinor,
        tips_minor: entry.tipsMinor,
        source: entry.shiftId ? 'drawer' : 'outside',
        shift_id: entry.shiftId,
        device_id: entry.deviceId,
        owed_seen_minor: entry.owedSeenMinor,
        actor_user_id: entry.actorUserId,
        manager_override_user_id: entry.managerOverrideUserId,
      } satisfies NewStaffPayout,
      late: { queued: true, ...byWhom(entry) },
    }),
  },
};
