/** Hours that a member has bought, as far as a start asks about them. */
export interface PrepaidLot {
  lot_id: string;
  kelas_id: string;
  minutes_left: number;
  reversed: boolean;
  /** Null: they don't expire. */
  expires_at: number | null;
  created_at: number;
}

/** What can pay for play on a unit, in the order in which it is used up: what expires first goes first. */
export function lotsOfStart<Lot extends PrepaidLot>(
  lots: readonly Lot[],
  kelasId: string | undefined,
  now: number,
): Lot[] {
  const until = ({ expires_at }: Lot) => expires_at ?? Number.POSITIVE_INFINITY;
  return lots
    .filter((lot) => lot.kelas_id === kelasId && lot.minutes_left > 0 && !lot.reversed && until(lot) > now)
    .sort((a, b) => (until(a) === until(b) ? a.created_at - b.created_at : until(a) - until(b)));
}
