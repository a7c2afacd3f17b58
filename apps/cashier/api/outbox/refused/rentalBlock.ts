import type { OutboxEntry } from '../queue/entry';

/** Why a bill can't be paid yet: rental time on it that the server refused would be missing from its total. */
export function rentalBlockForBill(orderId: string, refused: readonly OutboxEntry[]): string | null {
  const rental = refused.find(
    (entry) =>
      (entry.kind === 'rentalStart' || entry.kind === 'rentalEvent' || entry.kind === 'rentalStop') &&
      entry.localOrderId === orderId,
  );
  return rental ? `rental ${rental.clientEventId} not yet synced` : null;
}
