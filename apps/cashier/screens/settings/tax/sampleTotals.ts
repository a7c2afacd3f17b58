import { type CartTotals, computeCartTotals } from '@meradin/domain/bill/cartTotals';
import { makeTaxContext } from '@meradin/domain/bill/taxContext';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { getPairing } from '../../../api/device/pairing';
import { getCachedMeAccess, pairedTenantOf } from '../../../api/session/me';

export const SAMPLE_PRICE = 100_000;

/** What a guest pays for one item of 100.000 at this outlet. */
export function sampleTotals(outlet: Outlet): CartTotals {
  const tenant = pairedTenantOf(getCachedMeAccess(), getPairing()?.tenantId);
  const line = { id: 'sample', name: '', qty: 1, price: SAMPLE_PRICE };
  return computeCartTotals([line], makeTaxContext(null, outlet, tenant));
}
