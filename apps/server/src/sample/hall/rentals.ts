/*
 * Builds the rental setup of the hall by filling in a setup draft in code, turning it into a plan
 * and applying that. The draft is changed in place step by step, its packages are linked to dishes
 * on the menu, and the plan yields tables and configuration operations. The menu has to be stored
 * beforehand, or the packages find no dishes.
 */
import { randomUUID } from 'node:crypto';
import { comparableName } from '@meradin/domain/rental/setup/comparableName';
import { addKelas, addKind } from '@meradin/domain/rental/setup/draftKinds';
import { rentalSetupInitial } from '@meradin/domain/rental/setup/setupDraft';
import { rentalSetupPlan } from '@meradin/domain/rental/setup/setupPlan';
import { setUnitCount } from '@meradin/domain/rental/setup/unitNames';
import type { RentalConfigOp } from '@meradin/wire/rental/rentalConfig';
import { items, itemVariants } from '../../catalog/itemRows.ts';
import type { Db } from '../../core/store/store.ts';
import { applyRentalOps } from '../../rental/changeConfig.ts';
import { addTables, switchFeature } from '../../rental/rentalConfig.ts';
import type { SampleShop } from '../sampleShop.ts';

/**
 * In hundredths of a percent: 1,000 is 10% and 4,000 is 40%.
 */
const BILLIARD_BP = 1_000;
const KARAOKE_BP = 4_000;

/** What an owner gets who goes through the setup and changes only the number of units. */
export function addHallRentals({ db, outlet, now }: SampleShop): void {
  const draft = { ...rentalSetupInitial(), outletId: outlet.id };
  draft.hours.mode = '24h';
  addKind(draft, 'billiard');
  addKelas(draft, 'billiard', 'vip', 2);
  addKind(draft, 'karaoke');
  // Follows addKind for karaoke, whose regular class it counts.
  setUnitCount(draft, 'karaoke:reguler', 3);
  draft.tax = {
    collect: true,
    ratesBp: { billiard: BILLIARD_BP, karaoke: KARAOKE_BP },
    bapendaChecked: true,
    npwpd: '',
  };
  const variantOf = menuOf(db);
  // Switches on each package and turns the names of its dishes into variant ids. A name that is
  // not on the menu is dropped without notice, since missingItems is emptied either way.
  draft.packages = draft.packages.map((each) => ({
    ...each,
    on: true,
    itemVariantIds: each.missingItems.flatMap((name) => variantOf.get(comparableName(name)) ?? []),
    missingItems: [],
  }));

  const { ops, tables } = rentalSetupPlan(draft, randomUUID, null, { paidPriceAvailable: true });
  // The ticket is sold for the first class in the plan; the cast relies on there being one.
  const regular = ops.find(({ op }) => op === 'kelas.put')?.data as { id: string };
  addTables(db, { outlet_id: outlet.id, area: '', tables });
  switchFeature(db, db.tenantId!, true);
  // The ticket comes last in the batch, after the class that it refers to.
  applyRentalOps(db, [...(ops as RentalConfigOp[]), ticketFor(regular.id)], now.toISOString());
}

/**
 * Keys are Indonesian names in comparable form. An item without a variant is left out, and of two
 * items with the same key the later one wins.
 */
function menuOf(db: Db): Map<string, string> {
  return new Map(
    db.list(items).flatMap(({ id, name_localized }) => {
      const variant = db.first(itemVariants, { item_id: id });
      return variant ? [[comparableName(name_localized['id-ID'] ?? ''), variant.id]] : [];
    }),
  );
}

/** For an open table, where each player pays for an hour. */
const ticketFor = (kelas_id: string): RentalConfigOp => ({
  op: 'package.put',
  data: {
    id: randomUUID(),
    kind: 'ticket',
    kelas_id,
    name: 'Tiket 1 jam',
    price: 15_000,
    price_mode: 'fixed',
    duration_min: 60,
    crossing_mode: 'fixed',
    sales_start_min: 0,
    sales_end_min: 0,
    items: [],
  },
});
