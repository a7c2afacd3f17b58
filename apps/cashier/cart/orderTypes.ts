import type { Outlet } from '@meradin/wire/outlet/outlets';
import { peekBoolPref, useBoolPref } from '../api/outlet/settingsPrefs';
import { getTillOutlet, useTillOutlet } from '../api/outlet/useTillOutlet';
import { peekCachedTables } from '../api/tables/tables';
import type { OrderType } from '../order/orderType';
import { useTillKind } from '../order/tillKind';
import type { Cart } from './cart';

const CAFE_TYPES = ['dinein', 'takeaway', 'delivery'] as const satisfies readonly OrderType[];

export const offeredOrderTypes = (
  isOffered: Record<(typeof CAFE_TYPES)[number], boolean>,
): readonly OrderType[] => CAFE_TYPES.filter((type) => isOffered[type]);

/** By the settings of this till, which only cafés have; it begins with what was said of the outlet. */
export function useOfferedOrderTypes(): readonly OrderType[] {
  const { first_order_types: first = CAFE_TYPES } = useTillOutlet() ?? {};
  const offered = offeredOrderTypes({
    dinein: useBoolPref('orderType.dinein', first.includes('dinein'))[0],
    takeaway: useBoolPref('orderType.takeaway', first.includes('takeaway'))[0],
    delivery: useBoolPref('orderType.delivery', first.includes('delivery'))[0],
  });
  const { hasRounds, orderTypes } = useTillKind();
  return hasRounds ? offered : orderTypes;
}

/** Whether guests sit at tables here, and this till serves them there. */
export function servesTables(): boolean {
  const { id = '', first_order_types: first = CAFE_TYPES } = getTillOutlet() ?? {};
  const hasTables = (peekCachedTables(id)?.length ?? 0) > 0;
  return hasTables && peekBoolPref('orderType.dinein', first.includes('dinein'));
}

const IN_ORDER: readonly OrderType[] = ['retail', 'wholesale', ...CAFE_TYPES];

/** The cart's own type stays, even after it was switched off. */
export const shownOrderTypes = (offered: readonly OrderType[], current: OrderType): readonly OrderType[] =>
  IN_ORDER.filter((type) => type === current || offered.includes(type));

type TableRule = (Pick<Outlet, 'vertical' | 'table_first'> & Partial<Pick<Outlet, 'id'>>) | undefined;

export const tableFirstActive = (outlet: TableRule): boolean =>
  outlet?.vertical === 'fnb' && outlet.table_first === true;

/** Where the outlet wants to know the table first, nothing is sold to a guest who sits nowhere; unless it has no tables. */
export const needsTablePick = (
  outlet: TableRule,
  cart: Pick<Cart, 'orderType' | 'table' | 'orderId'>,
): boolean =>
  tableFirstActive(outlet) &&
  cart.orderType === 'dinein' &&
  !cart.table &&
  !cart.orderId &&
  peekCachedTables(outlet?.id ?? '')?.length !== 0;

export type OrderTypeSwitchStep = 'none' | 'releaseTab' | 'askDropTable' | 'switch';

export function orderTypeSwitchStep(
  cart: Pick<Cart, 'orderType' | 'orderId' | 'table' | 'order'>,
  to: OrderType,
): OrderTypeSwitchStep {
  if (cart.orderType === to) return 'none';
  if (cart.orderId) return 'releaseTab';
  const losesTable = cart.orderType === 'dinein' && cart.table !== null;
  return losesTable && cart.order.length > 0 ? 'askDropTable' : 'switch';
}
