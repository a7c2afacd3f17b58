import type { OutletRounding } from '../money/cashRounding.ts';
import { chargesForOrderType } from '../money/orderCharges.ts';
import type { Vertical } from '../outlet/vertical.ts';

/** What an outlet says about its taxes and charges: percents as decimal text. */
export interface ChargingOutlet {
  vertical?: Vertical;
  ppn_rate?: string;
  pb1_rate?: string;
  ppn_bm_rate?: string;
  default_service_charge_pct?: string;
  ppn_on_service_charge?: boolean;
  tax_stacking_mode?: 'stacked' | 'parallel';
  rounding_strategy?: OutletRounding;
  pb1_off_order_types?: string[];
  service_off_order_types?: string[];
  pb1_off_platforms?: string[];
  service_on_platforms?: string[];
}

/** What is missing, unreadable or below zero is no charge. */
export function percentOf(text: string | null | undefined): number {
  const percent = Number.parseFloat(text ?? '');
  return Number.isFinite(percent) && percent > 0 ? percent : 0;
}

export const percentBp = (text: string | null | undefined): number => Math.round(percentOf(text) * 100);

export const ppnOnServiceChargeFor = (outlet: ChargingOutlet | undefined): boolean =>
  outlet?.ppn_on_service_charge ?? outlet?.vertical === 'service';

/** How an order is served, as bills say it, and the delivery platform that it came from. */
export interface ServedOrder {
  fulfillment: string;
  platform?: string | null;
}

export const chargesAt = (outlet: ChargingOutlet, { fulfillment, platform }: ServedOrder) =>
  chargesForOrderType(
    {
      pb1OffOrderTypes: outlet.pb1_off_order_types,
      serviceOffOrderTypes: outlet.service_off_order_types,
      pb1OffPlatforms: outlet.pb1_off_platforms,
      serviceOnPlatforms: outlet.service_on_platforms,
    },
    fulfillment,
    platform,
  );

/** The outlet with the charges that such an order bears. */
export function outletForOrder<O extends ChargingOutlet>(
  outlet: O,
  order: ServedOrder,
  /** Entertainment tax takes the place of PB1, so its rate has to stay. */
  { pajakHiburan = false } = {},
): O {
  const { pb1, service } = chargesAt(outlet, order);
  const keepsPb1 = pb1 || pajakHiburan;
  const isRounded = !order.platform || !outlet.rounding_strategy;
  if (keepsPb1 && service && isRounded) return outlet;
  return {
    ...outlet,
    // The platform pays to the rupiah.
    ...(!isRounded && { rounding_strategy: 'none' }),
    ...(!keepsPb1 && { pb1_rate: '0' }),
    ...(!service && { default_service_charge_pct: '0' }),
  };
}
