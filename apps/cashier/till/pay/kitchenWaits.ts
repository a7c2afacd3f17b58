import { isNotMade } from '@meradin/domain/kitchen/station';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { Cart } from '../../cart/cart';
import { outletPayMode } from '../../cart/payMode';
import { kitchenCatalog } from '../../kitchen/kitchenCatalog';
import { lineStationResolver } from '../../kitchen/lineStationResolver';
import type { PaidResult } from '../../payment/paidSale';
import { canPrintKitchenTickets, isKitchenConnected } from '../../printer/kitchenConnected';

/**
 * Somebody has to tell the cooks of what was paid: it waits for the server, which would bring it to their display or to
 * another till’s paper.
 */
export function kitchenWaits(
  { order, baseline }: Pick<Cart, 'order' | 'baseline'>,
  outlet: Outlet,
  { kind }: Pick<PaidResult, 'kind'>,
): boolean {
  if (kind !== 'queued' || outlet.vertical !== 'fnb' || !isKitchenConnected(outlet)) return false;
  const stationOf = lineStationResolver(kitchenCatalog());
  const isPaidFirst = outletPayMode(outlet) === 'pay_first';
  const begun = order.filter(
    ({ kitchenState, itemId, itemVariantId }, at) =>
      (at >= baseline || (isPaidFirst && kitchenState === 'held')) &&
      !isNotMade(stationOf(itemId, itemVariantId)),
  );
  // Of a dish that guests share, only the server knows whose payment has brought it.
  const isShared = begun.some(({ kitchenState, cutParts }) => kitchenState === 'held' && cutParts);
  return begun.length > 0 && (isShared || !canPrintKitchenTickets());
}
