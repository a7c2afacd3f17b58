import type { ServiceFacts } from '../api/booking/bookingOverlay';
import { getCatalog } from './useCatalog';

/** What the days of appointments have to know of a service or of goods, until the server has them. */
export const serviceFacts: ServiceFacts = (itemId, variantId) => {
  const item = getCatalog().knownItemsById.get(itemId);
  if (!item) return undefined;
  const size = item.variants?.find(({ id }) => id === variantId);
  return {
    name: item.name_localized['id-ID'] ?? '',
    price: size?.unit_price_minor ?? item.unit_price_minor,
    buffer: item.buffer_minutes ?? 0,
    kind: item.kind,
    revenue_class: item.revenue_class,
  };
};
