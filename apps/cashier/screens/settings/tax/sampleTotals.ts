import { type CartTotals, computeCartTotals } from '@meradin/domain/bill/cartTotals';
import { makeTaxContext } from '@meradin/domain/bill/taxContext';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { getPairing } from '../../../api/device/pairing';
import { getCachedMeAccess, pairedTenantOf } from '../../../api/session/me';
import { taxInclusiveDefault } from '../../../api/session/taxInclusiveDefault';

export const SAMPLE_PRICE = 100_000;

/** What a guest pays for one item of 100.000 at this outlet. */
export function sampleTotals(outlet: Outlet): CartTotals {
  const tenant = pairedTenantOf(getCachedMeAccess(), getPairing()?.tenantId);
  const line = { id: 'sample', itemId: 'sample', name: '', qty: 1, price: SAMPLE_PRICE };
  const items = new Map([['sample', { id: 'sample', tax_inclusive: taxInclusiveDefault() }]]);
  return computeCartTotals([line], makeTaxContext(items, outlet, tenant));
}
