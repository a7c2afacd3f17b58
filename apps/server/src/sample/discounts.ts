/*
 * Sets the tenant's limit for manual discounts and adds two percentage presets, one below that
 * limit and one above it.
 */
import { tenants } from '../core/identity.ts';
import { discountPresets } from '../promo/discountPresets.ts';
import type { SampleShop } from './sampleShop.ts';

/** What cashiers give with one tap, and up to where they need nobody. */
export function addDiscounts({ db }: SampleShop): void {
  // Takes the first tenant found, so the store should hold just one.
  db.update(tenants, db.first(tenants, {})!.id, {
    manual_discount_limit_pct: 20,
    manual_discount_includes_presets: false,
    discount_owner_code: true,
  });
  for (const [at, [name, value]] of [
    ['Tetangga', '10'],
    ['Karyawan', '30'],
  ].entries())
    db.insert(discountPresets, {
      name: name!,
      kind: 'percent',
      value: value!,
      max_discount_minor: null,
      sort_order: at + 1,
    });
}
