import type { RentalConfig, RentalPackage } from '../config.ts';
import { rentalPackagePaidReference } from './packageReference.ts';

type Prices = Pick<RentalConfig, 'kelas'>;

const LEAST_MINUTES = 15;
const HOUR = 60;

export const isPaidByMinutes = ({ price_mode, paid_minutes }: RentalPackage): boolean =>
  price_mode === 'paid_minutes' && typeof paid_minutes === 'number';

/** Sells a package at the normal price of some of its minutes. */
export function withPaidMinutes(config: Prices, sold: RentalPackage, minutes: number): RentalPackage {
  const paid_minutes = Math.min(Math.max(1, Math.round(minutes)), sold.duration_min);
  const price = rentalPackagePaidReference(config, sold, paid_minutes) ?? sold.price;
  return { ...sold, price_mode: 'paid_minutes', paid_minutes, price };
}

export const withFixedPrice = (sold: RentalPackage, price = sold.price): RentalPackage => ({
  ...sold,
  price_mode: 'fixed',
  paid_minutes: null,
  price,
});

/** By minutes, a package begins with one hour for free. */
export function withPriceMode(config: Prices, sold: RentalPackage, mode: string): RentalPackage {
  if (mode !== 'paid_minutes') return withFixedPrice(sold);
  const usual = sold.duration_min > HOUR ? sold.duration_min - HOUR : sold.duration_min;
  return withPaidMinutes(config, sold, isPaidByMinutes(sold) ? sold.paid_minutes! : usual);
}

/** Whatever else a package costs by must follow: its paid minutes, and the price of its class. */
export function withPackageFields(
  config: Prices,
  sold: RentalPackage,
  fields: Partial<RentalPackage>,
): RentalPackage {
  const next = { ...sold, ...fields };
  next.duration_min = Math.max(LEAST_MINUTES, next.duration_min);
  if (!isPaidByMinutes(next)) return next;
  // Tickets are sold one by one, each at its own price.
  return next.kind === 'ticket' ? withFixedPrice(next) : withPaidMinutes(config, next, next.paid_minutes!);
}
