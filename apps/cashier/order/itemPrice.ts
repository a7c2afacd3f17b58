import { type ChannelPriced, effectivePrice, sizePriceFor } from '@meradin/domain/catalog/channelPrice';
import type { MoneyMinor } from '@meradin/domain/money/amounts';
import {
  pickQtyTier,
  type QtyTier,
  type SalesChannel,
  type TierLineKind,
  tieredUnitPrice,
} from '@meradin/domain/money/qtyTiers';
import type { FulfillmentType } from '@meradin/wire/bills/bills';
import { fulfillmentForOrderType, isSalesPlatform, type PricingType } from './orderType';

interface PricedItem extends ChannelPriced {
  wholesale_price_minor?: MoneyMinor;
}

interface PricedSize {
  id: string;
  unit_price_minor: MoneyMinor;
}

/** What one unit costs in an order of this type, before options and quantity prices. */
export function resolveChannelBasePrice(item: PricedItem, type: PricingType, size?: PricedSize): MoneyMinor {
  if (type === 'wholesale') {
    if (size) return sizePriceFor(item, size, type);
    const { wholesale_price_minor: unit_price_minor = item.unit_price_minor } = item;
    return effectivePrice({ ...item, unit_price_minor }, type);
  }
  const channel = isSalesPlatform(type) ? type : channelForFulfillment(fulfillmentForOrderType(type));
  return size ? sizePriceFor(item, size, channel) : effectivePrice(item, channel);
}

/** Shops sell by the prices of the place itself. */
const channelForFulfillment = (fulfillment: FulfillmentType | undefined): string =>
  fulfillment === 'takeaway' || fulfillment === 'delivery' ? fulfillment : 'dine_in';

/** Whose quantity prices count. A delivery takes those of the place itself. */
export const channelForOrderType = (type: PricingType): SalesChannel =>
  type === 'takeaway' || type === 'wholesale' || isSalesPlatform(type) ? type : 'dine_in';

interface TierRow {
  item_variant_id: string;
  channel?: string | null;
  min_qty: number;
  unit_price_minor: MoneyMinor;
  is_active?: boolean;
}

/** The quantity prices of one size. Null when there are none, or when they are of several and none is named. */
export function tiersForVariant(
  rows: readonly TierRow[] | null | undefined,
  variantId?: string,
): QtyTier[] | null {
  const wanted = (variantId ?? rows?.[0]?.item_variant_id)?.toLowerCase();
  if (!rows?.length || !wanted) return null;
  const own = rows.filter((row) => row.item_variant_id.toLowerCase() === wanted);
  if (!variantId && own.length < rows.length) return null;
  return own
    .filter(({ is_active }) => is_active !== false)
    .map(({ channel, min_qty, unit_price_minor }) => ({
      channel: (channel as SalesChannel | null | undefined) ?? null,
      minQty: min_qty,
      unitPriceMinor: unit_price_minor,
    }));
}

/** Null when the quantity earns no price of its own. */
export function resolveTierUnitPrice(
  rows: readonly TierRow[] | null | undefined,
  variantId: string | undefined,
  channel: SalesChannel,
  qty: number,
): MoneyMinor | null {
  const tiers = tiersForVariant(rows, variantId);
  return tiers && pickQtyTier(tiers, channel, qty);
}

/** What one unit of a line costs, with its options. */
export const tierLineUnitPrice = (line: {
  tiers: readonly TierRow[] | null | undefined;
  variantId?: string;
  channel: SalesChannel;
  qty: number;
  base: MoneyMinor;
  optionsPerUnit?: MoneyMinor;
  kind?: TierLineKind;
}): MoneyMinor =>
  tieredUnitPrice(
    line.base,
    tiersForVariant(line.tiers, line.variantId) ?? [],
    line.channel,
    line.qty,
    line.optionsPerUnit ?? 0,
    line.kind,
  ).unitPriceMinor;
