import type { RentalConfig, RentalKuotaProduct } from '@meradin/domain/rental/config';
import { PREPAID_TIME } from '@meradin/domain/rental/setup/prepaidTime';
import { addItem, changeItem, itemVariants } from '../catalog/itemRows.ts';
import type { Db } from '../core/store/store.ts';

/**
 * Prepaid time is sold like anything else, but no menu shows it: its item is the server's own, whatever a till says
 * about it, and goes when it is no longer for sale.
 */
export function keepKuotaItems(db: Db, before: RentalConfig, after: RentalConfig, now: string): RentalConfig {
  const known = new Map(before.kuota_products.map((product) => [product.id, product]));
  const kuota_products = after.kuota_products.map((product) => {
    const old = known.get(product.id);
    return { ...product, item_variant_id: itemOf(db, old, product) };
  });
  const forSale = new Set(kuota_products.filter(({ archived }) => !archived).map(({ id }) => id));
  for (const { id, archived, item_variant_id } of before.kuota_products) {
    if (archived || forSale.has(id) || !item_variant_id) continue;
    changeItem(db, db.get(itemVariants, item_variant_id).item_id, { archived_at: now });
  }
  return { ...after, kuota_products };
}

function itemOf(db: Db, old: RentalKuotaProduct | undefined, product: RentalKuotaProduct): string {
  const { name, price: unit_price_minor } = product;
  const about = { name_localized: { 'id-ID': name }, unit_price_minor };
  const known = old?.item_variant_id;
  if (known) {
    const isBack = old.archived && !product.archived;
    if (isBack || old.name !== name || old.price !== unit_price_minor) {
      changeItem(db, db.get(itemVariants, known).item_id, { ...about, archived_at: null });
      db.update(itemVariants, known, { unit_price_minor });
    }
    return known;
  }
  const { id: item_id } = addItem(db, {
    ...about,
    kind: PREPAID_TIME,
    is_sellable: false,
    // It bears entertainment tax, as the time does that it pays for.
    apply_pb1: false,
    apply_service_charge: false,
  });
  return db.insert(itemVariants, { item_id, unit_price_minor }).id;
}
