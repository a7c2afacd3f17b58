import { effectivePrice, sizePriceFor } from '@meradin/domain/catalog/channelPrice';
import type { CatalogItem, ItemVariant } from '@meradin/wire/catalog/items';
import {
  channelForOrderType,
  resolveChannelBasePrice,
  resolveTierUnitPrice,
} from '../../../../order/itemPrice';
import type { PriceChannel } from './priceChannels';

interface DearerTier {
  min_qty: number;
  unit_price_minor: number;
  /** What one costs there. */
  single: number;
  channel: PriceChannel;
}

function singlePrice(item: CatalogItem, channel: PriceChannel, size: ItemVariant | undefined): number {
  if (channel === 'wholesale') return resolveChannelBasePrice(item, channel, size);
  return size ? sizePriceFor(item, size, channel) : effectivePrice(item, channel);
}

/**
 * From which quantity on guests pay more for each than for a single one. A quantity price counts wherever it isn't
 * limited to something, also where one alone costs less.
 */
export function dearerFrom(
  item: CatalogItem,
  channel: PriceChannel,
  sizeId: string,
  /** Missing where there is only one. */
  size?: ItemVariant,
): DearerTier | undefined {
  const single = singlePrice(item, channel, size);
  const sold = channelForOrderType(channel === 'dine_in' || channel === 'qr_menu' ? 'dinein' : channel);
  return item.qty_price_tiers
    .filter(({ item_variant_id }) => item_variant_id === sizeId)
    .sort((a, b) => a.min_qty - b.min_qty)
    .map(({ min_qty }): DearerTier => {
      const unit_price_minor = resolveTierUnitPrice(item.qty_price_tiers, sizeId, sold, min_qty) ?? single;
      return { min_qty, unit_price_minor, single, channel };
    })
    .find((tier) => tier.unit_price_minor > single);
}
