import type { KitchenState } from '@meradin/wire/bills/bills';
import type { CartLine } from '../order/cartLine';

/** Lines that went to the kitchen together. */
export interface SentBatch {
  /** Empty for lines of which nobody knows the round. */
  batchId: string;
  batchSentAt: string;
  lines: readonly CartLine[];
  /** How far the slowest of them is. */
  collectiveState: KitchenState | null;
}

/** The least advanced first. */
const BY_PROGRESS: readonly KitchenState[] = ['held', 'pending', 'preparing', 'ready', 'served', 'cancelled'];

/** The latest round first. */
export function groupSentLinesByBatch(lines: readonly CartLine[]): SentBatch[] {
  const batches = new Map<string, CartLine[]>();
  for (const line of lines) {
    const id = line.batchId ?? '';
    const batch = batches.get(id);
    if (batch) batch.push(line);
    else batches.set(id, [line]);
  }
  return [...batches]
    .map(([batchId, batch]) => ({
      batchId,
      batchSentAt: batch.find(({ batchSentAt }) => batchSentAt)?.batchSentAt ?? '',
      lines: batch,
      collectiveState:
        BY_PROGRESS.find((state) => batch.some(({ kitchenState }) => kitchenState === state)) ?? null,
    }))
    .sort((a, b) => (a.batchSentAt < b.batchSentAt ? 1 : a.batchSentAt > b.batchSentAt ? -1 : 0));
}
