/*
 * Turns three kinds of queued writes into requests: a new person, a change of one's own PIN, and
 * the reset of somebody else's. Each body carries the entry's client event id, and the two PIN
 * writes name under `late` who acted.
 */
import type { OwnPinChange, PinReset } from '@meradin/wire/session/cashierPin';
import type { NewUser } from '@meradin/wire/team/users';
import { byWhom, type WriteKinds } from '../outbox/queue/kind';

export interface TeamWrites {
  createStaff: {
    /**
     * Not sent: the request is built from `body` and the client event id alone.
     */
    localUserId: string;
    body: {
      displayName: string;
      role: NonNullable<NewUser['role']>;
      pin: string;
      email?: string;
      outletId?: string;
      outletIds?: string[];
      phoneE164?: string;
    };
  };
  changeOwnPin: { currentPin: string; newPin: string; actorUserId: string };
  resetStaffPin: { staffId: string; newPin: string; actorUserId: string; managerOverrideUserId: string };
}

export const teamWrites: WriteKinds<TeamWrites> = {
  createStaff: {
    body: true,
    // Empty strings and an empty list of outlets become undefined, which JSON leaves out: with
    // outletIds [], the body has no outlet_ids.
    request: ({ clientEventId, body }) => ({
      path: '/v1/users',
      body: {
        display_name: body.displayName,
        role: body.role,
        pin: body.pin,
        client_event_id: clientEventId,
        email: body.email || undefined,
        outlet_id: body.outletId || undefined,
        outlet_ids: body.outletIds?.length ? body.outletIds : undefined,
        phone_e164: body.phoneE164 || undefined,
      } satisfies NewUser,
    }),
  },
  changeOwnPin: {
    knownIsDone: true,
    // byWhom is spread last, so its value wins where it has a key of the same name.
    request: (entry) => ({
      path: '/v1/me/cashier-pin',
      body: {
        current_pin: entry.currentPin,
        new_pin: entry.newPin,
        client_event_id: entry.clientEventId,
      } satisfies OwnPinChange,
      late: { actor_user_id: entry.actorUserId, ...byWhom(entry) },
    }),
  },
  resetStaffPin: {
    // The same id goes into the path below, so the reset is tied to the person it names.
    needs: ({ staffId }) => ({ 'parent staff': staffId }),
    request: (entry) => ({
      path: `/v1/users/${encodeURIComponent(entry.staffId)}/cashier-pin/reset`,
      body: {
        new_pin: entry.newPin,
        client_event_id: entry.clientEventId,
      } satisfies PinReset,
      late: {
        actor_user_id: entry.actorUserId,
        manager_override_user_id: entry.managerOverrideUserId,
        ...byWhom(entry),
      } satisfies Partial<PinReset>,
    }),
  },
};
