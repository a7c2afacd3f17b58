import type { CountAnswer, InventoryMovement } from '@meradin/wire/stock/inventory';
import { apiSend } from '../http/client';
import { refreshInventoryLevelsCache } from './inventoryLevels';

/** Rejects when the server refuses. A repeated try with the same event id books it once. */
export async function adjustInventory(movement: InventoryMovement): Promise<CountAnswer> {
  const answer = await apiSend<CountAnswer>('POST', '/v1/inventory/movements', movement);
  void refreshInventoryLevelsCache(movement.outlet_id);
  return answer;
}
