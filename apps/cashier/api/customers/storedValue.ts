import type { Tender } from '@meradin/wire/bills/bills';
import type {
  NewTopUp,
  StoredValue,
  StoredValueSettings,
  TopUpAnswer,
} from '@meradin/wire/customers/storedValue';
import { createStore } from '../../platform/createStore';
import { apiFetch, apiSend } from '../http/client';
import { wasNotSent } from '../http/errors';
import { deleteSync, getStringSync, setStringSync } from '../storage/fastStorage';
import { OPEN_TOPUPS_KEY } from '../storage/keys';
import { newClientEventId } from '../write/clientEventId';
import { holdPaymentWhile } from '../write/paymentInProgress';
import { isRefusal } from '../write/refusal';

const pathOf = (customerId: string) => `/v1/customers/${encodeURIComponent(customerId)}/stored-value`;

/** Only the server knows it: another till may have spent it this minute. */
export const getSaldo = (customerId: string): Promise<StoredValue> =>
  apiFetch<StoredValue>(pathOf(customerId));

export const putSaldoSettings = (settings: StoredValueSettings): Promise<StoredValueSettings> =>
  apiSend<StoredValueSettings>('PUT', '/v1/stored-value/settings', settings);

/** Money that was taken for a balance without anybody learning whether it was booked. */
export interface OpenTopUp {
  clientEventId: string;
  customerId: string;
  outletId: string;
  payment: Tender;
}

function stored(): readonly OpenTopUp[] {
  try {
    const kept: unknown = JSON.parse(getStringSync(OPEN_TOPUPS_KEY) ?? '[]');
    return Array.isArray(kept) ? kept : [];
  } catch {
    return [];
  }
}

/** Read when it is first needed: the fast store may not be there before. */
const openTopUps = createStore<readonly OpenTopUp[] | null>(null);
export const subscribeOpenTopUps = openTopUps.subscribe;
export const openTopUpOf = (customerId: string): OpenTopUp | undefined =>
  (openTopUps.get() ?? stored()).find((each) => each.customerId === customerId);

function keep(topUps: readonly OpenTopUp[]): void {
  if (topUps.length > 0) setStringSync(OPEN_TOPUPS_KEY, JSON.stringify(topUps));
  else deleteSync(OPEN_TOPUPS_KEY);
  openTopUps.set(topUps);
}

/**
 * Puts money on a balance, only with the server. Without an answer, the same top-up is kept and goes out again, also
 * after a restart: a new one would take the money twice.
 */
export async function topUpSaldo(wanted: Omit<OpenTopUp, 'clientEventId'>): Promise<TopUpAnswer> {
  const { customerId } = wanted;
  const before = openTopUpOf(customerId);
  const topUp = before ?? { ...wanted, clientEventId: newClientEventId() };
  const others = (openTopUps.get() ?? stored()).filter((each) => each.customerId !== customerId);
  keep([...others, topUp]);
  const settle = () =>
    keep((openTopUps.get() ?? []).filter(({ clientEventId }) => clientEventId !== topUp.clientEventId));
  const body: NewTopUp = {
    client_event_id: topUp.clientEventId,
    outlet_id: topUp.outletId,
    payment: topUp.payment,
  };
  try {
    const answer = await holdPaymentWhile(() =>
      apiSend<TopUpAnswer>('POST', `${pathOf(customerId)}/topup`, body),
    );
    settle();
    return answer;
  } catch (error) {
    if (isRefusal(error) || (!before && wasNotSent(error))) settle();
    throw error;
  }
}
