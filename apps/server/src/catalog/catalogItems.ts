import type { CatalogItem, ItemVariant, Modifier, ModifierGroup } from '@meradin/wire/catalog/items';
import { tenants } from '../core/identity.ts';
import { lookUpBy } from '../core/store/lookUp.ts';
import type { Db } from '../core/store/store.ts';
import type { RowOf } from '../core/store/table.ts';
import { outlets } from '../outlet/outlets.ts';
import { bundleSlotsOf } from './bundleRows.ts';
import {
  availabilityPeriods,
  channelPrices,
  type ItemRow,
  itemModifierGroups,
  items,
  itemTempOuts,
  itemVariants,
  modifierGroups,
  modifiers,
  outletChannels,
  qtyPriceTiers,
  type VariantRow,
} from './itemRows.ts';

/** What items follow where nobody decided anything about them. */
export interface BusinessDefaults {
  isTaxInclusive: boolean;
  isServiceBusiness: boolean;
  serverUrl: string;
}

export const businessDefaults = (db: Db, serverUrl: string): BusinessDefaults => ({
  isTaxInclusive: db.first(tenants, {})?.item_tax_inclusive_default ?? true,
  isServiceBusiness: db.list(outlets).every(({ vertical }) => vertical === 'service'),
  serverUrl,
});

/** Items as the tills read them: complete, so that none has to know what a missing field stands for. */
export function catalogItems(db: Db, rows: ItemRow[], defaults: BusinessDefaults): CatalogItem[] {
  const isShort = rows.length < 100;
  if (rows.length === 0) return [];
  const ids = rows.map(({ id }) => id);
  const partsOf = <Row extends { item_id: string }>(table: Parameters<typeof db.list<Row>>[0]) =>
    isShort ? lookUpBy(db, table, 'item_id', ids) : grouped(db.list(table));
  const sizesOf = partsOf(itemVariants);
  const pricesOf = partsOf(channelPrices);
  const tiersOf = partsOf(qtyPriceTiers);
  const channelsOf = partsOf(outletChannels);
  const periodsOf = partsOf(availabilityPeriods);
  const outsOf = partsOf(itemTempOuts);
  const slotsOf = bundleSlotsOf(db, isShort ? ids : undefined);
  const groupsOf = optionGroups(db, partsOf(itemModifierGroups));
  const { isTaxInclusive, isServiceBusiness, serverUrl } = defaults;

  return rows.map((row) => {
    const sizes = sizesOf(row.id).filter((size) => !size.archived_at);
    const prices = pricesOf(row.id).filter((price) => !price.archived_at);
    const tiers = tiersOf(row.id).filter((tier) => !tier.archived_at);
    const channels = channelsOf(row.id);
    const slots = slotsOf(row.id);
    const periods = periodsOf(row.id);
    const outs = outsOf(row.id);
    return {
      ...row,
      is_inventory_tracked: row.is_inventory_tracked ?? false,
      tax_inclusive: row.tax_inclusive_override ?? isTaxInclusive,
      apply_ppn: row.apply_ppn ?? true,
      apply_pb1: row.apply_pb1 ?? true,
      apply_ppn_bm: row.apply_ppn_bm ?? false,
      apply_service_charge: row.apply_service_charge ?? true,
      revenue_class_resolved: row.revenue_class ?? revenueClassOf(row.kind, isServiceBusiness),
      ...(row.image_url && { image_url: serverUrl + row.image_url }),
      ...(row.image_thumb_url && { image_thumb_url: serverUrl + row.image_thumb_url }),
      sole_variant_id: sizes.length === 1 ? sizes[0]!.id : undefined,
      variant_count: sizes.length,
      variants: sizes,
      modifier_groups: groupsOf(row.id),
      channel_prices: prices.map(({ item_id: _, ...price }) => price),
      qty_price_tiers: tiers.map(({ item_id: _, ...tier }) => tier),
      ...(slots.length > 0 && { bundle_slots: slots }),
      ...(outs.length > 0 && { outlet_temp_outs: outs.map(({ id: _, item_id: _item, ...out }) => out) }),
      ...(periods.length > 0 && {
        availability_periods: periods.map(({ item_id: _, ...period }) => period),
      }),
      ...(channels.length > 0 && {
        outlet_channels: channels.map(({ outlet_id, channel, is_active }) => ({
          outlet_id,
          channel,
          is_active,
        })),
      }),
    };
  });
}

/** Without the costs, for those who may not see them. */
export const withoutCosts = (list: CatalogItem[]): CatalogItem[] =>
  list.map(({ unit_cost_minor: _, unit_cost_micros: _micros, variants, ...item }) => ({
    ...item,
    cost_hidden: true,
    variants: variants?.map(sizeWithoutCost),
  }));

export const sizeWithoutCost = ({
  unit_cost_minor: _,
  unit_cost_micros: _micros,
  ...size
}: VariantRow): ItemVariant => ({
  ...size,
  cost_hidden: true,
});

export const catalogItem = (db: Db, id: string, serverUrl: string): CatalogItem =>
  catalogItems(db, [db.get(items, id)], businessDefaults(db, serverUrl))[0]!;

function revenueClassOf(kind: string, isServiceBusiness: boolean): 'goods' | 'service' {
  if (kind === 'menu_item' || kind === 'bundle') return isServiceBusiness ? 'service' : 'goods';
  return kind === 'good' || kind === 'weight' ? 'goods' : 'service';
}

function optionGroups(db: Db, attachedTo: (itemId: string) => RowOf<typeof itemModifierGroups>[]) {
  const groups = allModifierGroups(db);
  return (itemId: string): ModifierGroup[] =>
    attachedTo(itemId)
      .flatMap(({ group_id, display_order }) => {
        const group = groups.get(group_id);
        return group ? [{ group, at: display_order ?? group.display_order }] : [];
      })
      .sort((a, b) => a.at - b.at)
      .map(({ group }) => group);
}

export function allModifierGroups(db: Db): Map<string, ModifierGroup> {
  const found = db.list(modifierGroups, {}, { order: 'display_order' });
  const groups = new Map(found.map((group) => [group.id, { ...group, modifiers: [] as Modifier[] }]));
  for (const { group_id, ...option } of db.list(
    modifiers,
    { archived_at: null },
    { order: 'display_order' },
  )) {
    groups.get(group_id)?.modifiers.push(option);
  }
  return groups;
}

function grouped<Row extends { item_id: string }>(rows: Row[]): (itemId: string) => Row[] {
  const of = new Map<string, Row[]>();
  for (const row of rows) {
    const found = of.get(row.item_id);
    if (found) found.push(row);
    else of.set(row.item_id, [row]);
  }
  return (itemId) => of.get(itemId) ?? [];
}
