import { ChannelPrice, QtyPriceTier } from '@meradin/wire/catalog/items';
import {
  ChannelPriceChange,
  NewChannelPrice,
  NewQtyPriceTier,
  QtyPriceTierChange,
  QtyPriceTierList,
} from '@meradin/wire/catalog/itemWrites';
import type { BusinessCall } from '../core/call.ts';
import type { Callers } from '../core/callers.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import type { RowOf } from '../core/store/table.ts';
import { noteChange } from './itemChanges.ts';
import { changeItem, channelPrices, itemVariants, qtyPriceTiers } from './itemRows.ts';
import { menuRoutes, readsMenu } from './menuRoutes.ts';

const who: Callers = { can: 'menu.item.price_edit' };
type TierRow = RowOf<typeof qtyPriceTiers>;

type Price = Pick<RowOf<typeof channelPrices>, 'mode' | 'price_minor' | 'markup_minor' | 'markup_pct'>;

/** As people write it: an amount, or what is added to the usual price. */
const priceText = ({ mode, price_minor, markup_minor, markup_pct }: Price) => {
  if (mode === 'fixed') return price_minor;
  return mode === 'markup_pct' ? `${markup_pct}%` : `+${markup_minor}`;
};

export const itemPriceRoutes = menuRoutes('item_prices', (route) => {
  route.post(
    '/v1/items/:item_id/channel-prices',
    { who, body: NewChannelPrice, answer: ChannelPrice },
    (call) => {
      const { db, body, params, now } = call;
      const item_id = changeItem(db, params.item_id).id;
      const { channel, variant_id = null } = body;
      if (variant_id) refuseForeignSize(db, item_id, variant_id);
      // Two prices for one channel would leave it to chance which one counts.
      const before = db.list(channelPrices, { item_id, channel, variant_id, archived_at: null });
      for (const { id } of before) db.update(channelPrices, id, { archived_at: now });
      const { item_id: _item, ...price } = db.insert(channelPrices, { is_active: true, ...body, item_id });
      notePrice(call, { ...price, item_id }, before[0], price);
      return price;
    },
  );

  route.patch('/v1/channel-prices/:price_id', { who, body: ChannelPriceChange }, (call) => {
    const { db, body, params } = call;
    const before = db.get(channelPrices, params.price_id);
    const after = db.update(channelPrices, before.id, body);
    notePrice(call, after, before, after);
    changeItem(db, after.item_id);
  });

  route.delete('/v1/channel-prices/:price_id', { who }, (call) => {
    const { db, params, now } = call;
    const before = db.get(channelPrices, params.price_id);
    if (before.archived_at) return;
    db.update(channelPrices, before.id, { archived_at: now });
    notePrice(call, before, before, undefined);
    changeItem(db, before.item_id);
  });

  route.get(
    '/v1/items/:item_id/qty-price-tiers',
    { who: readsMenu, answer: QtyPriceTierList },
    ({ db, params }) => ({
      qty_price_tiers: db
        .list(qtyPriceTiers, { item_id: params.item_id, archived_at: null }, { order: 'min_qty' })
        .map(({ item_id: _item, ...tier }) => tier),
    }),
  );

  route.post(
    '/v1/items/:item_id/qty-price-tiers',
    { who, body: NewQtyPriceTier, answer: QtyPriceTier },
    (call) => {
      const { db, body, params } = call;
      const item_id = changeItem(db, params.item_id).id;
      refuseForeignSize(db, item_id, body.item_variant_id);
      const before = replaceTiers(call, { ...body, item_id });
      const { item_id: _item, ...tier } = db.insert(qtyPriceTiers, { is_active: true, ...body, item_id });
      noteTier(call, { ...tier, item_id }, before?.unit_price_minor, tier.unit_price_minor);
      return tier;
    },
  );

  route.patch('/v1/qty-price-tiers/:tier_id', { who, body: QtyPriceTierChange }, (call) => {
    const { db, body, params } = call;
    const before = db.get(qtyPriceTiers, params.tier_id);
    replaceTiers(call, { ...before, ...body }, before.id);
    const after = db.update(qtyPriceTiers, before.id, body);
    noteTier(call, after, before.unit_price_minor, after.unit_price_minor);
    changeItem(db, after.item_id);
  });

  route.delete('/v1/qty-price-tiers/:tier_id', { who }, (call) => {
    const { db, params, now } = call;
    const before = db.get(qtyPriceTiers, params.tier_id);
    if (before.archived_at) return;
    db.update(qtyPriceTiers, before.id, { archived_at: now });
    noteTier(call, before, before.unit_price_minor, undefined);
    changeItem(db, before.item_id);
  });
});

function refuseForeignSize(db: Db, itemId: string, sizeId: string): void {
  if (db.get(itemVariants, sizeId).item_id !== itemId) refuse(422, 'size_unknown');
}

type Tier = Pick<TierRow, 'item_id' | 'item_variant_id' | 'channel' | 'min_qty'>;

/** Two prices for one quantity would leave it to chance which one counts. */
function replaceTiers({ db, now }: BusinessCall, tier: Tier, keep?: string): TierRow | undefined {
  const { item_id, item_variant_id, channel = null, min_qty } = tier;
  const same = { item_id, item_variant_id, channel, min_qty, archived_at: null };
  const others = db.list(qtyPriceTiers, same).filter(({ id }) => id !== keep);
  for (const { id } of others) db.update(qtyPriceTiers, id, { archived_at: now });
  return others[0];
}

export function noteTier(call: BusinessCall, tier: Tier, from?: number, to?: number): void {
  const { item_id, item_variant_id, channel, min_qty } = tier;
  const about = { min_qty: String(min_qty), ...(channel && { channel }) };
  noteChange(call, { item_id, item_variant_id, field: 'qty_price', about, from, to });
}

export function notePrice(
  call: BusinessCall,
  { item_id, variant_id, channel }: Pick<RowOf<typeof channelPrices>, 'item_id' | 'variant_id' | 'channel'>,
  before: Price | undefined,
  after: Price | undefined,
): void {
  noteChange(call, {
    item_id,
    item_variant_id: variant_id,
    field: 'channel_price',
    about: { channel },
    from: before && priceText(before),
    to: after && priceText(after),
  });
}
