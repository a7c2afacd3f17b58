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
  pb1_spares_ppn?: boolean;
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

/** A meal bears PB1 or PPN, not both; also where PB1 isn't charged on this type of order. */
export const isSparedPpn = (
  outlet: Pick<ChargingOutlet, 'pb1_spares_ppn'> | undefined,
  bearsPb1: boolean,
): boolean => bearsPb1 && outlet?.pb1_spares_ppn === true;

/** What a change of the rates means for that. Whoever charged both before goes on as they did. */
export function sparingPpn(
  before: ChargingOutlet,
  after: ChargingOutlet,
): Pick<ChargingOutlet, 'pb1_spares_ppn'> {
  const chargesBoth = ({ vertical, ppn_rate, pb1_rate }: ChargingOutlet) =>
    vertical === 'fnb' && percentOf(ppn_rate) > 0 && percentOf(pb1_rate) > 0;
  return chargesBoth(before) === chargesBoth(after) ? {} : { pb1_spares_ppn: chargesBoth(after) };
}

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
