import { type CartTotals, computeCartTotals } from '@meradin/domain/bill/cartTotals';
import { makeTaxContext } from '@meradin/domain/bill/taxContext';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { TaxSettings } from './taxBasis';

/** One of an item on a bill of its own, as the till will charge it. */
export function priceBreakdown(
  price: number,
  taxes: Omit<TaxSettings, 'taxInclusiveMode'>,
  isInclusive: boolean,
  outlet: Outlet | undefined,
): CartTotals {
  const item = {
    id: 'one',
    tax_inclusive: isInclusive,
    apply_service_charge: taxes.applyServiceCharge,
    apply_ppn: taxes.applyPpn,
    apply_pb1: taxes.applyPb1,
    apply_ppn_bm: taxes.applyPpnBm,
  };
  const line = { id: item.id, itemId: item.id, qty: 1, price };
  return computeCartTotals([line], makeTaxContext(new Map([[item.id, item]]), outlet));
}
