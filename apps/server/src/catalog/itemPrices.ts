import { ChannelPrice, QtyPriceTier } from '@meradin/wire/catalog/items';
import {
  ChannelPriceChange,
  NewChannelPrice,
  NewQtyPriceTier,
  QtyPriceTierChange,
  QtyPriceTierList,
} from '@meradin/wire/catalog/itemWrites';
import type { Callers } from '../core/callers.ts';
import { changeItem, channelPrices, itemVariants, qtyPriceTiers } from './itemRows.ts';
import { menuRoutes, readsMenu } from './menuRoutes.ts';

const who: Callers = { can: 'menu.item.price_edit' };

export const itemPriceRoutes = menuRoutes('item_prices', (route) => {
  route.post(
    '/v1/items/:item_id/channel-prices',
    { who, body: NewChannelPrice, answer: ChannelPrice },
    ({ db, body, params }) => {
      const item_id = changeItem(db, params.item_id).id;
      if (body.variant_id) db.get(itemVariants, body.variant_id);
      const { item_id: _item, ...price } = db.insert(channelPrices, { is_active: true, ...body, item_id });
      return price;
    },
  );

  route.patch('/v1/channel-prices/:price_id', { who, body: ChannelPriceChange }, ({ db, body, params }) => {
    changeItem(db, db.update(channelPrices, params.price_id, body).item_id);
  });

  route.delete('/v1/channel-prices/:price_id', { who }, ({ db, params, now }) => {
    changeItem(db, db.update(channelPrices, params.price_id, { archived_at: now }).item_id);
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
    ({ db, body, params, now }) => {
      const item_id = changeItem(db, params.item_id).id;
      const { item_variant_id, channel = null, min_qty } = body;
      db.get(itemVariants, item_variant_id);
      // Two prices for one quantity would leave it to chance which one counts.
      const same = { item_id, item_variant_id, channel, min_qty, archived_at: null };
      for (const { id } of db.list(qtyPriceTiers, same)) db.update(qtyPriceTiers, id, { archived_at: now });
      const { item_id: _item, ...tier } = db.insert(qtyPriceTiers, { is_active: true, ...body, item_id });
      return tier;
    },
  );

  route.patch('/v1/qty-price-tiers/:tier_id', { who, body: QtyPriceTierChange }, ({ db, body, params }) => {
    changeItem(db, db.update(qtyPriceTiers, params.tier_id, body).item_id);
  });

  route.delete('/v1/qty-price-tiers/:tier_id', { who }, ({ db, params, now }) => {
    changeItem(db, db.update(qtyPriceTiers, params.tier_id, { archived_at: now }).item_id);
  });
});
