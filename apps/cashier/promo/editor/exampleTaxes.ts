import { computeCartTotals } from '@meradin/domain/bill/cartTotals';
import type { ChargingOutlet } from '@meradin/domain/bill/outletCharges';
import { makeTaxContext, type TaxedItems } from '@meradin/domain/bill/taxContext';
import type { PromoPreview } from '@meradin/domain/promo/draft/previewFor';

/** The taxes that guests pay on top of an example bill, where prices are without them. */
export function exampleTaxes(
  { rows, off }: PromoPreview,
  menu: TaxedItems,
  outlet: ChargingOutlet | undefined,
): [code: string, amount: number][] {
  // Of an order that names no items, only what holds for the whole menu is known.
  const [usual] = menu.values();
  const isAlike = [...menu.values()].every(({ tax_inclusive }) => tax_inclusive === false);
  const lines = rows.map(({ itemId = isAlike ? usual?.id : undefined, amount }, at) => ({
    id: String(at),
    itemId,
    price: amount,
    qty: 1,
  }));
  const { serviceChargeOpts: _service, ...taxes } = makeTaxContext(menu, outlet);
  return [...computeCartTotals(lines, taxes, { manualDiscount: off }).taxAddedByCode];
}
