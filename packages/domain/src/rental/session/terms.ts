/*
 * Builds the commercial terms that a session keeps from its start. Open terms come first, from the
 * category and the outlet; without a package they are the result, and with one they are the base
 * that the package's fields are laid over. A package must be of kind "table", belong to the class
 * of the unit and have a price for each variant it contains, or the build throws. Its own price
 * can come from the snapshot, while added time depends on whether the outlet's tills are up to
 * date.
 */
import { type ById, lookUp } from '../../money/lookUp.ts';
import type { RentalCategory, RentalConfig, RentalOutlet, RentalPackage } from '../config.ts';
import { rentalPackagePaidPrice } from '../price/packagePaidPrice.ts';
import {
  RentalConfigError,
  type RentalPackageItem,
  type RentalSnapshot,
  type RentalTerms,
} from '../types.ts';
import { resolveUnit } from './snapshot.ts';

/**
 * What a variant costs and how it is taxed. These values are copied into each piece of a package,
 * so a later price change doesn't reach a session that has started.
 */
export interface RentalVariantPrice {
  unitPrice: number;
  taxCode: string;
  taxBp: number;
  taxInclusive: boolean;
  itemId: string;
}

/** Freezes the commercial terms of a session that starts on a unit, with or without a package. */
export function buildRentalTerms(
  config: RentalConfig,
  tableId: string,
  packageId: string | null,
  startedAt: number,
  variantPrices: ById<RentalVariantPrice>,
  snapshot?: RentalSnapshot,
): RentalTerms {
  const { kelas, category, outlet } = resolveUnit(config, tableId);
  const terms = openTerms(category, outlet);
  if (packageId === null) return terms;

  const sold = config.packages.findLast(({ id }) => id === packageId);
  // A package that isn't found has no kind, so it ends up in the same error as one of the wrong
  // kind.
  if (sold?.kind !== 'table') throw new RentalConfigError('unknown_reference', 'package_id');
  if (sold.kelas_id !== kelas.id) throw new RentalConfigError('package_other_kelas', 'package_id');
  const { items, packageItems } = itemsOf(sold, variantPrices);
  // Null means the list price applies. That covers other price modes as well as a package on paid
  // minutes that doesn't say how many.
  const paidMinutes = sold.price_mode === 'paid_minutes' ? (sold.paid_minutes ?? null) : null;
  return {
    ...terms,
    mode: 'package',
    packageId: sold.id,
    packageName: sold.name,
    package: {
      price: priceOf(sold, startedAt, paidMinutes, isHeld(outlet) ? undefined : snapshot),
      durationMin: sold.duration_min,
      crossingMode: sold.crossing_mode,
      salesDays: sold.sales_days ?? null,
      salesStartMin: sold.sales_start_min,
      salesEndMin: sold.sales_end_min,
      items,
    },
    packageItems,
    ...(paidMinutes !== null && { packagePaidMinutes: paidMinutes }),
  };
}

/**
 * Fills each gap in the category with a fixed value, so that readers of stored terms needn't know
 * the config. Null stands for "not set" where 0 would mean something: a minimum spend of 0 is kept
 * as an object.
 */
function openTerms(category: RentalCategory, outlet: RentalOutlet): RentalTerms {
  return {
    mode: 'open',
    categoryId: category.id,
    packageId: null,
    packageName: '',
    package: null,
    packageItems: [],
    minSpend:
      category.min_spend_amount == null
        ? null
        : {
            amount: category.min_spend_amount,
            basis: category.min_spend_basis ?? '',
            nett: category.min_spend_nett ?? false,
          },
    openTableChargePerHour: category.ot_table_charge_per_hour ?? null,
    maxPauseMinutes: category.max_pause_minutes ?? null,
    warningMinutes: category.warning_minutes ?? 0,
    moveAcross: category.move_across ?? '',
    cutoffMode: category.cutoff_mode ?? '',
    ticket: {
      roundingMinutes: category.rounding_minutes,
      graceMinutes: category.ot_ticket_grace_minutes ?? 0,
      otTicketOvertime: category.ot_ticket_overtime ?? false,
    },
    kuotaLotIds: [],
    ...addedTimeTerms(category, outlet),
  };
}

type AddedTimeTerms = Pick<RentalTerms, 'packageExtendMode' | 'addedTimeCharge' | 'addedTimeHeld'>;

/** While a till of the outlet is too old to sell added time at once, every session charges it as played. */
function addedTimeTerms(
  { package_extend_mode, added_time_charge }: RentalCategory,
  outlet: RentalOutlet,
): AddedTimeTerms {
  // The choices that an old till can't carry out. With any other choice an outlet on hold keeps
  // its terms as they are.
  const needsNewTills =
    added_time_charge === 'upfront' || package_extend_mode === 'choose' || package_extend_mode === 'package';
  if (isHeld(outlet) && needsNewTills) {
    // Both fields are replaced together, even if just one of them needed new tills, and the mark
    // records that the hold decided this and not the category.
    return { packageExtendMode: 'hourly', addedTimeCharge: 'played', addedTimeHeld: true };
  }
  // Spreading an undefined or empty value adds no key, so terms without a choice of their own
  // don't carry the field at all.
  return {
    ...(package_extend_mode && { packageExtendMode: package_extend_mode }),
    ...(added_time_charge && { addedTimeCharge: added_time_charge }),
  };
}

function isHeld({ added_time_hold }: RentalOutlet): boolean {
  // An outlet without any hold counts as having no tills behind.
  return (added_time_hold?.tills_behind ?? 0) > 0;
}

function priceOf(
  sold: RentalPackage,
  startedAt: number,
  paidMinutes: number | null,
  snapshot: RentalSnapshot | undefined,
): number {
  // The caller passes no snapshot while the outlet is on hold, which ends here in the list price.
  if (paidMinutes === null || !snapshot) return sold.price;
  try {
    return rentalPackagePaidPrice(snapshot, startedAt, paidMinutes);
  } catch {
    // A snapshot that can't price these minutes, such as one without windows, doesn't stop the
    // sale: any error from the calculation falls back to the list price.
    return sold.price;
  }
}

/** One entry for each piece, so that a single one of them can be taken back. */
function itemsOf(
  sold: RentalPackage,
  variantPrices: ById<RentalVariantPrice>,
): { items: RentalPackageItem[]; packageItems: RentalTerms['packageItems'] } {
  const items: RentalPackageItem[] = [];
  const packageItems: RentalTerms['packageItems'] = [];
  for (const { item_variant_id: itemVariantId, qty } of sold.items) {
    const price = lookUp(variantPrices, itemVariantId);
    // Refuses the whole package, even when the quantity is 0, because the price is looked up
    // before the pieces are counted.
    if (!price) throw new RentalConfigError('package_item_unpriced', 'item_variant_id');
    const { unitPrice: normalAmount, taxCode, taxBp, taxInclusive, itemId } = price;
    for (let piece = 1; piece <= qty; piece++) {
      // Pieces count from 1, so two of tea-1 give tea-1:1 and tea-1:2. Both lists get the same key
      // in the same step, which is what links a piece's price to its item.
      const key = `${itemVariantId}:${piece}`;
      items.push({ key, normalAmount, taxCode, taxBp, taxInclusive });
      packageItems.push({ key, itemVariantId, itemId });
    }
  }
  return { items, packageItems };
}
