import { percentOf } from '@meradin/domain/bill/outletCharges';
import type { Tenant } from '@meradin/wire/outlet/tenant';
import { changeItem, items } from '../catalog/itemRows.ts';
import type { Db } from '../core/store/store.ts';
import { rentalCategories, rentalOutlets } from '../rental/configRows.ts';
import { outlets } from './outlets.ts';

/**
 * Before the business's tax rule changes: what is on the menu or for rent and follows it gets the old rule as its own,
 * so that guests go on paying the same. Where nothing was charged, prices were what guests paid.
 */
export function keepPrices(db: Db, before: Tenant, isInclusive: boolean): void {
  const charged = db
    .list(outlets)
    .some(({ pb1_rate, ppn_rate }) => percentOf(pb1_rate) > 0 || percentOf(ppn_rate) > 0);
  const wasInclusive = !charged || before.item_tax_inclusive_default;
  if (wasInclusive !== isInclusive) {
    for (const item of db.list(items)) {
      if (item.tax_inclusive_override == null) {
        changeItem(db, item.id, { tax_inclusive_override: wasInclusive, keeps_tax_rule: true });
      }
    }
  }

  // Rented time bears a tax of its own.
  const rentalCharged = db
    .list(rentalOutlets)
    .some(({ settings }) => settings['pajak_hiburan_collect'] === true);
  const rentalInclusive = !rentalCharged || before.item_tax_inclusive_default;
  if (rentalInclusive === isInclusive) return;
  for (const { id, prices_include_tax } of db.list(rentalCategories)) {
    if (prices_include_tax === 'include' || prices_include_tax === 'exclude') continue;
    const own = rentalInclusive ? 'include' : 'exclude';
    db.update(rentalCategories, id, { prices_include_tax: own, keeps_tax_rule: true });
  }
}

/** All follow the business again, but for those whose rule somebody has chosen. */
export function followTaxRule(db: Db): void {
  for (const { id } of db.list(items, { keeps_tax_rule: true })) {
    changeItem(db, id, { tax_inclusive_override: null, keeps_tax_rule: null });
  }
  for (const { id } of db.list(rentalCategories, { keeps_tax_rule: true })) {
    db.update(rentalCategories, id, { prices_include_tax: 'tenant', keeps_tax_rule: null });
  }
}
