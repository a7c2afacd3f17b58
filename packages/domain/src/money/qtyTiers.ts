/*
 * Chooses a line's unit price from quantity tiers. `tieredUnitPrice` first rules out lines that
 * take no tier, then asks `pickQtyTier` for the best match and falls back to the base price when
 * there is none.
 */
import type { SalesPlatform } from '../outlet/salesPlatforms.ts';
import type { MoneyMinor } from './amounts.ts';

export type SalesChannel = 'dine_in' | 'takeaway' | 'wholesale' | 'qr_menu' | SalesPlatform;

/** A unit price from a quantity on. */
export interface QtyTier {
  /** null applies on every channel. */
  channel: SalesChannel | null;
  /**
   * Inclusive: a tier of 10 already applies to 10 pieces.
   */
  minQty: number;
  unitPriceMinor: MoneyMinor;
}

/** Lines whose price doesn't come from the catalogue's price per piece take no tier. */
export interface TierLineKind {
  weighed?: boolean;
  perKg?: boolean;
  bundleChild?: boolean;
  openPrice?: boolean;
  paketSession?: boolean;
}

export function pickQtyTier(
  tiers: readonly QtyTier[],
  channel: SalesChannel,
  quantity: number,
): MoneyMinor | null {
  let best: QtyTier | null = null;
  for (const tier of tiers) {
    if (tier.minQty > quantity || (tier.channel !== null && tier.channel !== channel)) continue;
    // At the same quantity, a tier for this very channel beats one for every channel, whichever
    // comes first.
    const closer = tier.minQty === best?.minQty && tier.channel !== null && best.channel === null;
    // The comparison is strict, so of two equal tiers the earlier stays.
    if (!best || tier.minQty > best.minQty || closer) best = tier;
  }
  return best?.unitPriceMinor ?? null;
}

export function tierLineExcluded(kind: TierLineKind): boolean {
  return Boolean(kind.weighed || kind.perKg || kind.bundleChild || kind.openPrice || kind.paketSession);
}

export function tieredUnitPrice(
  basePrice: MoneyMinor,
  tiers: readonly QtyTier[],
  channel: SalesChannel,
  quantity: number,
  optionsPerUnit: MoneyMinor,
  kind: TierLineKind = {},
): { unitBaseMinor: MoneyMinor; unitPriceMinor: MoneyMinor; tiered: boolean } {
  const tierPrice = tierLineExcluded(kind) ? null : pickQtyTier(tiers, channel, quantity);
  // `??` rather than `||`, so that a tier price of 0 still counts.
  const unitBaseMinor = tierPrice ?? basePrice;
  return { unitBaseMinor, unitPriceMinor: unitBaseMinor + optionsPerUnit, tiered: tierPrice !== null };
}
