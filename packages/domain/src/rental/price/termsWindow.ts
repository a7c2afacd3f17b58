import type { RentalPriceWindow, RentalTermsWindow } from '../types.ts';

/** A stored price window as sessions and rules of prices read it. */
export const termsWindow = (window: RentalPriceWindow): RentalTermsWindow => ({
  name: window.name,
  kind: window.kind,
  days: window.days,
  startMin: window.start_min,
  endMin: window.end_min,
  pricePerHour: window.price_per_hour,
  memberPricePerHour: window.member_price_per_hour ?? null,
  isHoliday: window.is_holiday,
  isHolidayEve: window.is_holiday_eve,
});
