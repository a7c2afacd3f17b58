import type { KitchenState } from '@meradin/wire/bills/bills';
import type { SetKitchenState } from '@meradin/wire/bills/orderItems';
import type { DeviceSelf } from '@meradin/wire/device/devices';
import type {
  KitchenTicketList,
  KitchenTicketRow,
  VoidedKitchenRow,
} from '@meradin/wire/kitchen/kitchenTickets';
import { apiFetch, apiSend } from '../http/client';
import type { ApiRequest } from '../http/request';

/** For a paired kitchen display, which asks again and again: by that it learns that the connection is back. */
const asDisplay = { kitchenScoped: true, sendWhileOffline: true } as const;
const TIMEOUT_MS = 8000;
const OPEN = 'pending,preparing,ready';

const fetchList = (query: Record<string, string>, options?: ApiRequest) =>
  apiFetch<Partial<KitchenTicketList>>(`/v1/kitchen/tickets?${new URLSearchParams(query)}`, {
    ...asDisplay,
    timeoutMs: TIMEOUT_MS,
    ...options,
  });

/** An unchanged board is the very same answer as before. */
export async function fetchKitchenBoardPoll(
  outlet_id: string,
  signal?: AbortSignal,
): Promise<{ tickets: readonly KitchenTicketRow[]; voided: readonly VoidedKitchenRow[] }> {
  const answer = await fetchList({ outlet_id, states: OPEN, include_voided: '1' }, { signal });
  return { tickets: answer?.tickets ?? [], voided: answer?.voided ?? [] };
}

export const fetchKitchenTickets = async (outlet_id: string): Promise<readonly KitchenTicketRow[]> =>
  (await fetchList({ outlet_id, states: OPEN }))?.tickets ?? [];

export const fetchServedTickets = async (outlet_id: string): Promise<readonly KitchenTicketRow[]> =>
  (await fetchList({ outlet_id, states: 'served' }))?.tickets ?? [];

export const fetchKitchenDeviceMe = (): Promise<DeviceSelf> => apiFetch('/v1/devices/me', asDisplay);

/** Only from where the cook saw it: a retry that comes late takes nothing back. */
export async function advanceKitchenState(
  itemId: string,
  state: KitchenState,
  from: KitchenState,
): Promise<void> {
  const body: SetKitchenState = { state, from };
  await apiSend('PATCH', `/v1/order-items/${encodeURIComponent(itemId)}/kitchen-state`, body, asDisplay);
}

/** A display that leaves the kitchen takes itself off the outlet's list. */
export const removeThisDisplay = (deviceId: string): Promise<void> =>
  apiSend('DELETE', `/v1/devices/${encodeURIComponent(deviceId)}`, undefined, {
    ...asDisplay,
    timeoutMs: TIMEOUT_MS,
  });
