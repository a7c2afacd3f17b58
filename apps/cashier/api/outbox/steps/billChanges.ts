import type { AbsorbOrder, AttachCustomer, MoveTable, SetGuestCount } from '@meradin/wire/bills/orders';
import type { SetReductions } from '@meradin/wire/bills/reductions';
import type { NewOrderNote } from '@meradin/wire/transactions/orderNotes';
import { drainErrorMessage, failureOutcome } from '../classify';
import { sendEntry } from '../drainRequest';
import { noteOrderTable } from '../ids/memos';
import { isPlaceholderId } from '../ids/placeholders';
import { isOrderNotOpenMessage } from '../orderNotOpen';
import type { DrainOutcome } from '../outcome';
import type { EntryOf } from '../queue/entry';
import { acked, type DrainStep, notYetSynced } from '../step';
import { knownIsDone, settled } from './settled';

const pathOf = (orderId: string, change: string) => `/v1/orders/${encodeURIComponent(orderId)}/${change}`;

export const guestCountBody = (entry: EntryOf<'setTabGuestCount'>): SetGuestCount => ({
  client_event_id: entry.clientEventId,
  guest_count: entry.guestCount,
});

export const reductionsBody = ({ clientEventId, body }: EntryOf<'setTabReductions'>): SetReductions => ({
  client_event_id: clientEventId,
  ...body,
});

export const attachCustomerBody = (entry: EntryOf<'attachTabCustomer'>): AttachCustomer => ({
  customer_id: entry.customerId,
  customer_name: entry.customerName,
  delivery: entry.delivery,
  shown_by_platform: entry.shownByPlatform,
});

export const moveTableBody = (entry: EntryOf<'moveTable'>): MoveTable => ({
  client_event_id: entry.clientEventId,
  table_id: entry.newTableId,
  actor_authenticated_offline: entry.authoredOffline === true,
  kitchen_needs_printer: entry.needsPrinter,
});

export const drainSetTabGuestCount: DrainStep<'setTabGuestCount'> = (entry) =>
  patchOpenBill(entry, 'guest-count', guestCountBody(entry));

export const drainSetTabReductions: DrainStep<'setTabReductions'> = (entry) =>
  patchOpenBill(entry, 'reductions', reductionsBody(entry));

async function patchOpenBill(
  entry: EntryOf<'setTabGuestCount' | 'setTabReductions'>,
  part: string,
  body: SetGuestCount | SetReductions,
): Promise<DrainOutcome> {
  const orphan = notYetSynced('parent tab', entry.orderId);
  if (orphan) return orphan;
  try {
    await sendEntry(entry, 'PATCH', pathOf(entry.orderId, part), body);
    return acked;
  } catch (error) {
    // What was paid meanwhile needs neither guests nor discounts any more.
    return isOrderNotOpenMessage(drainErrorMessage(error)) ? acked : failureOutcome(error);
  }
}

export const drainAttachTabCustomer: DrainStep<'attachTabCustomer'> = async (entry) => {
  const { orderId, customerId } = entry;
  const orphan = notYetSynced('parent tab', orderId);
  if (orphan) return orphan;
  try {
    await sendEntry(entry, 'PATCH', pathOf(orderId, 'customer'), attachCustomerBody(entry));
    return acked;
  } catch (error) {
    if (!isOrderNotOpenMessage(drainErrorMessage(error))) return failureOutcome(error);
    return { outcome: 'acked', ...(customerId && { customerDetached: customerId }) };
  }
};

export const drainMoveTable: DrainStep<'moveTable'> = async (entry) => {
  const { localOrderId: orderId, newTableId, newTableCode = '' } = entry;
  const orphan = notYetSynced('parent tab', orderId);
  if (orphan) return orphan;
  const outcome = await settled(sendEntry(entry, 'PATCH', pathOf(orderId, 'table'), moveTableBody(entry)));
  if (outcome.outcome === 'acked') noteOrderTable(orderId, newTableId);
  if (outcome.outcome !== 'quarantine') return outcome;
  return { ...outcome, moveTableRejected: { orderId, tableCode: newTableCode, reason: outcome.error } };
};

export const drainOrderAbsorb: DrainStep<'orderAbsorb'> = async (entry) => {
  const { sourceOrderId, targetOrderId, actorUserId, clientEventId, authoredOffline } = entry;
  const missing = [isPlaceholderId(sourceOrderId) && 'source', isPlaceholderId(targetOrderId) && 'target'];
  const which = missing.filter(Boolean).join(' + ');
  if (which) return { outcome: 'quarantine', error: `parent tab(s) not yet synced (${which})` };
  const body = {
    client_event_id: clientEventId,
    source_order_id: sourceOrderId,
    actor_user_id: actorUserId,
    actor_authenticated_offline: authoredOffline === true,
    kitchen_needs_printer: entry.needsPrinter,
  } satisfies AbsorbOrder;
  return settled(sendEntry(entry, 'POST', pathOf(targetOrderId, 'absorb'), body));
};

export const orderNoteBody = (entry: EntryOf<'addOrderNote'>): NewOrderNote => ({
  body: entry.body,
  client_event_id: entry.clientEventId,
  client_created_at: entry.clientCreatedAt,
  actor_user_id: entry.actorUserId,
  actor_authenticated_offline: entry.authoredOffline === true,
});

export const drainAddOrderNote: DrainStep<'addOrderNote'> = async (entry) =>
  notYetSynced('parent tab', entry.orderId) ??
  settled(sendEntry(entry, 'POST', pathOf(entry.orderId, 'notes'), orderNoteBody(entry)), knownIsDone);
