import { ensureCanPrint } from './printSupport';
import { receiptStillPrinting } from './queue';

/** How many flows are making each receipt: its jobs are queued only once it is laid out. */
const preparing = new Map<string, number>();

/** Answers the function that ends the preparation. */
export function beginReceiptPrep(key: string): () => void {
  preparing.set(key, (preparing.get(key) ?? 0) + 1);
  let isOver = false;
  return () => {
    if (isOver) return;
    isOver = true;
    const left = preparing.get(key)! - 1;
    if (left > 0) preparing.set(key, left);
    else preparing.delete(key);
  };
}

export const isReceiptBusy = (key: string): boolean => preparing.has(key) || receiptStillPrinting(key);

export type ReprintOutcome = 'queued' | 'still_printing' | 'unsupported';

/** Another copy, unless the last one is still on its way. The key is the jobs' `orderKey`. */
export async function guardedReprint(key: string, reprint: () => Promise<void>): Promise<ReprintOutcome> {
  if (!ensureCanPrint()) return 'unsupported';
  if (isReceiptBusy(key)) return 'still_printing';
  await reprint();
  return 'queued';
}
