import { ChannelPrice, QtyPriceTier } from '@meradin/wire/catalog/items';
import {
  ChannelPriceChange,
  NewChannelPrice,
  NewQtyPriceTier,
  QtyPriceTierChange,
  QtyPriceTierList,
} from '@meradin/wire/catalog/itemWrites';
import { resource } from '../core/resource.ts';
import { changeItem, channelPrices, itemVariants, qtyPriceTiers } from './itemRows.ts';

const needs = 'menu.item.price_edit';

export const itemPriceRoutes = resource('item_prices', (route) => {
  route.post(
    '/v1/items/:id/channel-prices',
    { body: NewChannelPrice, answer: ChannelPrice, needs },
    ({ db, body, params }) => {
      const item_id = changeItem(db, params.id).id;
      if (body.variant_id) db.get(itemVariants, body.variant_id);
      const { item_id: _item, ...price } = db.insert(channelPrices, { is_active: true, ...body, item_id });
      return price;
    },
  );

  route.patch('/v1/channel-prices/:id', { body: ChannelPriceChange, needs }, ({ db, body, params }) => {
    changeItem(db, db.update(channelPrices, params.id, body).item_id);
  });

  route.delete('/v1/channel-prices/:id', { needs }, ({ db, params, now }) => {
    changeItem(db, db.update(channelPrices, params.id, { archived_at: now }).item_id);
  });

  route.get('/v1/items/:id/qty-price-tiers', { answer: QtyPriceTierList }, ({ db, params }) => ({
    qty_price_tiers: db
      .list(qtyPriceTiers, { item_id: params.id, archived_at: null }, { order: 'min_qty' })
      .map(({ item_id: _item, ...tier }) => tier),
  }));

  route.post(
    '/v1/items/:id/qty-price-tiers',
    { body: NewQtyPriceTier, answer: QtyPriceTier, needs },
    ({ db, body, params, now }) => {
      const item_id = changeItem(db, params.id).id;
      const { item_variant_id, channel = null, min_qty } = body;
      db.get(itemVariants, item_variant_id);
      // Two prices for one quantity would leave it to chance which one counts.
      const same = { item_id, item_variant_id, channel, min_qty, archived_at: null };
      for (const { id } of db.list(qtyPriceTiers, same)) db.update(qtyPriceTiers, id, { archived_at: now });
      const { item_id: _item, ...tier } = db.insert(qtyPriceTiers, { is_active: true, ...body, item_id });
      return tier;
    },
  );

  route.patch('/v1/qty-price-tiers/:id', { body: QtyPriceTierChange, needs }, ({ db, body, params }) => {
    changeItem(db, db.update(qtyPriceTiers, params.id, body).item_id);
  });

  route.delete('/v1/qty-price-tiers/:id', { needs }, ({ db, params, now }) => {
    changeItem(db, db.update(qtyPriceTiers, params.id, { archived_at: now }).item_id);
  });
});
