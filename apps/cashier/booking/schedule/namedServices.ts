import { pickLocalized, pickName } from '@meradin/domain/catalog/localizedName';
import type { ShownBooking } from '../../api/booking/bookingOverlay';
import { getCatalog } from '../../catalog/useCatalog';

/** The one that bookings are kept in. */
const KEPT_IN = 'id-ID';

/** A booking whose services are called as everywhere else on the screen. */
export function namedServices(booking: ShownBooking, locale: string): ShownBooking {
  if (locale === KEPT_IN) return booking;
  const items = getCatalog().knownItemsById;
  const lines = booking.lines.map((line) => {
    const item = items.get(line.item_id);
    const sizes = item?.variants ?? [];
    const size = sizes.length > 1 ? sizes.find(({ id }) => id === line.item_variant_id) : undefined;
    const names = item ? [pickName(item, locale), pickLocalized(size?.name_localized, locale, '')] : [];
    return { ...line, name: names.filter(Boolean).join(' · ') || line.name };
  });
  return { ...booking, lines };
}
