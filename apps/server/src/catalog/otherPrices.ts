import type { PriceThatEnds } from '@meradin/wire/catalog/itemWrites';
import type { BusinessCall } from '../core/call.ts';
import type { Db } from '../core/store/store.ts';
import { notePrice, noteTier } from './itemPrices.ts';
import { changeItem, channelPrices, type ItemRow, plannedPrices, qtyPriceTiers } from './itemRows.ts';
import { priceInUnit } from './sellUnit.ts';

/** Every amount beside the usual price. A percentage fits any unit. */
function otherPrices(db: Db, item_id: string) {
  return {
    channels: db
      .list(channelPrices, { item_id, archived_at: null })
      .filter(({ mode }) => mode !== 'markup_pct'),
    tiers: db.list(qtyPriceTiers, { item_id, archived_at: null }),
    planned: db.list(plannedPrices, { item_id, status: 'pending' }, { order: 'effective_at' }),
  };
}

/** What an owner has to know before the item is sold by another unit. */
export function pricesThatEnd(db: Db, item: ItemRow): PriceThatEnds[] {
  const { channels, tiers, planned } = otherPrices(db, item.id);
  const { wholesale_price_minor: wholesale } = item;
  return [
    ...channels.map(({ channel, mode, price_minor, markup_minor }) => ({
      channel,
      price_minor: (mode === 'fixed' ? price_minor : markup_minor) ?? 0,
      ...(mode !== 'fixed' && { is_added: true }),
    })),
    ...(wholesale ? [{ channel: 'wholesale', price_minor: wholesale }] : []),
    ...tiers.map(({ min_qty, unit_price_minor: price_minor }) => ({ min_qty, price_minor })),
    ...planned.map(({ effective_at, new_unit_price_minor: price_minor }) => ({ effective_at, price_minor })),
  ];
}

/** With `smaller`, all go on in the new unit; without it they have lost their meaning. */
export function moveOtherPrices(call: BusinessCall, item: ItemRow, smaller: number | null): void {
  const { db, now } = call;
  const { channels, tiers, planned } = otherPrices(db, item.id);
  const inUnit = (price: number | null | undefined) => price && smaller && priceInUnit(price, smaller);

  for (const before of channels) {
    const { price_minor, markup_minor } = before;
    const after = db.update(
      channelPrices,
      before.id,
      smaller
        ? { price_minor: inUnit(price_minor), markup_minor: inUnit(markup_minor) }
        : { archived_at: now },
    );
    notePrice(call, before, before, smaller ? after : undefined);
  }
  for (const before of tiers) {
    const min_qty = before.min_qty * (smaller ?? 0);
    const stays = min_qty >= 1 && Number.isInteger(min_qty);
    const unit_price_minor = inUnit(before.unit_price_minor) ?? 0;
    db.update(qtyPriceTiers, before.id, stays ? { min_qty, unit_price_minor } : { archived_at: now });
    noteTier(call, before, before.unit_price_minor, stays ? unit_price_minor : undefined);
  }
  for (const { id, new_unit_price_minor } of planned) {
    db.update(
      plannedPrices,
      id,
      smaller
        ? { new_unit_price_minor: priceInUnit(new_unit_price_minor, smaller) }
        : { status: 'cancelled', settled_at: now },
    );
  }
  const { wholesale_price_minor: wholesale } = item;
  if (wholesale) {
    changeItem(db, item.id, { wholesale_price_minor: inUnit(wholesale) });
  }
}
