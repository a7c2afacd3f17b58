import type { NewExpense } from '@meradin/wire/shift/expenses';
import type { NewTillMovement } from '@meradin/wire/shift/tillMovements';
import { sendEntry } from '../drainRequest';
import type { EntryOf } from '../queue/entry';
import { type DrainStep, notYetSynced } from '../step';
import { knownIsDone, settled } from './settled';

export const tillMovementBody = (entry: EntryOf<'tillMovement'>): NewTillMovement => ({
  type: entry.movementType,
  amount: entry.amountMinor,
  reason: entry.reason,
  actor_user_id: entry.actorUserId,
  client_event_id: entry.clientEventId,
  manager_override_user_id: entry.managerOverrideUserId,
  client_created_at: entry.clientCreatedAt,
  purpose: entry.purpose,
  recurring: entry.recurring,
  counted_minor: entry.countedMinor,
  device_id: entry.deviceId,
});

export const drainTillMovement: DrainStep<'tillMovement'> = async (entry) => {
  const orphan = notYetSynced('parent shift', entry.shiftId);
  if (orphan) return orphan;
  const body = {
    ...tillMovementBody(entry),
    actor_authenticated_offline: entry.authoredOffline === true,
    queued: true,
  };
  const path = `/v1/shifts/${encodeURIComponent(entry.shiftId)}/till-movements`;
  return settled(sendEntry(entry, 'POST', path, body));
};

export const expenseBody = (entry: EntryOf<'expense'>): NewExpense => ({
  outlet_id: entry.outletId,
  category: entry.category,
  category_id: entry.categoryId,
  supplier_invoice_id: entry.supplierInvoiceId,
  amount_minor: entry.amountMinor,
  note: entry.note,
  payment_source: entry.paymentSource,
  ...entry.person,
  kept_from: entry.keptFrom,
  actor_user_id: entry.actorUserId,
  client_event_id: entry.clientEventId,
  paid_at: entry.paidAt,
  device_id: entry.deviceId,
  recurring: entry.recurring,
});

export const drainExpense: DrainStep<'expense'> = (entry) => {
  const body = { ...expenseBody(entry), paid_at: entry.paidAt ?? entry.clientCreatedAt };
  return settled(sendEntry(entry, 'POST', '/v1/expenses', body), knownIsDone);
};
