import type { MoneyMinor } from '../money/amounts.ts';
import { mulDivHalfUp } from '../money/mulDiv.ts';

/** What an item, or one size of it, costs on a sales channel. */
export interface ChannelPriceRule {
  channel: string;
  /** Missing: for the whole item. */
  variant_id?: string | null;
  is_active: boolean;
  mode: string;
  price_minor?: MoneyMinor | null;
  /** Percent as decimal text. */
  markup_pct?: string | null;
  markup_minor?: MoneyMinor | null;
}

export interface ChannelPriced {
  unit_price_minor: MoneyMinor;
  channel_prices?: readonly ChannelPriceRule[] | null;
}

const sameId = (a?: string | null, b?: string | null) => a?.toLowerCase() === b?.toLowerCase();

export function effectivePrice(item: ChannelPriced, channel: string, variantId?: string | null): MoneyMinor {
  return priceBy(ruleFor(item, channel, variantId), item.unit_price_minor);
}

/**
 * A size has a price of its own; a mark-up of the whole item counts on that price, and a fixed price of the
 * whole item says nothing about its sizes.
 */
export function sizePriceFor(
  item: ChannelPriced,
  size: { id: string; unit_price_minor: MoneyMinor },
  channel: string,
): MoneyMinor {
  const rule = ruleFor(item, channel, size.id);
  const speaksOfSize = rule && (rule.variant_id || rule.mode !== 'fixed');
  return speaksOfSize ? priceBy(rule, size.unit_price_minor) : size.unit_price_minor;
}

function ruleFor(item: ChannelPriced, channel: string, variantId?: string | null) {
  const rules = (item.channel_prices ?? []).filter(
    (rule) =>
      rule.is_active && rule.channel === channel && (!rule.variant_id || sameId(rule.variant_id, variantId)),
  );
  return rules.find((rule) => rule.variant_id) ?? rules[0];
}

function priceBy(rule: ChannelPriceRule | undefined, base: MoneyMinor): MoneyMinor {
  if (rule?.mode === 'fixed') return atLeast0(rule.price_minor ?? base);
  if (rule?.mode === 'markup_minor') return atLeast0(base + (rule.markup_minor ?? 0));
  const percent = rule?.mode === 'markup_pct' ? Number.parseFloat(rule.markup_pct ?? '') : Number.NaN;
  if (!Number.isFinite(percent)) return base;
  return atLeast0(mulDivHalfUp(base, 10_000 + Math.round(percent * 100), 10_000));
}

const atLeast0 = (price: number) => Math.max(0, Math.trunc(price));
