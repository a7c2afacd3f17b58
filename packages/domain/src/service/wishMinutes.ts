import { bundleMinutes, serviceBookingLineDuration } from '../booking/bookable.ts';

interface Size {
  id: string;
  duration_minutes?: number | null | undefined;
  archived_at?: string | null | undefined;
}

interface Wish {
  duration_minutes?: number | null | undefined;
  variants?: readonly Size[] | undefined;
  bundle_slots?: Parameters<typeof bundleMinutes>[0] | undefined;
}

/**
 * How long somebody is busy who does what a customer waits for. Nobody has said yet which size it is, so it may be the
 * longest; a set takes as long as all that is in it. Null where nobody has said how long any of it takes.
 */
export function wishMinutes(
  { duration_minutes: own, variants = [], bundle_slots: slots = [] }: Wish,
  itemOf: (id: string) => Wish | undefined,
): number | null {
  const sizes = variants
    .filter(({ archived_at }) => !archived_at)
    .map((size) => serviceBookingLineDuration(size.duration_minutes, own) ?? 0);
  const longest = Math.max(0, ...sizes) || serviceBookingLineDuration(own);
  if (longest) return longest;
  return bundleMinutes(slots, ({ item_id = '', item_variant_id }) => {
    const part = itemOf(item_id);
    const size = part?.variants?.find(({ id }) => id === item_variant_id);
    return serviceBookingLineDuration(size?.duration_minutes, part?.duration_minutes);
  });
}
