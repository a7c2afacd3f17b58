import type { RentalPriceWindow } from '../types.ts';

/** The tariff of a class with one price all day; drafts saved earlier call it by its older name. */
export const RENTAL_FLAT_WINDOW_NAME = 'Semua jam';
export const RENTAL_LEGACY_FLAT_WINDOW_NAME = 'Tarif tetap';

export const WEEKDAYS = 31;
export const WEEKEND = 96;
export const EVERY_DAY = 127;

export function win(
  name: string,
  days: number,
  start_min: number,
  end_min: number,
  price_per_hour: number,
  is_holiday = false,
): RentalPriceWindow {
  return {
    name,
    kind: 'price',
    days: is_holiday ? EVERY_DAY : days,
    start_min,
    end_min,
    price_per_hour,
    member_price_per_hour: null,
    price_manual: false,
    member_manual: false,
    is_holiday,
    is_holiday_eve: false,
  };
}

export function flatWindow(pricePerHour: number): RentalPriceWindow {
  return win(RENTAL_FLAT_WINDOW_NAME, EVERY_DAY, 0, 0, pricePerHour);
}

/** The usual week: cheap days, dear evenings, and weekends and holidays above both. */
export function weekWindows(day: number, evening: number, weekend: number): RentalPriceWindow[] {
  return [
    win('Siang', WEEKDAYS, 600, 1020, day),
    win('Malam', WEEKDAYS, 1020, 120, evening),
    win('Akhir pekan', WEEKEND, 600, 120, weekend),
    win('Hari libur', EVERY_DAY, 0, 0, weekend, true),
  ];
}
