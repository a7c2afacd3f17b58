import type { NewCustomer } from '@meradin/wire/customers/customers';
import type { NewDebt } from '@meradin/wire/customers/debts';
import type { NewTopUp } from '@meradin/wire/customers/storedValue';
import { topUpPath } from '../../customers/topUpPath';
import type { ApiErrorBody } from '../../http/apiError';
import { classifyError, drainErrorMessage, failureOutcome } from '../classify';
import { sendEntry } from '../drainRequest';
import { withCustomerRef } from '../ids/customerRefs';
import type { DrainOutcome } from '../outcome';
import { type DrainStep, notYetSynced } from '../step';
import { settled } from './settled';

export const drainCreateCustomer: DrainStep<'createCustomer'> = async (entry, pass) => {
  const { localCustomerId, body, clientEventId } = entry;
  const made = (customerId: string, known = body.name): DrainOutcome => ({
    outcome: 'acked',
    customerIdRewrite: {
      localCustomerId,
      customerId,
      ...(!isSameName(known, body.name) && { sameNumber: { name: body.name, known } }),
    },
  });
  try {
    const customer = { ...body, client_event_id: clientEventId } satisfies NewCustomer;
    const { id } = await sendEntry<{ id: string }>(entry, 'POST', '/v1/customers', customer);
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

export const drainCreateDebt: DrainStep<'createDebt'> = async (entry) => {
  const { sourceOrderId, customerId, outletId, amountMinor, notes, actorUserId, clientEventId } = entry;
  const orphan = notYetSynced('source order', sourceOrderId) ?? notYetSynced('customer', customerId);
  if (orphan) return orphan;
  const body = {
    source_order_id: sourceOrderId,
    customer_id: customerId,
    outlet_id: outletId,
    amount_minor: amountMinor,
    notes,
    actor_user_id: actorUserId,
    client_event_id: clientEventId,
  } satisfies NewDebt;
  return settled(sendEntry(entry, 'POST', '/v1/debts', body));
};

export const drainTopUp: DrainStep<'topUp'> = async (entry) => {
  const { customerId, clientEventId, clientCreatedAt } = entry;
  const body = {
    ...entry.body,
    client_event_id: clientEventId,
    client_created_at: clientCreatedAt,
  } satisfies NewTopUp;
  return settled(sendEntry(entry, 'POST', topUpPath(customerId), body));
};
