import type { CountAnswer, InventoryMovement } from '@meradin/wire/stock/inventory';
import { apiFetch } from '../http/client';
import { JSON_HEADERS } from '../http/request';
import { refreshInventoryLevelsCache } from './inventoryLevels';

/** Rejects when the server refuses. A repeated try with the same event id books it once. */
export async function adjustInventory(movement: InventoryMovement): Promise<CountAnswer> {
  const answer = await apiFetch<CountAnswer>('/v1/inventory/movements', {
    method: 'POST',
    headers: JSON_HEADERS,
    body: JSON.stringify(movement),
  });
  void refreshInventoryLevelsCache(movement.outlet_id);
  return answer;
}
