import type {
  DeliveryAnswer,
  DeliveryCorrection,
  DeliveryList,
  DeliveryReturn,
} from '@meradin/wire/stock/deliveries';
import { apiFetch, apiSend } from '../http/client';
import { refreshInventoryLevelsCache } from './inventoryLevels';

const PATH = '/v1/inventory/deliveries';

/** The latest first; `before` is the time of the last one that is known. */
export function fetchDeliveries(outletId: string, before?: string): Promise<DeliveryList> {
  return apiFetch(`${PATH}?${new URLSearchParams({ outlet_id: outletId, ...(before && { before }) })}`);
}

async function change(
  outletId: string,
  path: string,
  body: object,
  approval?: string,
): Promise<DeliveryAnswer> {
  const answer = await apiSend<DeliveryAnswer>('POST', `${PATH}/${path}`, body, { approval });
  void refreshInventoryLevelsCache(outletId);
  return answer;
}

/** Both reject when the server refuses. A repeated try with the same event id is booked once. */
export const correctDelivery = (outletId: string, id: string, body: DeliveryCorrection, approval?: string) =>
  change(outletId, `${encodeURIComponent(id)}/correct`, body, approval);
export const returnDelivery = (outletId: string, id: string, body: DeliveryReturn, approval?: string) =>
  change(outletId, `${encodeURIComponent(id)}/return`, body, approval);
