import { isSoldAtOutlet } from '../catalog/offered.ts';
import type { Vertical } from '../outlet/vertical.ts';
import { type ClassedItem, lineClassOf } from '../service/lineClass.ts';

/** An item says for itself whether it can be booked; without a word, the items of service businesses can. */
export function serviceBookingBookable(flag: boolean | null | undefined, vertical: string): boolean {
  return flag ?? vertical === 'service';
}

interface Offered extends ClassedItem {
  archived_at?: string | null | undefined;
  is_sellable: boolean;
  bookable?: boolean | null | undefined;
  bundle_slots?: readonly unknown[] | undefined;
}

/** Work that is sold there by appointment. A set into which nobody has put anything can't be sold yet. */
export const isBookedAhead = (item: Offered, vertical: string): boolean =>
  !item.archived_at &&
  item.is_sellable &&
  lineClassOf(item) === 'service' &&
  (item.kind !== 'bundle' || !!item.bundle_slots?.length) &&
  serviceBookingBookable(item.bookable, vertical);

/** What the outlet itself takes appointments for: another one of the business may offer more. */
export const isBookableAt = (
  item: Offered & Parameters<typeof isSoldAtOutlet>[0],
  outlet: { id: string; vertical: Vertical },
): boolean => isBookedAhead(item, outlet.vertical) && isSoldAtOutlet(item, outlet);

/** The first duration that is one: what was typed, then the size's, then the item's. */
export function serviceBookingLineDuration(
  ...candidates: readonly (number | null | undefined)[]
): number | null {
  return candidates.find((minutes) => typeof minutes === 'number' && minutes > 0) ?? null;
}

interface TimedSlot {
  min_pick: number;
  options: readonly { item_id?: string | undefined; item_variant_id: string }[];
}

/**
 * How long a set takes as a whole: its services one after the other, of several to choose from the longest. Nobody's hour
 * is given away before they are done. Null where nobody has said how long any of them takes.
 */
export function bundleMinutes(
  slots: readonly TimedSlot[],
  minutesOf: (option: TimedSlot['options'][number]) => number | null,
): number | null {
  const sum = slots.reduce(
    (total, { min_pick, options }) =>
      total + min_pick * Math.max(0, ...options.map((option) => minutesOf(option) ?? 0)),
    0,
  );
  return sum > 0 ? sum : null;
}
