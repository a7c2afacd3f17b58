import type { NewOutboxEntry } from './queue/entry';
import { slots } from './slots';

/**
 * Tells the kitchen of a cancelled line as soon as it is queued, whether the server can be asked or not. The entry
 * goes on without the slip, so that it is printed once.
 */
export function printOwedCancelSlip<E extends NewOutboxEntry>(entry: E): E {
  if (!('kitchenCancelPrint' in entry)) return entry;
  const { kitchenCancelPrint: slip, ...others } = entry;
  if (slip) slots.printKitchenCancel(slip);
  return others as unknown as E;
}
