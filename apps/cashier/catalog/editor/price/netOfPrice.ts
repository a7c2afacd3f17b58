import { activeHiburanConfig } from '@meradin/domain/bill/ticketHiburan';
import { editorMargin, netPrice, type TaxBasis } from '@meradin/domain/catalog/margin';
import type { MoneyMinor } from '@meradin/domain/money/amounts';
import type { Vertical } from '@meradin/domain/outlet/vertical';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { type ItemDraft, sizesOf, toDraft } from '../itemDraft';
import { type Menu, priceBreakdown } from './priceBreakdown';
import { taxBasisOf } from './taxBasis';

/**
 * What is left of a price once the taxes are paid; null while nobody can tell. Which rate the entertainment tax has, and
 * what it takes the place of, only a bill knows.
 */
export function netOfPrice(
  price: MoneyMinor,
  draft: ItemDraft,
  basis: TaxBasis,
  outlet: Outlet | undefined,
  menu: Menu,
): MoneyMinor | null {
  const isBilled = basis.inclusive && basis.known && price > 0 && activeHiburanConfig(outlet) !== null;
  return isBilled ? priceBreakdown(price, draft, true, outlet, menu).subtotal : netPrice(price, basis);
}

/** Null for what has no cost, or one for each of its sizes. */
export function listMarginPct(
  item: CatalogItem,
  vertical: Vertical,
  outlet: Outlet | undefined,
  menu: Menu,
): number | null {
  if (sizesOf(item).length > 0) return null;
  const draft = toDraft(item, vertical);
  const basis = taxBasisOf(draft, vertical, outlet, item.tax_inclusive ?? true);
  const net = netOfPrice(draft.priceMinor, draft, basis, outlet, menu);
  return net === null ? null : (editorMargin(net, draft.costMinor)?.pct ?? null);
}
