import type { ApiErrorBody } from '../../http/apiError';
import { classifyError, drainErrorMessage, failureOutcome } from '../classify';
import { sendEntry } from '../drainRequest';
import { withCustomerRef } from '../ids/customerRefs';
import type { DrainOutcome } from '../outcome';
import { type DrainStep, notYetSynced } from '../step';
import { settled } from './settled';

export const drainCreateCustomer: DrainStep<'createCustomer'> = async (entry, pass) => {
  const { localCustomerId, body } = entry;
  const made = (customerId: string, known = body.name): DrainOutcome => ({
    outcome: 'acked',
    customerIdRewrite: {
      localCustomerId,
      customerId,
      ...(!isSameName(known, body.name) && { sameNumber: { name: body.name, known } }),
    },
  });
  try {
    const { id } = await sendEntry<{ id: string }>(entry);
    return made(id);
  } catch (error) {
    const text = drainErrorMessage(error);
    const failure = classifyError(text);
    if (failure === 'transient') return failureOutcome(error);
    // Someone has entered this phone number before: all that waits for the customer is theirs.
    const { customer_id: known, customer_name: name } = (error as { body?: ApiErrorBody }).body ?? {};
    if (typeof known === 'string') return made(known, typeof name === 'string' ? name : undefined);

    const left = pass.queued().filter((other) => withCustomerRef(other, localCustomerId, null) !== other);
    const detached = `detached from ${left.length} downstream sale/tab`;
    const reason =
      failure === '409'
        ? `409 duplicate (no lookup endpoint; ${detached} so they still sync): ${text}`
        : text + (left.length > 0 ? ` (${detached})` : '');
    return { outcome: 'quarantine', error: reason, customerQuarantined: { localCustomerId, reason } };
  }
};

const isSameName = (one: string, other: string) => one.trim().toLowerCase() === other.trim().toLowerCase();

export const drainRedeemVoucher: DrainStep<'redeemVoucher'> = async (entry) => {
  const { code, orderId } = entry;
  const outcome = notYetSynced('parent order', orderId) ?? (await settled(entry));
  if (outcome.outcome !== 'quarantine') return outcome;
  return { ...outcome, voucherQuarantined: { code, orderId, reason: outcome.error } };
};
