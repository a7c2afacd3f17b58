import { singlePrice, type TierRow, tiersForVariant } from '@meradin/domain/catalog/menuPrice';
import type { MoneyMinor } from '@meradin/domain/money/amounts';
import {
  pickQtyTier,
  type SalesChannel,
  type TierLineKind,
  tieredUnitPrice,
} from '@meradin/domain/money/qtyTiers';
import { isSalesPlatform } from '@meradin/domain/outlet/salesPlatforms';
import type { PricingType } from './orderType';

type Singles = Parameters<typeof singlePrice>;

/** What one unit costs in an order of this type, before options and quantity prices. */
export const resolveChannelBasePrice = (item: Singles[0], type: PricingType, size?: Singles[2]): MoneyMinor =>
  singlePrice(item, type === 'dinein' || type === 'retail' ? 'dine_in' : type, size);

/** Whose quantity prices count. A delivery takes those of the place itself. */
export const channelForOrderType = (type: PricingType): SalesChannel =>
  type === 'takeaway' || type === 'wholesale' || isSalesPlatform(type) ? type : 'dine_in';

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
