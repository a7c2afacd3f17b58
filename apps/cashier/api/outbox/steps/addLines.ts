import { apiErrorCode } from '../../http/errors';
import { noteLocalAppend } from '../../write/localAppends';
import { classifyError, drainErrorMessage, failureOutcome } from '../classify';
import { sendEntry } from '../drainRequest';
import { tellKitchen } from '../kitchenRound';
import { isOrderNotOpenMessage } from '../orderNotOpen';
import { acked, type DrainStep } from '../step';

export const drainAddLines: DrainStep<'addLines'> = async (entry) => {
  const { localOrderId, lines, ticket } = entry;
  const added = (printOwner?: string) => {
    tellKitchen(entry, printOwner, { localOrderId, lines, ticket });
    return acked;
  };
  try {
    const answer = await sendEntry<{ kitchen_print_owner?: string } | undefined>(entry);
    noteLocalAppend(localOrderId);
    return added(answer?.kitchen_print_owner);
  } catch (error) {
    const text = drainErrorMessage(error);
    if (classifyError(text) !== '409') return failureOutcome(error);
    if (isOrderNotOpenMessage(text)) {
      return { outcome: 'quarantine', error: text, closedOrder: { orderId: localOrderId } };
    }
    // Any other conflict with a name is a refusal, not a sign that the round is there.
    const code = apiErrorCode(error);
    return !code || code === 'duplicate_request' ? added() : { outcome: 'quarantine', error: text };
  }
};
