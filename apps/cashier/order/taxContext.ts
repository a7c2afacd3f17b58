import type { TaxContext } from '@meradin/domain/bill/cartTotals';
import {
  makeTaxContext,
  type RoundingTenant,
  type TaxedItems,
  type TaxedLine,
} from '@meradin/domain/bill/taxContext';
import { ticketHiburan } from '@meradin/domain/bill/ticketHiburan';
import type { SalesPlatform } from '@meradin/domain/outlet/salesPlatforms';
import type { CatalogCategory } from '@meradin/wire/catalog/categories';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { type OrderType, pricingOrderType } from './orderType';
import { outletForOrderType } from './outletCharges';

/** By what rules this cart is taxed and rounded. Nobody hands over coins for an order of a platform. */
export const taxContextForCart = (
  cart: { orderType: OrderType; platform: SalesPlatform | null },
  outlet: Outlet | undefined,
  itemsById: TaxedItems | null,
  tenant: RoundingTenant | undefined,
  /** What the entertainment tax of an outlet hangs on. */
  categoriesById?: ReadonlyMap<string, CatalogCategory>,
): TaxContext<TaxedLine> =>
  makeTaxContext(
    itemsById,
    outletForOrderType(outlet, pricingOrderType(cart.orderType, cart.platform)),
    cart.platform ? undefined : tenant,
    ticketHiburan(outlet, () => categoriesById?.values() ?? []),
  );
