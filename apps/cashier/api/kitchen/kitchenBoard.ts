import type { KitchenState } from '@meradin/wire/bills/bills';
import type { KitchenTicketList, KitchenTicketRow } from '@meradin/wire/kitchen/kitchenTickets';
import { apiFetch, apiSend } from '../http/client';

/** For a paired kitchen display, which asks again and again: by that it learns that the connection is back. */
const asDisplay = { kitchenScoped: true, sendWhileOffline: true } as const;

export async function fetchKitchenBoard(outletId: string, signal?: AbortSignal): Promise<KitchenTicketRow[]> {
  const query = new URLSearchParams({ outlet_id: outletId, states: 'pending,preparing,ready' });
  const answer = await apiFetch<KitchenTicketList>(`/v1/kitchen/tickets?${query}`, { ...asDisplay, signal });
  return answer.tickets;
}

export async function advanceKitchenState(itemId: string, state: KitchenState): Promise<void> {
  await apiSend('PATCH', `/v1/order-items/${encodeURIComponent(itemId)}/kitchen-state`, { state }, asDisplay);
}
