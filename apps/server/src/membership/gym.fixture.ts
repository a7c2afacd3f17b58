/*
 * Puts member plans and customers straight into a test's database, without going through the
 * routes.
 */
import type { BillLine } from '@meradin/wire/bills/bills';
import type { MemberPlan } from '@meradin/wire/membership/memberPlan';
import { addItem, itemVariants } from '../catalog/itemRows.ts';
import type { Db } from '../core/store/store.ts';
import { customers } from '../customers/rows.ts';
import { aLine } from '../testing/bills.ts';

/** A month for 300.000, which can be renewed a week late. */
export function aPlan(db: Db, plan: Partial<MemberPlan> = {}, unit_price_minor = 300_000) {
  const { id } = addItem(db, {
    name_localized: { 'id-ID': 'Bulanan' },
    kind: 'member',
    is_sellable: true,
    unit_price_minor,
    apply_ppn: false,
    apply_pb1: false,
    apply_service_charge: false,
    member: { duration_unit: 'months', duration_value: 1, renew_grace_days: 7, ...plan },
  });
  // The variant repeats the item's price, so both agree when a test passes its own.
  db.insert(itemVariants, { item_id: id, unit_price_minor });
  // Sells the plan at its own price. The overrides are spread last, so a test can change any field
  // of the line, even the item.
  const line = (more: Partial<BillLine> = {}) =>
    aLine({ item_id: id, is_open_item: false, open_name: undefined, unit_price_minor, ...more });
  return { id, line };
}

export const aCustomer = (db: Db, name = 'Rina Sari', phone: string | null = null): string =>
  db.insert(customers, { name, phone, tier: 'reguler', loyalty_points: 0, notes: '' }).id;
