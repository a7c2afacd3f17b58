/*
 * Prints the slips by which the kitchen learns of the dishes in a package, one when they are
 * ordered and one when they are cancelled. Both take their lines from the same terms through one
 * helper, so a cancellation given the same terms names the same dishes and quantities. Neither
 * waits for the printer.
 */
import type { RentalTerms } from '@meradin/domain/rental/types';
import { dateNow } from '../../api/http/serverClock';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { printKitchenCancel } from '../../kitchen/cancelSlip';
import { printKitchenRound } from '../../kitchen/printKitchenRound';

interface Dishes {
  terms: Pick<RentalTerms, 'packageItems' | 'packageName'>;
  orderId: string;
  orderNumber: string;
  code: string;
  guestName: string | null;
}

/**
 * Adds up equal variants: items A, B, A become A with quantity 2 and B with 1, in the order they
 * first appear. A package without items gives no lines, and then neither slip is printed.
 */
const linesOf = ({ terms: { packageItems, packageName } }: Dishes) => {
  const counts = new Map<string, number>();
  for (const { itemVariantId } of packageItems)
    counts.set(itemVariantId, (counts.get(itemVariantId) ?? 0) + 1);
  return [...counts].map(([item_variant_id, quantity]) => ({
    item_id: packageItems.find(({ itemVariantId }) => itemVariantId === item_variant_id)!.itemId,
    item_variant_id,
    quantity,
    note: packageName,
  }));
};

/** The server puts the food of a package on the bill; the till that starts it tells the kitchen. */
export function printDishes(dishes: Dishes): void {
  const lines = linesOf(dishes);
  if (lines.length === 0 || getTillOutlet()?.kitchen_print_mode === 'kitchen_device') return;
  void printKitchenRound({
    localOrderId: dishes.orderId,
    localOrderNumber: dishes.orderNumber,
    tableLabel: dishes.code,
    lines,
    clientCreatedAt: dateNow().toISOString(),
    customerName: dishes.guestName ?? undefined,
    fulfillmentType: 'dine_in',
  });
}

/** The start was a mistake, and nobody will eat them. */
export function cancelDishes(dishes: Dishes): void {
  const { orderId, orderNumber, code } = dishes;
  const lines = linesOf(dishes).map((line) => ({ ...line, kitchenState: 'sent' }));
  if (lines.length === 0) return;
  // The key is built from the order alone, so cancelling the same start again yields the same key.
  void printKitchenCancel({ key: `start|${orderId}`, orderId, orderNumber, tableLabel: code, lines });
}
