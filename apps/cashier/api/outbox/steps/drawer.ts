import type { NewExpense } from '@meradin/wire/expenses';
import type { NewTillMovement } from '@meradin/wire/tillMovements';
import { sendEntry } from '../drainRequest';
import { type DrainStep, notYetSynced } from '../step';
import { knownIsDone, settled } from './settled';

export const drainTillMovement: DrainStep<'tillMovement'> = async (entry) => {
  const orphan = notYetSynced('parent shift', entry.shiftId);
  if (orphan) return orphan;
  const body = {
    type: entry.movementType as NewTillMovement['type'],
    amount: entry.amountMinor,
    reason: entry.reason,
    actor_user_id: entry.actorUserId,
    client_event_id: entry.clientEventId,
    actor_authenticated_offline: entry.authoredOffline === true,
    manager_override_user_id: entry.managerOverrideUserId,
    client_created_at: entry.clientCreatedAt,
    purpose: entry.purpose as NewTillMovement['purpose'],
    recurring: entry.recurring as NewTillMovement['recurring'],
    device_id: entry.deviceId,
    queued: true,
  } satisfies NewTillMovement;
  const path = `/v1/shifts/${encodeURIComponent(entry.shiftId)}/till-movements`;
  return settled(sendEntry(entry, 'POST', path, body));
};

export const drainExpense: DrainStep<'expense'> = (entry) => {
  const body = {
    outlet_id: entry.outletId,
    category: entry.category,
    category_id: entry.categoryId,
    amount_minor: entry.amountMinor,
    note: entry.note,
    payment_source: entry.paymentSource as NewExpense['payment_source'],
    actor_user_id: entry.actorUserId,
    client_event_id: entry.clientEventId,
    paid_at: entry.paidAt ?? entry.clientCreatedAt,
    device_id: entry.deviceId,
  } satisfies NewExpense;
  return settled(sendEntry(entry, 'POST', '/v1/expenses', body), knownIsDone);
};
