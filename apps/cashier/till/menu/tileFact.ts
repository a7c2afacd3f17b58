import { tiersForVariant } from '@meradin/domain/catalog/menuPrice';
import { lineMinOrder } from '@meradin/domain/catalog/minOrder';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { Priced } from '../../cart/newLine';
import type { Translate } from '../../i18n/translate';
import { fmtNum } from '../../kit/format/money';
import { channelForOrderType } from '../../order/itemPrice';
import { pricingOrderType } from '../../order/orderType';
import { getTillKind } from '../../order/tillKind';
import { isPerKg } from '../../order/weighedWork';

/** From how many on an item costs less, where that isn't the price list for all who buy much. */
export function tileTierHint(
  item: Pick<CatalogItem, 'qty_price_tiers' | 'price_basis'>,
  { orderType, platform }: Priced,
): { min: number; price: number } | null {
  // A kilogram costs the same however many there are.
  if (orderType === 'wholesale' || isPerKg(item)) return null;
  const channel = channelForOrderType(pricingOrderType(orderType, platform));
  const [first] = (tiersForVariant(item.qty_price_tiers) ?? [])
    .filter((tier) => tier.minQty > 1 && (tier.channel === null || tier.channel === channel))
    .sort((a, b) => a.minQty - b.minQty);
  return first ? { min: first.minQty, price: first.unitPriceMinor } : null;
}

/** What a tile says beside the price: from how many on it is sold, or what the house is known for. */
export function tileFact(item: CatalogItem, t: Translate): string {
  const least = lineMinOrder(item).minOrderQty;
  if (least) return t('shop.minTpl', { n: least });
  return item.is_signature ? t('tiles.signature') : '';
}

/** A low tile also tells whether there is something to choose, or a better price to know. */
export function lowTileFact(item: CatalogItem, priced: Priced, t: Translate): string {
  const sizes = (item.variants ?? []).filter(({ archived_at }) => !archived_at).length;
  if (sizes > 1) return t('shop.sizesTpl', { n: sizes });
  const tier = lineMinOrder(item).minOrderQty ? null : tileTierHint(item, priced);
  if (tier) return `${tier.min}+ ${fmtNum(tier.price)}`;
  // Whoever books a chair asks how long it takes.
  const minutes = getTillKind().hasPeople && item.duration_minutes;
  return minutes ? t('tiles.minutesTpl', { n: minutes }) : tileFact(item, t);
}
