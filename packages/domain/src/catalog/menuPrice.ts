import type { MoneyMinor } from '../money/amounts.ts';
import { pickQtyTier, type QtyTier, type SalesChannel } from '../money/qtyTiers.ts';
import { type ChannelPriced, effectivePrice, sizePriceFor } from './channelPrice.ts';

/** How something is ordered, as far as its price goes. */
export type PriceChannel = SalesChannel | 'delivery';

export interface TierRow {
  item_variant_id: string;
  channel?: string | null;
  min_qty: number;
  unit_price_minor: MoneyMinor;
  is_active?: boolean;
}

interface PricedSize {
  id: string;
  unit_price_minor: MoneyMinor;
}

interface SinglePriced extends ChannelPriced {
  wholesale_price_minor?: MoneyMinor;
  /** Of an item that comes in one size only: prices may name it. */
  sole_variant_id?: string;
}

interface MenuItem extends SinglePriced {
  variants?: readonly (PricedSize & { archived_at?: string | null })[];
  qty_price_tiers?: readonly TierRow[] | null;
}

interface Ordered {
  channel: PriceChannel;
  sizeId?: string;
  quantity?: number;
}

interface Sized<Size> {
  variants?: readonly Size[];
}

/** The size that guests have chosen. The only one is none: it costs what the item does, and so do its options. */
export function chosenSize<Size extends { id: string; archived_at?: string | null }>(
  { variants = [] }: Sized<Size>,
  sizeId: string | undefined,
): Size | undefined {
  const sizes = variants.filter(({ archived_at }) => !archived_at);
  return sizes.length > 1 ? sizes.find(({ id }) => id === sizeId) : undefined;
}

/** What each costs when so many are ordered in this way, without options. */
export function menuPrice(item: MenuItem, { channel, sizeId, quantity = 1 }: Ordered): MoneyMinor {
  const only = item.variants?.find(({ archived_at }) => !archived_at);
  const tiers = tiersForVariant(item.qty_price_tiers, sizeId ?? only?.id) ?? [];
  const single = singlePrice(item, channel, chosenSize(item, sizeId));
  return pickQtyTier(tiers, tierChannel(channel, tiers), quantity) ?? single;
}

/** What one costs, before quantity prices. `size` is missing where there is only one. */
export function singlePrice(item: SinglePriced, channel: PriceChannel, size?: PricedSize): MoneyMinor {
  if (channel === 'wholesale' && !size) {
    const { wholesale_price_minor: unit_price_minor = item.unit_price_minor } = item;
    return effectivePrice({ ...item, unit_price_minor }, channel, item.sole_variant_id);
  }
  const hasOwn = item.channel_prices?.some((price) => price.is_active && price.channel === channel);
  // Without prices of their own, guests who order by themselves pay what their table pays.
  const priced = channel === 'qr_menu' && !hasOwn ? 'dine_in' : channel;
  return size ? sizePriceFor(item, size, priced) : effectivePrice(item, priced, item.sole_variant_id);
}

/** Whose quantity prices count. A delivery takes those of the place itself, and so do guests who have none of their own. */
function tierChannel(channel: PriceChannel, tiers: readonly QtyTier[]): SalesChannel {
  if (channel === 'delivery') return 'dine_in';
  const hasOwn = tiers.some((tier) => tier.channel === channel);
  return channel === 'qr_menu' && !hasOwn ? 'dine_in' : channel;
}

/** The quantity prices of one size. Null when there are none, or when they are of several and none is named. */
export function tiersForVariant(
  rows: readonly TierRow[] | null | undefined,
  sizeId?: string,
): QtyTier[] | null {
  const wanted = (sizeId ?? rows?.[0]?.item_variant_id)?.toLowerCase();
  if (!rows?.length || !wanted) return null;
  const own = rows.filter((row) => row.item_variant_id.toLowerCase() === wanted);
  if (!sizeId && own.length < rows.length) return null;
  return own
    .filter(({ is_active }) => is_active !== false)
    .map(({ channel, min_qty, unit_price_minor }) => ({
      channel: (channel as SalesChannel | null | undefined) ?? null,
      minQty: min_qty,
      unitPriceMinor: unit_price_minor,
    }));
}
