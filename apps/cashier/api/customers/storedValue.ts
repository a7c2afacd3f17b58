import type {
  NewTopUp,
  StoredValue,
  StoredValueSettings,
  TopUpAnswer,
} from '@meradin/wire/customers/storedValue';
import { apiFetch, apiSend } from '../http/client';
import { OPEN_TOPUPS_KEY } from '../storage/keys';
import { createOpenPayments, type OpenPayment } from '../write/openPayments';

const pathOf = (customerId: string) => `/v1/customers/${encodeURIComponent(customerId)}/stored-value`;

/** Only the server knows it: another till may have spent it this minute. */
export const getSaldo = (customerId: string): Promise<StoredValue> =>
  apiFetch<StoredValue>(pathOf(customerId));

export const putSaldoSettings = (settings: StoredValueSettings): Promise<StoredValueSettings> =>
  apiSend<StoredValueSettings>('PUT', '/v1/stored-value/settings', settings);

const topUps = createOpenPayments(OPEN_TOPUPS_KEY);
export const subscribeOpenTopUps = topUps.subscribe;
export const openTopUpOf = topUps.of;

/** Puts money on a balance, only with the server. */
export const topUpSaldo = (wanted: Omit<OpenPayment, 'clientEventId'>): Promise<TopUpAnswer> =>
  topUps.pay(wanted, ({ clientEventId: client_event_id, customerId, outletId: outlet_id, payment }) => {
    const body: NewTopUp = { client_event_id, outlet_id, payment };
    return apiSend<TopUpAnswer>('POST', `${pathOf(customerId)}/topup`, body);
  });
