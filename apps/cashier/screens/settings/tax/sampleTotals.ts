import { type CartTotals, computeCartTotals } from '@meradin/domain/bill/cartTotals';
import { makeTaxContext, type TaxedItems, type TaxedLine } from '@meradin/domain/bill/taxContext';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { getTillTenant } from '../../../api/outlet/useTillTenant';
import { taxInclusiveDefault } from '../../../api/session/taxInclusiveDefault';

export const SAMPLE_PRICE = 100_000;

const ONE_ITEM = [{ id: 'sample', itemId: 'sample', name: '', qty: 1, price: SAMPLE_PRICE }];

/** What a guest pays at this outlet: for one item of 100.000, or for these lines. */
export function sampleTotals(
  outlet: Outlet,
  lines: readonly TaxedLine[] = ONE_ITEM,
  known?: TaxedItems,
): CartTotals {
  const tenant = getTillTenant();
  // What no catalog has is priced like whatever is new on this menu.
  const items = new Map(
    lines.map(({ itemId: id = '' }) => [id, known?.get(id) ?? { id, tax_inclusive: taxInclusiveDefault() }]),
  );
  return computeCartTotals(lines, makeTaxContext(items, outlet, tenant));
}
