import type { Tender } from '@meradin/wire/bills/bills';
import type {
  ExtendPrepaidTime,
  NewPrepaidSale,
  OpeningPrepaidTime,
  PrepaidLot,
  PrepaidLotAnswer,
  PrepaidSaleAnswer,
  PrepaidTime,
  RemovePrepaidTime,
} from '@meradin/wire/rental/prepaidTime';
import { apiFetch, apiSend } from '../http/client';
import { OPEN_PREPAID_SALES_KEY } from '../storage/keys';
import { newClientEventId } from '../write/clientEventId';
import { createOpenPayments } from '../write/openPayments';

const pathOf = (customerId: string) => `/v1/customers/${encodeURIComponent(customerId)}/prepaid-time`;

/** Only the server knows them: another till may have played them off this minute. */
export const fetchCustomerKuota = async (customerId: string): Promise<PrepaidLot[]> =>
  (await apiFetch<PrepaidTime>(pathOf(customerId))).lots;

/** With its name, which the sheet shows again when nobody knows what became of the money. */
export interface OpenPrepaidSale {
  clientEventId: string;
  customerId: string;
  outletId: string;
  payment: Tender;
  product: { id: string; name: string };
}

const sales = createOpenPayments<OpenPrepaidSale>(OPEN_PREPAID_SALES_KEY, ({ customerId }) => customerId);
export const openPrepaidSaleOf = sales.of;
export const useOpenPrepaidSales = sales.useAll;

/** Sells hours to a member, only with the server. */
export const sellPrepaidTime = (wanted: Omit<OpenPrepaidSale, 'clientEventId'>): Promise<PrepaidSaleAnswer> =>
  sales.pay({ ...wanted, clientEventId: newClientEventId() }, (sale) => {
    const { clientEventId: client_event_id, customerId, outletId: outlet_id, product, payment } = sale;
    const body: NewPrepaidSale = { client_event_id, outlet_id, product_id: product.id, payment };
    return apiSend<PrepaidSaleAnswer>('POST', pathOf(customerId), body);
  });

/** All with the token of a manager, for whoever may not do it alone. */
export const takeOverPrepaidTime = (customerId: string, body: OpeningPrepaidTime, approval?: string) =>
  apiSend<PrepaidLotAnswer>('POST', `${pathOf(customerId)}/opening`, body, { approval });
export const removePrepaidTime = (lotId: string, body: RemovePrepaidTime, approval?: string) =>
  apiSend<PrepaidLotAnswer>('POST', `/v1/prepaid-time/${encodeURIComponent(lotId)}/remove`, body, {
    approval,
  });
export const extendPrepaidTime = (lotId: string, body: ExtendPrepaidTime, approval?: string) =>
  apiSend<PrepaidLotAnswer>('POST', `/v1/prepaid-time/${encodeURIComponent(lotId)}/extend`, body, {
    approval,
  });
