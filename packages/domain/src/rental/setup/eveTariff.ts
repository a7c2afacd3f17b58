import { isPriced, isRegular } from '../clock/priceWindow.ts';
import { rentalClockInRange } from '../clock/rentalClock.ts';
import type { RentalPriceWindow } from '../types.ts';

const EVENING = 17 * 60;
const EVERY_DAY = 127;

/** The tariff that the evenings before holidays are billed at; null for that of their weekday. */
export const rentalEveTariffOf = (windows: readonly RentalPriceWindow[]): string | null =>
  windows.find((window) => window.is_holiday_eve)?.name ?? null;

/** Bills the evenings before holidays, from five o'clock on, at a tariff; null gives them back to their weekday. */
export function rentalWithEveTariff(
  windows: readonly RentalPriceWindow[],
  name: string | null,
): RentalPriceWindow[] {
  const others = windows.filter((window) => !window.is_holiday_eve);
  const model = others.find((window) => window.name === name && isPriced(window) && isRegular(window));
  if (!model) return others;
  const { start_min, end_min } = model;
  const runsOn = rentalClockInRange(start_min, end_min, EVENING) && end_min !== EVENING;
  return [
    ...others,
    {
      ...model,
      days: EVERY_DAY,
      start_min: EVENING,
      end_min: runsOn ? end_min : 0,
      is_holiday: false,
      is_holiday_eve: true,
    },
  ];
}
