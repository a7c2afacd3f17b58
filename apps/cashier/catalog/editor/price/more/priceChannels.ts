/*
 * Works out on which channels an item may have a price of its own, and on which sales platforms it
 * still lacks one. Both functions are pure and judge by active price rules only. The first builds
 * a list to choose from out of outlets and rules; the second looks for gaps, outlet by outlet, and
 * merges them into one list for the business.
 */
import { isSalesPlatform, SALES_PLATFORMS, type SalesPlatform } from '@meradin/domain/outlet/salesPlatforms';
import type { ChannelPrice } from '@meradin/wire/catalog/items';
import type { Outlet } from '@meradin/wire/outlet/outlets';

export type PriceChannel = ChannelPrice['channel'];

const isSoldOn = (outlets: readonly Outlet[], platform: SalesPlatform) =>
  outlets.some(({ sales_platforms }) => sales_platforms?.includes(platform));

/** Where a price may differ from the usual one: what the business sells on, and what has a price already. */
export function priceChannels(outlets: readonly Outlet[], prices: readonly ChannelPrice[]): PriceChannel[] {
  // One retail outlet is enough to offer wholesale in place of takeaway for the whole business. An
  // active takeaway price still shows, since priced channels are added below.
  const isShop = outlets.some(({ vertical }) => vertical === 'retail');
  const offered: PriceChannel[] = [
    ...(isShop ? (['wholesale'] as const) : (['takeaway'] as const)),
    'delivery',
    ...SALES_PLATFORMS.filter((platform) => isSoldOn(outlets, platform)),
  ];
  const priced = prices.filter(({ is_active }) => is_active).map(({ channel }) => channel);
  // The set drops repeats and keeps first places, so priced channels that were not offered come
  // last.
  return [...new Set([...offered, ...priced])];
}

interface SoldItem {
  channel_prices: readonly ChannelPrice[];
  outlet_channels?: readonly { outlet_id: string; channel: string; is_active: boolean }[];
}

/** Platforms take their share of each sale: those on which the item still has the price of the place itself. */
export function platformPriceGap(item: SoldItem, outlets: readonly Outlet[], sizeIds: readonly string[]) {
  const rules = item.channel_prices.filter(({ is_active }) => is_active);
  const isPriced = (platform: string) => {
    // A rule without a size covers the whole item. With sizes S and L, a rule for S alone leaves
    // the platform unpriced; rules for both, or one without a size, close the gap.
    const own = rules.filter(({ channel }) => channel === platform);
    const hasAllSizes =
      sizeIds.length > 0 && sizeIds.every((id) => own.some(({ variant_id }) => variant_id === id));
    return hasAllSizes || own.some(({ variant_id }) => !variant_id);
  };
  // Only an explicit inactive entry switches a platform off at an outlet; without an entry it
  // counts as on.
  const isOff = (outletId: string, platform: string) =>
    item.outlet_channels?.some(
      ({ outlet_id, channel, is_active }) => outlet_id === outletId && channel === platform && !is_active,
    );
  const missing = outlets.flatMap(({ id, sales_platforms = [] }) =>
    sales_platforms.filter((name) => isSalesPlatform(name) && !isPriced(name) && !isOff(id, name)),
  );
  // Filtering the constant list gives a fixed order and names a platform once, even if two outlets
  // miss it.
  return SALES_PLATFORMS.filter((platform) => missing.includes(platform));
}
