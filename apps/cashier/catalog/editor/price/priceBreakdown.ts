/*
 * Prices a single item by running it through the same cart computation as a bill, so that taxes,
 * service charge and entertainment tax come out together. The draft is recast as a catalog item,
 * put in a map beside the contents of a package, and charged as one line of quantity 1. Callers
 * read the total or the subtotal from the result.
 */
import { type CartTotals, computeCartTotals } from '@meradin/domain/bill/cartTotals';
import { makeTaxContext, type TaxedItems } from '@meradin/domain/bill/taxContext';
import { ticketHiburan } from '@meradin/domain/bill/ticketHiburan';
import type { CatalogCategory } from '@meradin/wire/catalog/categories';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { ItemDraft } from '../itemDraft';
import type { TaxSettings } from './taxBasis';

type Priced = Omit<TaxSettings, 'taxInclusiveMode'> &
  Partial<Pick<ItemDraft, 'kind' | 'categoryId' | 'revenueClass' | 'isNobodysWork' | 'paket'>>;

/** What the entertainment tax hangs on. */
export interface Menu {
  categories: readonly CatalogCategory[];
  knownItemsById: TaxedItems;
}

/** One of an item on a bill of its own, as the till will charge it. */
export function priceBreakdown(
  price: number,
  draft: Priced,
  isInclusive: boolean,
  outlet: Outlet | undefined,
  menu?: Menu,
): CartTotals {
  // The made-up id ties the bill line to this item in the map below; the two must stay equal, or
  // the line would find no item to be taxed by.
  const item = {
    id: 'one',
    kind: draft.kind ?? '',
    category_id: draft.categoryId,
    revenue_class: draft.revenueClass || null,
    staff_mode: draft.isNobodysWork ? 'none' : null,
    paket: draft.paket ?? undefined,
    tax_inclusive: isInclusive,
    apply_service_charge: draft.applyServiceCharge,
    apply_ppn: draft.applyPpn,
    apply_pb1: draft.applyPb1,
    apply_ppn_bm: draft.applyPpnBm,
  };
  const line = { id: item.id, itemId: item.id, qty: 1, price };
  // A package is taxed like what it holds.
  const items = new Map([...((item.paket && menu?.knownItemsById) || []), [item.id, item] as const]);
  // Without a menu the category list is empty, so no category can be matched.
  const hiburan = ticketHiburan(outlet, () => menu?.categories ?? []);
  return computeCartTotals([line], makeTaxContext(items, outlet, undefined, hiburan));
}
