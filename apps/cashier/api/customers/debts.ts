import type { Tender } from '@meradin/wire/bills/bills';
import type {
  CustomerDebt,
  CustomerDebts,
  DebtPaymentAnswer,
  NewDebtPayment,
} from '@meradin/wire/customers/debts';
import { createScopedFileCache } from '../cache/fileCache';
import { apiFetch, apiSend } from '../http/client';
import { holdPaymentWhile } from '../write/paymentInProgress';

/** What each member owes, as far as this device has looked. */
const cache = createScopedFileCache<CustomerDebts>({
  name: 'debts',
  field: 'known',
  scopeKey: 'customerId',
  clearsUnseen: true,
  isPayload: (value): value is CustomerDebts => Array.isArray((value as CustomerDebts | null)?.debts),
});

export const loadCachedDebts = cache.load;
export const saveCachedDebts = cache.save;
export const editCachedDebts = cache.edit;
export const clearDebtsCache = cache.clear;

/** Rejects when the server can't be asked. */
export async function fetchDebts(customerId: string): Promise<CustomerDebts> {
  const known = await apiFetch<CustomerDebts>(`/v1/customers/${encodeURIComponent(customerId)}/debts`);
  await cache.save(customerId, known);
  return known;
}

export const debtOutstanding = ({ amount_minor, paid_minor }: CustomerDebt): number =>
  amount_minor - paid_minor;

export interface DebtPayment {
  debtId: string;
  outletId: string;
  payment: Tender;
  actorUserId?: string;
  /** One for each debt while the sheet is open: sent again after a lost answer, it is taken once. */
  clientEventId: string;
}

/** Only with the server: nobody else knows whether the debt is still open. */
export async function payDebt(paid: DebtPayment): Promise<DebtPaymentAnswer> {
  const { debtId, outletId, payment, actorUserId, clientEventId } = paid;
  const body = {
    client_event_id: clientEventId,
    outlet_id: outletId,
    payment,
    actor_user_id: actorUserId,
  } satisfies NewDebtPayment;
  return holdPaymentWhile(() =>
    apiSend<DebtPaymentAnswer>('POST', `/v1/debts/${encodeURIComponent(debtId)}/payments`, body),
  );
}
