import type { BusinessCall } from '../core/call.ts';
import { notePrice } from './itemPrices.ts';
import { channelPrices, type ItemRow, itemVariants, qtyPriceTiers, type VariantRow } from './itemRows.ts';

/**
 * A new size has the cost and the other prices of one that costs the same. A fixed price of the whole item holds for its
 * only size: beside others, each has to have it as its own.
 */
export function takeOverPrices(
  call: BusinessCall,
  { id: item_id, wholesale_price_minor }: ItemRow,
  before: readonly VariantRow[],
  made: readonly VariantRow[],
  /** `isBack`: it was sold before, and has kept its own prices. */
  { isBack = false } = {},
): void {
  const { db, now } = call;
  const ofItem = { item_id, archived_at: null };
  const sizes = db.list(itemVariants, ofItem);
  if (sizes.length < 2) return;
  const wasWhole = before.length < 2;
  const rules = db.list(channelPrices, ofItem);
  const tiers = db.list(qtyPriceTiers, ofItem);
  const isWholesale = (rule: (typeof rules)[number]) => rule.channel === 'wholesale' && !rule.variant_id;
  if (wasWhole && wholesale_price_minor && !rules.some(isWholesale)) {
    const wholesale = { channel: 'wholesale', mode: 'fixed', price_minor: wholesale_price_minor } as const;
    rules.push(db.insert(channelPrices, { ...wholesale, item_id, is_active: true }));
  }
  const ofWhole = rules.filter((rule) => wasWhole && !rule.variant_id && rule.mode === 'fixed');
  const modelOf = (size: VariantRow) =>
    before.find(({ unit_price_minor }) => unit_price_minor === size.unit_price_minor);

  for (const size of wasWhole ? sizes : made) {
    const model = modelOf(size);
    if (!model) continue;
    const own = rules.filter(({ variant_id }) => variant_id === size.id).map(({ channel }) => channel);
    const keepsOwn = isBack && model.id !== size.id;
    const theirs = keepsOwn ? [] : [...ofWhole, ...rules.filter((rule) => rule.variant_id === model.id)];
    for (const { id: _, ...rule } of theirs) {
      if (!own.includes(rule.channel)) db.insert(channelPrices, { ...rule, variant_id: size.id });
    }
    if (model.id === size.id || !made.some(({ id }) => id === size.id)) continue;
    const forMany = keepsOwn ? [] : tiers.filter(({ item_variant_id }) => item_variant_id === model.id);
    for (const { id: _, ...tier } of forMany) {
      db.insert(qtyPriceTiers, { ...tier, item_variant_id: size.id });
    }
    const { unit_cost_minor, unit_cost_micros } = model;
    if ((size.unit_cost_minor ?? null) === null && (unit_cost_minor ?? null) !== null)
      db.update(itemVariants, size.id, { unit_cost_minor, unit_cost_micros });
  }
  for (const rule of ofWhole) {
    db.update(channelPrices, rule.id, { archived_at: now });
    if (!sizes.some(modelOf)) notePrice(call, rule, rule, undefined);
  }
}

/** What is left of several sizes is sold as the item itself, which has to cost what that size did. */
export function leadByPrices(
  { db, now }: Pick<BusinessCall, 'db' | 'now'>,
  { id, item_id }: VariantRow,
): void {
  const rules = db.list(channelPrices, { item_id, archived_at: null });
  for (const { id: own, channel } of rules.filter(({ variant_id }) => variant_id === id)) {
    for (const rule of rules.filter((other) => !other.variant_id && other.channel === channel)) {
      db.update(channelPrices, rule.id, { archived_at: now });
    }
    db.update(channelPrices, own, { variant_id: null });
  }
}
