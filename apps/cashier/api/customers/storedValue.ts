import type { Tender } from '@meradin/wire/bills/bills';
import type {
  NewTopUp,
  StoredValue,
  StoredValueSettings,
  TopUpAnswer,
} from '@meradin/wire/customers/storedValue';
import { apiFetch, apiSend } from '../http/client';
import { OPEN_TOPUPS_KEY } from '../storage/keys';
import { newClientEventId } from '../write/clientEventId';
import { createOpenPayments } from '../write/openPayments';

const pathOf = (customerId: string) => `/v1/customers/${encodeURIComponent(customerId)}/stored-value`;

/** Only the server knows it: another till may have spent it this minute. */
export const getSaldo = (customerId: string): Promise<StoredValue> =>
  apiFetch<StoredValue>(pathOf(customerId));

export const putSaldoSettings = (settings: StoredValueSettings): Promise<StoredValueSettings> =>
  apiSend<StoredValueSettings>('PUT', '/v1/stored-value/settings', settings);

interface OpenTopUp {
  clientEventId: string;
  customerId: string;
  outletId: string;
  payment: Tender;
}

const topUps = createOpenPayments<OpenTopUp>(OPEN_TOPUPS_KEY, ({ customerId }) => customerId);
export const subscribeOpenTopUps = topUps.subscribe;
export const openTopUpOf = topUps.of;

/** Puts money on a balance, only with the server. */
export const topUpSaldo = (wanted: Omit<OpenTopUp, 'clientEventId'>): Promise<TopUpAnswer> =>
  topUps.pay({ ...wanted, clientEventId: newClientEventId() }, (topUp) => {
    const { clientEventId: client_event_id, customerId, outletId: outlet_id, payment } = topUp;
    const body: NewTopUp = { client_event_id, outlet_id, payment };
    return apiSend<TopUpAnswer>('POST', `${pathOf(customerId)}/topup`, body);
  });
