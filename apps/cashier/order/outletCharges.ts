import { chargesAt, outletForOrder, percentBp, type ServedOrder } from '@meradin/domain/bill/outletCharges';
import { isSalesPlatform } from '@meradin/domain/outlet/salesPlatforms';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { fulfillmentForOrderType } from './orderType';

/** Takes a type as the till or as the server calls it: outlets list the server's. */
const servedAs = (type: string): ServedOrder => ({
  fulfillment: fulfillmentForOrderType(type) ?? type,
  platform: isSalesPlatform(type) ? type : null,
});

/** The outlet with the charges that an order of this type bears. */
export const outletForOrderType = <O extends Outlet | undefined>(
  outlet: O,
  type: string,
  options?: { pajakHiburan?: boolean },
): O => outlet && outletForOrder(outlet, servedAs(type), options);

/** Undefined where the outlet has no such list: the server then goes by its own. */
export const pb1ChargedFor = (outlet: Outlet | undefined, type: string): boolean | undefined =>
  outlet?.pb1_off_order_types ? chargesAt(outlet, servedAs(type)).pb1 : undefined;

/** As the outlet has them, whatever the order's type leaves out. */
export const taxRatesChargedFor = (outlet: Outlet | undefined) =>
  outlet && {
    ppn_bp: percentBp(outlet.ppn_rate),
    pb1_bp: percentBp(outlet.pb1_rate),
    ppn_bm_bp: percentBp(outlet.ppn_bm_rate),
  };
