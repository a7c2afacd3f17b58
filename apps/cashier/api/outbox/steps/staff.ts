import type { OwnPinChange, PinReset } from '@meradin/wire/session/cashierPin';
import type { NewUser } from '@meradin/wire/team/users';
import { apiErrorCode } from '../../http/errors';
import { ENDED_SESSION } from '../../http/refusalEvents';
import { failureOutcome } from '../classify';
import { sendEntry } from '../drainRequest';
import type { DrainOutcome } from '../outcome';
import { slots } from '../slots';
import { acked, type DrainStep, notYetSynced } from '../step';

export const drainCreateStaff: DrainStep<'createStaff'> = async (entry) => {
  const { displayName, role, pin, email, outletId, outletIds, phoneE164 } = entry.body;
  const body = {
    display_name: displayName,
    role,
    pin,
    client_event_id: entry.clientEventId,
    email: email || undefined,
    outlet_id: outletId || undefined,
    outlet_ids: outletIds?.length ? outletIds : undefined,
    phone_e164: phoneE164 || undefined,
  } satisfies NewUser;
  try {
    const { id } = await sendEntry<{ id: string }>(entry, 'POST', '/v1/users', body);
    return { outcome: 'acked', staffIdRewrite: { localUserId: entry.localUserId, userId: id } };
  } catch (error) {
    return failureOutcome(error);
  }
};

export const drainChangeOwnPin: DrainStep<'changeOwnPin'> = (entry) => {
  const body = {
    current_pin: entry.currentPin,
    new_pin: entry.newPin,
    client_event_id: entry.clientEventId,
    actor_user_id: entry.actorUserId,
    actor_authenticated_offline: entry.authoredOffline === true,
  } satisfies OwnPinChange;
  const request = sendEntry(entry, 'POST', '/v1/me/cashier-pin', body);
  return pinSettled(request, 'acked', () => slots.pinChanged(entry.actorUserId));
};

export const drainResetStaffPin: DrainStep<'resetStaffPin'> = async (entry) => {
  const orphan = notYetSynced('parent staff', entry.staffId);
  if (orphan) return orphan;
  const body = {
    new_pin: entry.newPin,
    client_event_id: entry.clientEventId,
    actor_user_id: entry.actorUserId,
    manager_override_user_id: entry.managerOverrideUserId,
    actor_authenticated_offline: entry.authoredOffline === true,
  } satisfies PinReset;
  const path = `/v1/users/${encodeURIComponent(entry.staffId)}/cashier-pin/reset`;
  const request = sendEntry(entry, 'POST', path, body);
  return pinSettled(request, 'quarantine', () => slots.pinChanged(entry.staffId));
};

/** A wrong PIN stays wrong, however often it is sent. Only an ended session says nothing about the PIN. */
async function pinSettled(
  request: Promise<unknown>,
  conflict: 'acked' | 'quarantine',
  onSet: () => Promise<void>,
): Promise<DrainOutcome> {
  const settled = await request.then(
    () => acked,
    (error) => {
      const authIsPermanent = !ENDED_SESSION.includes(apiErrorCode(error) ?? '');
      return failureOutcome(error, { conflict, authIsPermanent });
    },
  );
  if (settled.outcome === 'acked') await onSet();
  return settled;
}
