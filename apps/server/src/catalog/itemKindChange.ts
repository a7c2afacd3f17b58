import type { ItemChange } from '@meradin/wire/catalog/itemWrites';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { bookCount, stockLevels } from '../stock/ledger.ts';
import { type ItemRow, itemVariants } from './itemRows.ts';

/**
 * Ten pieces are not ten grams: when an item is sold by weight from now on, or no longer, its stock has to be
 * counted anew and its sizes need other prices.
 */
export function changeSellUnit({ db, now }: BusinessCall, item: ItemRow, change: ItemChange): void {
  const { kind = item.kind, stock_recount = [], variant_prices = [] } = change;
  if ((kind === 'weight') === (item.kind === 'weight')) return;
  const sizes = db.list(itemVariants, { item_id: item.id }).map(({ id }) => id);
  const counted = db.list(stockLevels, { item_variant_id: sizes });
  const recountOf = (level: { outlet_id: string; item_variant_id: string }) =>
    stock_recount.find(
      ({ outlet_id, item_variant_id }) =>
        outlet_id === level.outlet_id && item_variant_id === level.item_variant_id,
    );
  const needs = counted
    .filter((level) => !recountOf(level))
    .map(({ outlet_id, item_variant_id }) => ({ outlet_id, item_variant_id }));
  if (needs.length > 0) refuse(422, 'kind_change_stock_count_required', { needs });

  for (const level of counted) {
    const { outlet_id, item_variant_id } = level;
    bookCount(db, { outlet_id, item_variant_id, counted: Number(recountOf(level)!.quantity), at: now });
  }
  for (const { item_variant_id, ...prices } of variant_prices) {
    if (sizes.includes(item_variant_id)) db.update(itemVariants, item_variant_id, prices);
  }
}
