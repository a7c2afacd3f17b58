import type { RentalPriceWindow } from '../types.ts';

/** Whether a window sets a price; others mark their hours as closed. */
export function isPriced(window: RentalPriceWindow): boolean {
  return window.kind === 'price';
}

/** Whether a window goes by the weekday and not by holidays. */
export function isRegular(window: RentalPriceWindow): boolean {
  return !window.is_holiday && !window.is_holiday_eve;
}

export function rentalSameWindow(a: RentalPriceWindow, b: RentalPriceWindow): boolean {
  return a === b || (samePrice(a, b) && a.days === b.days && sameHours(a, b));
}

export function sameHours(a: RentalPriceWindow, b: RentalPriceWindow): boolean {
  return a.start_min === b.start_min && a.end_min === b.end_min;
}

/** Whether two windows differ at most in when they apply. */
export function samePrice(a: RentalPriceWindow, b: RentalPriceWindow): boolean {
  return (
    a.name === b.name &&
    a.kind === b.kind &&
    a.price_per_hour === b.price_per_hour &&
    (a.member_price_per_hour ?? null) === (b.member_price_per_hour ?? null) &&
    (a.price_manual ?? false) === (b.price_manual ?? false) &&
    (a.member_manual ?? false) === (b.member_manual ?? false) &&
    a.is_holiday === b.is_holiday &&
    a.is_holiday_eve === b.is_holiday_eve
  );
}
