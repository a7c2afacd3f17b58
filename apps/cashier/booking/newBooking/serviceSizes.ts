import { bundleMinutes, serviceBookingLineDuration } from '@meradin/domain/booking/bookable';
import type { CatalogItem, ItemVariant } from '@meradin/wire/catalog/items';
import { getCatalog } from '../../catalog/useCatalog';
import { selectableVariants, variantLabel } from '../../catalog/variantLabel';

/** Of services that don't say how long they take. */
export const BOOKING_DEFAULT_MINUTES = 30;

type Timed = Pick<CatalogItem, 'variants' | 'duration_minutes' | 'unit_price_minor' | 'bundle_slots'>;

/** The sizes among which a customer has to choose; a service with a single one is booked as a whole. */
export function bookingSizes(item: Pick<CatalogItem, 'variants'>): ItemVariant[] {
  const sizes = selectableVariants(item.variants ?? []);
  return sizes.length > 1 ? sizes : [];
}

/** Null for a set of which nobody has said how long it takes. */
export function knownMinutes(item: Timed, size?: Pick<ItemVariant, 'duration_minutes'>): number | null {
  const own = serviceBookingLineDuration(size?.duration_minutes, item.duration_minutes);
  if (own !== null || !item.bundle_slots?.length) return own ?? BOOKING_DEFAULT_MINUTES;
  const items = getCatalog().knownItemsById;
  return bundleMinutes(item.bundle_slots, ({ item_id = '', item_variant_id }) => {
    const part = items.get(item_id);
    const chosen = part?.variants?.find(({ id }) => id === item_variant_id);
    return serviceBookingLineDuration(chosen?.duration_minutes, part?.duration_minutes);
  });
}

export const sizeMinutes = (item: Timed, size?: Pick<ItemVariant, 'duration_minutes'>): number =>
  knownMinutes(item, size) ?? BOOKING_DEFAULT_MINUTES;

export interface ServiceRange {
  count: number;
  minLo: number;
  minHi: number;
  priceLo: number;
  priceHi: number;
}

/** How long a service takes and what it costs, from its smallest size to its largest; null without sizes. */
export function serviceRange(item: Timed): ServiceRange | null {
  const sizes = bookingSizes(item);
  if (sizes.length === 0) return null;
  const minutes = sizes.map((size) => sizeMinutes(item, size));
  const prices = sizes.map(({ unit_price_minor }) => unit_price_minor);
  return {
    count: sizes.length,
    minLo: Math.min(...minutes),
    minHi: Math.max(...minutes),
    priceLo: Math.min(...prices),
    priceHi: Math.max(...prices),
  };
}

/** For lists of sizes with how long each takes. */
export const sizeDurationRows = (
  item: Pick<CatalogItem, 'variants'> | null | undefined,
  firstLabel: string,
) =>
  (item ? bookingSizes(item) : []).map((size, at) => ({
    id: size.id,
    label: variantLabel(size, at, { fallback: firstLabel }),
    priceMinor: size.unit_price_minor,
    minutes: size.duration_minutes ?? null,
  }));
