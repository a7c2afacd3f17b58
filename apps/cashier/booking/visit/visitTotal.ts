import { computeCartTotals } from '@meradin/domain/bill/cartTotals';
import type { TaxedLine } from '@meradin/domain/bill/taxContext';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { ShownBooking } from '../../api/booking/bookingOverlay';
import { getTillTenant } from '../../api/outlet/useTillTenant';
import { emptyCart } from '../../cart/cart';
import { getCatalog } from '../../catalog/useCatalog';
import { taxContextForCart } from '../../order/taxContext';

/** What they can pay ahead, as the server has it. */
export const promisedTotal = (
  lines: readonly Pick<ShownBooking['lines'][number], 'id' | 'item_id' | 'price_snapshot_minor'>[],
  outlet: Outlet | undefined,
): number =>
  visitTotal(
    lines.map(({ id, item_id: itemId, price_snapshot_minor: price }) => ({ id, itemId, price, qty: 1 })),
    outlet,
  );

/** What booked services come to with an outlet's taxes and service charge: customers hear what their bill will say. */
export function visitTotal(lines: readonly TaxedLine[], outlet: Outlet | undefined): number {
  const { knownItemsById, categoriesById } = getCatalog();
  const tenant = getTillTenant();
  return computeCartTotals(
    lines,
    taxContextForCart(emptyCart, outlet, knownItemsById, tenant, categoriesById),
  ).totalRounded;
}
