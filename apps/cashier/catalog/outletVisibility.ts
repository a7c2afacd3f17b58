import { isVisibleOnOutletChannel, type OutletChannelName } from '@meradin/domain/catalog/offered';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { fulfillmentForOrderType } from '../order/orderType';
import { barcodeMatches } from './scanCode';

export function outletChannelForOrderType(orderType?: string | null): OutletChannelName | undefined {
  const fulfillment = orderType ? fulfillmentForOrderType(orderType) : undefined;
  if (fulfillment === 'takeaway') return 'takeaway';
  return fulfillment === 'dine_in' || fulfillment === 'in_store' ? 'dine_in' : undefined;
}

/** The item behind a scanned code that this outlet hides, so that the cashier hears why it isn't found. */
export function hiddenScanMatch(
  items: Iterable<CatalogItem>,
  scanned: string,
  outletId: string,
  channel: OutletChannelName,
): CatalogItem | undefined {
  const code = scanned.trim();
  if (!code) return undefined;
  const isIt = (text?: string) =>
    barcodeMatches(text, code) || text?.trim().toLowerCase() === code.toLowerCase();
  for (const item of items) {
    if (isVisibleOnOutletChannel(item, outletId, channel)) continue;
    if ([item, ...(item.variants ?? [])].some(({ barcode, sku }) => isIt(barcode) || isIt(sku))) return item;
  }
  return undefined;
}
