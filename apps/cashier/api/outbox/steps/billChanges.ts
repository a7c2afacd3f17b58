import { drainErrorMessage } from '../classify';
import { sendEntry } from '../drainRequest';
import { noteOrderTable } from '../ids/memos';
import { isPlaceholderId } from '../ids/placeholders';
import { isOrderNotOpenMessage } from '../orderNotOpen';
import type { DrainOutcome } from '../outcome';
import type { EntryOf } from '../queue/entry';
import { acked, type DrainSteps } from '../step';
import { failureOf, settled } from './settled';

/** What was paid meanwhile needs neither guests nor discounts any more, nor a customer. */
async function changeOpenBill(
  entry: EntryOf<'setTabGuestCount' | 'setTabReductions' | 'attachTabCustomer'>,
): Promise<DrainOutcome> {
  try {
    await sendEntry(entry);
    return acked;
  } catch (error) {
    if (!isOrderNotOpenMessage(drainErrorMessage(error))) return failureOf(entry, error);
    const customerDetached = 'customerId' in entry && entry.customerId;
    return { outcome: 'acked', ...(customerDetached && { customerDetached }) };
  }
}

export const billChangeSteps: DrainSteps = {
  setTabGuestCount: changeOpenBill,
  setTabReductions: changeOpenBill,
  attachTabCustomer: changeOpenBill,

  async moveTable(entry) {
    const { localOrderId: orderId, newTableId, newTableCode = '' } = entry;
    const outcome = await settled(entry);
    if (outcome.outcome === 'acked') noteOrderTable(orderId, newTableId);
    if (outcome.outcome !== 'quarantine') return outcome;
    return { ...outcome, moveTableRejected: { orderId, tableCode: newTableCode, reason: outcome.error } };
  },

  async orderAbsorb(entry) {
    const { sourceOrderId, targetOrderId } = entry;
    const missing = [isPlaceholderId(sourceOrderId) && 'source', isPlaceholderId(targetOrderId) && 'target'];
    const which = missing.filter(Boolean).join(' + ');
    if (which) return { outcome: 'quarantine', error: `parent tab(s) not yet synced (${which})` };
    return settled(entry);
  },
};
