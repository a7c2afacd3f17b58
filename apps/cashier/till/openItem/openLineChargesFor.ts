import { isSparedPpn, percentOf } from '@meradin/domain/bill/outletCharges';
import { isShopVertical } from '@meradin/domain/outlet/vertical';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { OpenItem } from '../../order/openItem';
import { pb1ChargedFor } from '../../order/outletCharges';

export interface OpenCharge {
  code: 'PPN' | 'PB1';
  flag: 'applyPpn' | 'applyPb1';
  ratePct: number;
  /** Orders of this type don't bear it. */
  isOffForType: boolean;
}

/** The taxes that something without a catalog item may bear here. PB1 is a tax on meals. */
export function openLineChargesFor(outlet: Outlet | undefined, orderType: string): OpenCharge[] {
  const ppn = percentOf(outlet?.ppn_rate);
  const pb1 = isShopVertical(outlet?.vertical) ? 0 : percentOf(outlet?.pb1_rate);
  const isPb1Off = pb1ChargedFor(outlet, orderType) === false;
  const charges: OpenCharge[] = [
    { code: 'PPN', flag: 'applyPpn', ratePct: ppn, isOffForType: false },
    { code: 'PB1', flag: 'applyPb1', ratePct: pb1, isOffForType: isPb1Off },
  ];
  return charges.filter(({ ratePct }) => ratePct > 0);
}

/** Where a meal bears PB1 or PPN, not both. */
export const bearsCharge = (
  { flag }: Pick<OpenCharge, 'flag'>,
  item: Pick<OpenItem, OpenCharge['flag']>,
  outlet: Outlet | undefined,
): boolean => item[flag] && !(flag === 'applyPpn' && isSparedPpn(outlet, item.applyPb1));
