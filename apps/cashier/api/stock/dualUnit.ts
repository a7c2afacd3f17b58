import type { DualUnitStart } from '@meradin/wire/catalog/dualUnit';
import { apiSend } from '../http/client';
import { refreshInventoryLevelsCache } from './inventoryLevels';

/** Counts the pieces of what is sold by weight from now on. Call `itemWritten` of the catalog afterwards. */
export async function startDualUnit(itemId: string, start: DualUnitStart, approval?: string): Promise<void> {
  await apiSend('POST', `/v1/items/${encodeURIComponent(itemId)}/dual-unit`, start, { approval });
  for (const { outlet_id } of start.outlets) void refreshInventoryLevelsCache(outlet_id);
}
