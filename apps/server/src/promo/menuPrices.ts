import { effectivePrice, sizePriceFor } from '@meradin/domain/catalog/channelPrice';
import { addAmounts } from '@meradin/domain/money/amounts';
import { lineGrossMinor } from '@meradin/domain/money/lineTotals';
import { PRICE_CHANNELS } from '@meradin/wire/catalog/items';
import { grossOf } from '../bills/lines.ts';
import type { OrderItemRow } from '../bills/rows.ts';
import { itemChanges } from '../catalog/itemChanges.ts';
import {
  channelPrices,
  type ItemRow,
  items,
  itemVariants,
  modifiers,
  qtyPriceTiers,
} from '../catalog/itemRows.ts';
import { lookUp, lookUpBy } from '../core/store/lookUp.ts';
import type { Db } from '../core/store/store.ts';

/** A till may sell by the old price until it has heard of the new one. */
const NEWS_MS = 10 * 60_000;

/** How much less the lines cost than the menu has ever let anybody pay for them. */
export function belowMenu(db: Db, lines: readonly OrderItemRow[]): number {
  const itemIds = lines.map(({ item_id }) => item_id);
  const itemOf = lookUp(db, items, itemIds);
  const sizesOf = lookUpBy(db, itemVariants, 'item_id', itemIds);
  const rulesOf = lookUpBy(db, channelPrices, 'item_id', itemIds);
  const tiersOf = lookUpBy(db, qtyPriceTiers, 'item_id', itemIds);
  const changesOf = lookUpBy(db, itemChanges, 'item_id', itemIds);
  const optionOf = lookUp(
    db,
    modifiers,
    lines.flatMap(({ modifier_ids = [] }) => modifier_ids),
  );
  const lineOf = new Map(lines.map((line) => [line.id, line]));

  const lowest = (item: ItemRow, line: OrderItemRow): number => {
    const sizes = sizesOf(item.id).filter(({ id }) => !line.item_variant_id || id === line.item_variant_id);
    const priced = { ...item, channel_prices: rulesOf(item.id) };
    const since = new Date(Date.parse(line.batch_sent_at) - NEWS_MS).toISOString();
    const before = changesOf(item.id).filter(
      ({ field, changed_at }) => field.endsWith('price_minor') && changed_at > since,
    );
    return Math.min(
      item.unit_price_minor,
      item.wholesale_price_minor ?? Number.POSITIVE_INFINITY,
      ...PRICE_CHANNELS.flatMap((channel) => [
        effectivePrice(priced, channel),
        ...sizes.map((size) => sizePriceFor(priced, size, channel)),
      ]),
      ...tiersOf(item.id).map(({ unit_price_minor }) => unit_price_minor),
      ...before.flatMap(({ from }) => (typeof from === 'number' ? from : [])),
    );
  };
  const options = ({ modifier_ids = [], modifier_quantities, item_variant_id }: OrderItemRow) =>
    addAmounts(
      modifier_ids.map((id, at) => {
        const option = optionOf(id);
        const price = option?.size_overrides?.[item_variant_id ?? ''] ?? option?.price_delta_minor ?? 0;
        return price * (modifier_quantities?.[at] ?? 1);
      }),
    );
  /** The package carries the price of what is in it. */
  const isInPackage = ({ parent_order_item_id: parent }: OrderItemRow) =>
    ['bundle', 'paket'].includes(itemOf(lineOf.get(parent ?? '')?.item_id ?? null)?.kind ?? '');

  return addAmounts(
    lines.map((line) => {
      const gross = grossOf(line);
      const item = itemOf(line.item_id);
      if (!item || isInPackage(line)) return Math.max(0, -gross);
      const least = Math.max(0, lowest(item, line) + Math.min(0, options(line)));
      return Math.max(0, lineGrossMinor(least, line.quantity) - gross);
    }),
  );
}
