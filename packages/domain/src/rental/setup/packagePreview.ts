import type { ById } from '../../money/lookUp.ts';
import { withFoodTax } from '../bill/packageDishes.ts';
import type { RentalConfig, RentalPackage } from '../config.ts';
import { rentalPrice } from '../price/rentalPrice.ts';
import { buildRentalSnapshot } from '../session/snapshot.ts';
import { buildRentalTerms, type RentalVariantPrice } from '../session/terms.ts';
import { RentalConfigError, RentalPriceError } from '../types.ts';

export interface RentalPackagePreview {
  /** What is on the bill in the end. */
  guestPays: number;
  timeShare: number;
  timeTax: number;
  /** The share of each piece of food and drink. */
  items: { key: string; amount: number }[];
}

const UNIT = '__paket_preview__';

/** What guests pay for a package, saved or not, and how it splits; `code` says why that can't be told. */
export function rentalPackagePreview(
  config: RentalConfig,
  outletId: string,
  sold: RentalPackage,
  startSec: number,
  prices: ById<RentalVariantPrice>,
): RentalPackagePreview | { code: string } {
  const unit = {
    table_id: UNIT,
    outlet_id: outletId,
    kelas_id: sold.kelas_id,
    code: '',
    maintenance_at: null,
  };
  const trial = {
    ...config,
    units: [...config.units, unit],
    packages: [
      ...config.packages.filter(({ id }) => id !== sold.id),
      // A ticket's minutes cost what a package's cost.
      { ...sold, kind: 'table' },
    ],
  };
  try {
    const snapshot = buildRentalSnapshot(trial, UNIT, startSec);
    const terms = buildRentalTerms(trial, UNIT, sold.id, startSec, prices, snapshot);
    const { packagePart, taxes, timeTotal } = rentalPrice({
      mode: 'package',
      snapshots: [withFoodTax(snapshot)],
      startedAt: startSec,
      until: startSec + sold.duration_min * 60,
      live: false,
      memberAtStart: false,
      package: terms.package,
    });
    if (!packagePart) return { code: 'generic' };
    const food = packagePart.items.reduce(
      (sum, { amount, tax, taxInclusive }) => sum + amount + (taxInclusive ? 0 : tax),
      0,
    );
    return {
      guestPays: timeTotal + food,
      timeShare: packagePart.timeShare,
      timeTax: taxes.reduce((sum, { amount }) => sum + amount, 0),
      items: packagePart.items.map(({ key, amount }) => ({ key, amount })),
    };
  } catch (error) {
    if (error instanceof RentalConfigError) return { code: error.reason };
    if (error instanceof RentalPriceError) return { code: error.code };
    throw error;
  }
}
