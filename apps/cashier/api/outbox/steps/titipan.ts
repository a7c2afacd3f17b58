/*
 * Sends the collection of titipan goods and sorts the answer by what it means for the money taken
 * at this till. It can also put refused collections back in the queue if cash was taken for them.
 */
import { shortNota } from '@meradin/domain/titipan/notaNumber';
import type { CollectedTitipan } from '@meradin/wire/titipan/titipan';
import { failureOutcome } from '../classify';
import { sendEntry } from '../drainRequest';
import { isPaidTwice } from '../queue/kinds';
import { editLists, loadLists } from '../queue/lists';
import { takenHere } from '../queue/takenHere';
import { withRequeued } from '../refused/quarantine';
import { acked, type DrainStep } from '../step';

export const drainTitipanCollect: DrainStep<'titipanCollect'> = async (entry) => {
  try {
    const answer = await sendEntry<CollectedTitipan>(entry);
    const { already_collected, is_owed_back, due_minor, overpaid_minor } = answer;
    const orderNumber = entry.notaNumber ?? answer.order_number;
    const amount = takenHere(entry);
    // The first match wins: money owed back comes before an overpayment, and that before a rest
    // still due.
    if (is_owed_back) return { ...acked, goodsPaidTwice: { orderNumber, amount } };
    if (overpaid_minor)
      return { ...acked, overpaid: { orderNumber: shortNota(orderNumber), amount: overpaid_minor } };
    if (due_minor) return { ...acked, goodsDue: { orderNumber, amount: due_minor } };
    const hasMoved = amount > 0 || (entry.body.hand_back_minor ?? 0) > 0;
    // A repeat that moved no money is simply done. If 20,000 was taken for goods already
    // collected, the entry is quarantined, so that the money isn't forgotten.
    if (!already_collected || !hasMoved) return acked;
    const error = `titipan ${entry.notaNumber}: already collected [titipan_already_collected_paid]`;
    return { outcome: 'quarantine', error };
  } catch (error) {
    return failureOutcome(error);
  }
};

/**
 * Lives in memory, so a restart of the till allows one more try.
 */
const sentAgain = new Set<string>();

/** A server before this one refused such money, though it lies in the drawer. Asked once in each run of the till. */
export function resendPaidTwice(): void {
  const refused = loadLists().quarantine.filter(
    (entry) =>
      entry.kind === 'titipanCollect' &&
      isPaidTwice(entry) &&
      takenHere(entry) > 0 &&
      !sentAgain.has(entry.clientEventId),
  );
  // Marked before they are queued, so that a second refusal in the same run isn't sent again.
  for (const { clientEventId } of refused) sentAgain.add(clientEventId);
  if (refused.length > 0) editLists((lists) => withRequeued(lists, refused).lists);
}
