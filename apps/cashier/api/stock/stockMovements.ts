import type {
  CountAnswer,
  GoodsReceipt,
  InventoryMovement,
  StockTransfer,
} from '@meradin/wire/stock/inventory';
import { apiSend } from '../http/client';
import { refreshInventoryLevelsCache } from './inventoryLevels';
import { refreshStockBatchesCache } from './stockBatches';

/** `approval` is the token of a manager's PIN; it does for everything that is entered together. */
async function write<Answer>(path: string, body: { outlet_id: string }, approval?: string): Promise<Answer> {
  const answer = await apiSend<Answer>('POST', path, body, { approval });
  void refreshInventoryLevelsCache(body.outlet_id);
  return answer;
}

/** Rejects when the server refuses. A repeated try with the same event id books it once. */
export const adjustInventory = (movement: InventoryMovement, approval?: string) =>
  write<CountAnswer>('/v1/inventory/movements', movement, approval);

/** What was thrown away by a slip is there again. Sent twice, it is still the same. */
export const undoWaste = (outlet_id: string, wasteId: string, approval?: string) =>
  apiSend<void>(
    'POST',
    `/v1/inventory/waste/${wasteId}/undo`,
    { client_event_id: wasteId },
    { approval },
  ).then(() => {
    void refreshInventoryLevelsCache(outlet_id);
    // Its batch is back as well.
    void refreshStockBatchesCache(outlet_id);
  });

/** The same for goods that come without an order. */
export const receiveInventory = (receipt: GoodsReceipt, approval?: string) =>
  write<void>('/v1/inventory/receive', receipt, approval);

/** Takes goods from this outlet to another one. */
export async function transferStock(transfer: StockTransfer, approval?: string): Promise<void> {
  try {
    await apiSend('POST', '/v1/stock-transfers', transfer, { approval });
  } finally {
    // Also when it is refused: somebody has sold of them meanwhile.
    void refreshInventoryLevelsCache(transfer.source_outlet_id);
  }
}
