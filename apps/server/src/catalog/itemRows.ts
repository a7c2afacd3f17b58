import { AvailabilityPeriod } from '@meradin/wire/catalog/itemAvailability';
import {
  CatalogItem,
  ChannelPrice,
  ItemVariant,
  Modifier,
  ModifierGroup,
  OutletChannel,
  OutletTempOut,
  QtyPriceTier,
} from '@meradin/wire/catalog/items';
import { PlannedPrice } from '@meradin/wire/catalog/plannedPrices';
import { Id, IdOf, Time } from '@meradin/wire/fields';
import Type from 'typebox';
import type { Db } from '../core/store/store.ts';
import { type Change, type NewRow, type RowOf, table } from '../core/store/table.ts';

const {
  cost_hidden: _hidden,
  tax_inclusive: _inclusive,
  revenue_class_resolved: _class,
  sole_variant_id: _sole,
  variant_count: _count,
  variants: _variants,
  modifier_groups: _groups,
  channel_prices: _prices,
  qty_price_tiers: _tiers,
  outlet_channels: _channels,
  outlet_temp_outs: _outs,
  bundle_slots: _slots,
  availability_periods: _periods,
  is_inventory_tracked,
  ...ownFields
} = CatalogItem.properties;

/** Somebody has typed another cost since, which is whole. */
const IS_FORMER_COST = 'ROUND(unit_cost_micros / 1000000.0) <> COALESCE(unit_cost_minor, 0)';

export const items = table(
  'items',
  Type.Object({ ...ownFields, is_inventory_tracked: Type.Optional(is_inventory_tracked) }),
  {
    indexes: [['updated_at']],
    steps: {
      'tills forget what one had cost exactly before its cost was typed': `UPDATE items SET
          unit_cost_micros = IIF(${IS_FORMER_COST}, NULL, unit_cost_micros),
          updated_at = STRFTIME('%Y-%m-%dT%H:%M:%fZ', 'now')
        WHERE ${IS_FORMER_COST} OR (tenant_id, id) IN (
          SELECT tenant_id, item_id FROM item_variants WHERE ${IS_FORMER_COST})`,
      'nor do sizes keep that': `UPDATE item_variants SET unit_cost_micros = NULL WHERE ${IS_FORMER_COST}`,
    },
  },
);
export type ItemRow = RowOf<typeof items>;

const { cost_hidden: _sizeHidden, ...sizeFields } = ItemVariant.properties;
export const itemVariants = table('item_variants', Type.Object(sizeFields), { indexes: [['item_id']] });
export type VariantRow = RowOf<typeof itemVariants>;

const { modifiers: _options, ...groupFields } = ModifierGroup.properties;
export const modifierGroups = table('modifier_groups', Type.Object(groupFields));
export const modifiers = table(
  'modifiers',
  Type.Object({
    ...Modifier.properties,
    group_id: IdOf('modifier_groups'),
    archived_at: Type.Optional(Time),
  }),
  { indexes: [['group_id']] },
);
/** Which groups an item is offered with. Without an order of the item's own they stand as the business has them. */
export const itemModifierGroups = table(
  'item_modifier_groups',
  Type.Object({
    id: Id,
    item_id: IdOf('items'),
    group_id: IdOf('modifier_groups'),
    display_order: Type.Optional(Type.Integer()),
  }),
  { unique: [['item_id', 'group_id']], indexes: [['group_id']] },
);

const ofItem = { item_id: IdOf('items'), archived_at: Type.Optional(Time) };
export const channelPrices = table('channel_prices', Type.Object({ ...ChannelPrice.properties, ...ofItem }), {
  indexes: [['item_id']],
});
export const qtyPriceTiers = table(
  'qty_price_tiers',
  Type.Object({ ...QtyPriceTier.properties, ...ofItem }),
  { indexes: [['item_id']] },
);
export const plannedPrices = table('planned_prices', PlannedPrice, {
  indexes: [['item_id'], ['status', 'effective_at']],
});
export const outletChannels = table(
  'item_outlet_channels',
  Type.Object({ id: Id, item_id: IdOf('items'), ...OutletChannel.properties }),
  { unique: [['item_id', 'outlet_id', 'channel']] },
);

/** What is sold out in one outlet only. */
export const itemTempOuts = table(
  'item_temp_outs',
  Type.Object({ id: Id, item_id: IdOf('items'), ...OutletTempOut.properties }),
  { unique: [['item_id', 'outlet_id']] },
);

export const availabilityPeriods = table('availability_periods', AvailabilityPeriod, {
  indexes: [['item_id']],
});

/** Tills ask for what has changed since the last time that they know, so no change may be as old as another. */
function nextItemTime(db: Db): string {
  const [latest] = db.select<{ at: string | null }>('SELECT MAX(updated_at) AS at FROM items');
  return new Date(Math.max(Date.now(), Date.parse(latest?.at ?? '') + 1 || 0)).toISOString();
}

/** The only way to change an item. An empty change says that something of it has changed in another table. */
export const changeItem = (db: Db, id: string, change: Change<ItemRow> = {}): ItemRow =>
  db.update(items, id, { ...change, updated_at: nextItemTime(db) });

export const addItem = (db: Db, item: NewRow<ItemRow>): ItemRow =>
  db.insert(items, { ...item, updated_at: nextItemTime(db) });
