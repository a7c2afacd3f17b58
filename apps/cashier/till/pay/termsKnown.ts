import type { BillTerms } from '@meradin/wire/bills/bills';
import type { Cart } from '../../cart/cart';
import { getCatalog } from '../../catalog/useCatalog';

/** The server gives what the receipt says, also if the owner has changed a package or membership meanwhile. */
export function termsKnown({ order }: Cart): Pick<BillTerms, 'terms_known_at'> {
  const { knownItemsById } = getCatalog();
  const known = order.flatMap(({ itemId = '' }) => {
    const item = knownItemsById.get(itemId);
    return item?.paket || item?.member ? item.updated_at : [];
  });
  const terms_known_at = known.sort().at(-1);
  return terms_known_at ? { terms_known_at } : {};
}
