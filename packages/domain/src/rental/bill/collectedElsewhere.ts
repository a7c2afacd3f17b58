/** A session as the board lists it, as far as its bill goes. */
export interface RentalBilledSession {
  id: string;
  status: string;
  unbilled?: boolean;
  order_id?: string | null;
  table_id: string;
  /** The table the bill belongs to. */
  order_table_id?: string | null;
}

/**
 * The stopped sessions whose bill another unit asks for, so that a guest who moved or joined tables isn't
 * asked twice.
 */
export function rentalBillsCollectedElsewhere(sessions: readonly RentalBilledSession[]): Set<string> {
  const byBill = new Map<string, RentalBilledSession[]>();
  for (const session of sessions) {
    if (session.order_id) byBill.set(session.order_id, [...(byBill.get(session.order_id) ?? []), session]);
  }
  const collected = sessions.filter((session) => {
    const { id, order_id, order_table_id, table_id } = session;
    if (!isStoppedAndBilled(session) || !order_id || !order_table_id || order_table_id === table_id)
      return false;
    return byBill
      .get(order_id)
      ?.some(
        (other) =>
          other.id !== id &&
          (LIVE.has(other.status) || (isStoppedAndBilled(other) && other.table_id === order_table_id)),
      );
  });
  return new Set(collected.map(({ id }) => id));
}

const LIVE = new Set(['running', 'paused', 'conflicted']);

function isStoppedAndBilled({ status, unbilled }: RentalBilledSession): boolean {
  return status === 'stopped' && !unbilled;
}
