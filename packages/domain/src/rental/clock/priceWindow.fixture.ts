import type { RentalPriceWindow } from '../types.ts';

/** 40,000 an hour, all day, every day. */
export function aPriceWindow(fields: Partial<RentalPriceWindow> = {}): RentalPriceWindow {
  return {
    name: 'Siang',
    kind: 'price',
    days: 127,
    start_min: 0,
    end_min: 0,
    price_per_hour: 40_000,
    member_price_per_hour: null,
    price_manual: false,
    member_manual: false,
    is_holiday: false,
    is_holiday_eve: false,
    ...fields,
  };
}

/** The window of a clock text such as "10:00-02:00". */
export function at(range: string, fields: Partial<RentalPriceWindow> = {}): RentalPriceWindow {
  const [start_min, end_min] = minutesOf(range);
  return aPriceWindow({ start_min, end_min, ...fields });
}

export function minutesOf(range: string): [number, number] {
  const [from = 0, to = 0] = range.split('-').map((clock) => {
    const [hours = 0, minutes = 0] = clock.split(':').map(Number);
    return hours * 60 + minutes;
  });
  return [from, to];
}

/** Opening hours, one text a weekday from Monday; an empty text is a closed day, one text alone counts for all. */
export function openHours(...ranges: string[]) {
  return [1, 2, 3, 4, 5, 6, 7].map((weekday) => {
    const range = ranges.length === 1 ? ranges[0] : ranges[weekday - 1];
    const [open_min, close_min] = minutesOf(range || '10:00-22:00');
    return { weekday, open_min, close_min, closed: !range };
  });
}
