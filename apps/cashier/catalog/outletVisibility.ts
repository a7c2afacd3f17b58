import { isShopVertical } from '@meradin/domain/outlet/vertical';
import type { CatalogItem, OutletChannel } from '@meradin/wire/catalog/items';
import type { Vertical } from '@meradin/wire/outlet/outlets';
import { fulfillmentForOrderType } from '../order/orderType';
import { barcodeMatches } from './scanCode';

export type OutletChannelName = OutletChannel['channel'];

export const ALL_OUTLET_CHANNELS: readonly OutletChannelName[] = [
  'dine_in',
  'takeaway',
  'qr_menu',
  'gofood',
  'grabfood',
  'shopeefood',
];

/** Shops have one switch, which shows an item at the till; a café's grid shows what any channel offers. */
export const catalogChannelForVertical = (vertical?: Vertical | null): OutletChannelName | undefined =>
  isShopVertical(vertical) ? 'dine_in' : undefined;

export function outletChannelForOrderType(orderType?: string | null): OutletChannelName | undefined {
  const fulfillment = orderType ? fulfillmentForOrderType(orderType) : undefined;
  if (fulfillment === 'takeaway') return 'takeaway';
  return fulfillment === 'dine_in' || fulfillment === 'in_store' ? 'dine_in' : undefined;
}

/** Whether the till of an outlet shows the item. */
export function isVisibleOnOutletChannel(
  { outlet_channels }: Pick<CatalogItem, 'outlet_channels'>,
  outletId?: string | null,
  channel?: OutletChannelName | null,
): boolean {
  if (!outlet_channels?.length || !outletId) return true;
  const outlet = outletId.toLowerCase();
  const switches = outlet_channels.filter(({ outlet_id }) => outlet_id.toLowerCase() === outlet);
  if (switches.length === 0) return true;
  const of = (name: OutletChannelName) => switches.filter((each) => each.channel === name);
  const isOff = (name: OutletChannelName) => of(name).some(({ is_active }) => is_active === false);
  if (channel) return !isOff(channel);
  // An outlet that never decided about the youngest platform doesn't sell there.
  return !ALL_OUTLET_CHANNELS.every(
    (name) => isOff(name) || (name === 'shopeefood' && of(name).length === 0),
  );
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
