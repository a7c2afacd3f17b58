import { chargesForOrderType } from '@meradin/domain/money/orderCharges';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { fulfillmentForOrderType, isSalesPlatform } from './orderType';

/** Percent as decimal text. What is missing, unreadable or below zero is no charge. */
export function percentOf(text: string | null | undefined): number {
  const percent = Number.parseFloat(text ?? '');
  return Number.isFinite(percent) && percent > 0 ? percent : 0;
}

export const percentBp = (text: string | null | undefined): number => Math.round(percentOf(text) * 100);

/** Takes a type as the till or as the server calls it: outlets list the server's. */
function chargesFor(outlet: Outlet, type: string) {
  return chargesForOrderType(
    {
      pb1OffOrderTypes: outlet.pb1_off_order_types,
      serviceOffOrderTypes: outlet.service_off_order_types,
      pb1OffPlatforms: outlet.pb1_off_platforms,
      serviceOnPlatforms: outlet.service_on_platforms,
    },
    fulfillmentForOrderType(type) ?? type,
    isSalesPlatform(type) ? type : null,
  );
}

/** The outlet with the charges that an order of this type bears. */
export function outletForOrderType<O extends Outlet | undefined>(
  outlet: O,
  type: string,
  /** Entertainment tax takes the place of PB1, so its rate has to stay. */
  { pajakHiburan = false } = {},
): O {
  if (!outlet) return outlet;
  const { pb1, service } = chargesFor(outlet, type);
  const keepsPb1 = pb1 || pajakHiburan;
  if (keepsPb1 && service) return outlet;
  return {
    ...outlet,
    ...(!keepsPb1 && { pb1_rate: '0' }),
    ...(!service && { default_service_charge_pct: '0' }),
  };
}

/** Undefined where the outlet has no such list: the server then goes by its own. */
export const pb1ChargedFor = (outlet: Outlet | undefined, type: string): boolean | undefined =>
  outlet?.pb1_off_order_types ? chargesFor(outlet, type).pb1 : undefined;

/** As the outlet has them, whatever the order's type leaves out. */
export const taxRatesChargedFor = (outlet: Outlet | undefined) =>
  outlet && {
    ppn_bp: percentBp(outlet.ppn_rate),
    pb1_bp: percentBp(outlet.pb1_rate),
    ppn_bm_bp: percentBp(outlet.ppn_bm_rate),
  };

export const ppnOnServiceChargeFor = (outlet: Outlet | undefined): boolean =>
  outlet?.ppn_on_service_charge ?? outlet?.vertical === 'service';
