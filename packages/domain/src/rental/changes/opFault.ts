/*
 * Checks one operation on its own and returns the first fault found, or null. Each kind of
 * operation has a chain of small checks joined by `??`, so their order decides which fault is
 * reported when several apply. Names come first where there is one, then plain values, and then
 * the rules that compare values with each other, such as overlapping windows.
 */
import { dayOfISO } from '../../schedule/calendarDay.ts';
import { holdsMinute } from '../clock/priceRow.ts';
import { isRegular } from '../clock/priceWindow.ts';
import { MINUTES_PER_DAY, rentalDayInMask } from '../clock/rentalClock.ts';
import type { RentalCategory, RentalConfigOp, RentalOutletHours, RentalPackage } from '../config.ts';
import type { RentalPriceWindow } from '../types.ts';
import { RENTAL_RULE_CHOICES, RENTAL_RULE_RANGES } from './ruleValues.ts';

export type RentalFaultReason =
  | 'unknown_reference'
  | 'value_out_of_range'
  | 'enum_invalid'
  | 'required'
  | 'name_required'
  | 'name_too_long'
  | 'negative_price'
  | 'hours_incomplete'
  | 'window_overlap'
  | 'price_gap'
  | 'price_rules'
  | 'pajak_hiburan_missing'
  | 'not_fnb_outlet'
  | 'duplicate_name';

export interface RentalFault {
  reason: RentalFaultReason;
  /** What it is about: a name, and a weekday from 1 for Monday with a minute of the day. */
  detail?: { code?: string; weekday?: number; minute?: number };
}

export const RENTAL_NAME_MAX = 60;

/** What is wrong with an operation by itself, whatever the configuration holds. */
export function rentalOpFault({ op, data }: RentalConfigOp): RentalFault | null {
  // Removals, outlet settings and units fall through to the default: nothing about them is judged
  // here.
  switch (op) {
    case 'category.put':
      return nameFault(data.name) ?? rulesFault(data);
    case 'kelas.put':
      return nameFault(data.name) ?? windowsFault(data.windows);
    case 'package.put':
      return nameFault(data.name) ?? packageFault(data);
    case 'kuota_product.put':
      return (
        nameFault(data.name) ?? priceFault(data.price) ?? rangeFault('minutes', data.minutes, 1, 600_000)
      );
    case 'holiday.put':
      return (
        nameFault(data.name) ?? (dayOfISO(data.date) === null ? fault('value_out_of_range', 'date') : null)
      );
    case 'outlet_hours.put':
      return hoursFault(data.hours);
    case 'outlet_tax.put':
      return rangeFault('pajak_hiburan_bp', data.pajak_hiburan_bp, 0, 10_000);
    default:
      return null;
  }
}

/**
 * `detail` is left out altogether when there is no code, instead of being present as undefined.
 */
const fault = (reason: RentalFaultReason, code?: string): RentalFault => ({
  reason,
  ...(code !== undefined && { detail: { code } }),
});

/**
 * Blank is judged after trimming, but the length counts the name as given, spaces included: 60
 * characters pass and 61 don't.
 */
function nameFault(name: string): RentalFault | null {
  if (name.trim() === '') return fault('name_required');
  return name.length > RENTAL_NAME_MAX ? fault('name_too_long', name) : null;
}

const priceFault = (price: number) => (price < 0 ? fault('negative_price') : null);

/**
 * Both ends are allowed. Fractions and NaN fail the integer test, so they are reported as out of
 * range too.
 */
const rangeFault = (field: string, value: number, least: number, most: number) =>
  Number.isInteger(value) && value >= least && value <= most ? null : fault('value_out_of_range', field);

function rulesFault(category: RentalCategory): RentalFault | null {
  for (const [rule, choices] of Object.entries(RENTAL_RULE_CHOICES)) {
    const value = category[rule as keyof typeof RENTAL_RULE_CHOICES];
    // A rule that is null or missing passes, here and in the ranges below; only a value that was
    // set is judged.
    if (value != null && !(choices as readonly string[]).includes(value)) return fault('enum_invalid', rule);
  }
  for (const [rule, [least, most]] of Object.entries(RENTAL_RULE_RANGES)) {
    const value = category[rule as keyof typeof RENTAL_RULE_RANGES];
    const found = value == null ? null : rangeFault(rule, value, least, most);
    if (found) return found;
  }
  return null;
}

function packageFault(sold: RentalPackage): RentalFault | null {
  const { paid_minutes, duration_min, price } = sold;
  // Zero counts as missing in this mode and gives 'required'. In another mode a zero gets as far
  // as the last check below and is out of range. That check uses `duration_min` as its upper end,
  // so the duration must have passed first: with 120 minutes, 120 paid minutes pass and 150 don't.
  if (sold.price_mode === 'paid_minutes' && !paid_minutes) return fault('required', 'paid_minutes');
  return (
    priceFault(price) ??
    rangeFault('duration_min', duration_min, 1, 10_080) ??
    (paid_minutes == null ? null : rangeFault('paid_minutes', paid_minutes, 1, duration_min))
  );
}

function hoursFault(hours: readonly RentalOutletHours[]): RentalFault | null {
  // No hours at all: it never closes.
  const weekdays = new Set(hours.map(({ weekday }) => weekday));
  // Both counts are needed: seven rows with Monday twice and no Sunday have the right length but
  // only six weekdays.
  return hours.length > 0 && (hours.length !== 7 || weekdays.size !== 7) ? fault('hours_incomplete') : null;
}

function windowsFault(windows: readonly RentalPriceWindow[]): RentalFault | null {
  for (const { name, price_per_hour, member_price_per_hour } of windows) {
    // A missing member price is checked as 0, which passes, as only prices below zero are faults.
    const found = nameFault(name) ?? priceFault(price_per_hour) ?? priceFault(member_price_per_hour ?? 0);
    if (found) return found;
  }
  return overlapOf(windows);
}

/** Two windows for the same minute: nobody could tell what a guest pays. */
function overlapOf(windows: readonly RentalPriceWindow[]): RentalFault | null {
  const regular = windows.filter(isRegular);
  // Days count from 0 for Monday here, as in the day mask; the fault adds 1.
  const weekdays = [0, 1, 2, 3, 4, 5, 6].map((day) =>
    regular.filter((window) => rentalDayInMask(window.days, day)),
  );
  // With Monday windows 10:00-17:00 and 16:00-20:00, only the first holds minute 600 but both hold
  // 960, so the fault names weekday 1 and minute 960. The result is compared with undefined
  // because an overlap at midnight is minute 0.
  for (const [day, ofDay] of weekdays.entries()) {
    // Windows that overlap do so where one of them begins.
    const minute = ofDay
      .map(({ start_min }) => start_min % MINUTES_PER_DAY)
      .find((start) => ofDay.filter((window) => holdsMinute(window, start)).length > 1);
    if (minute !== undefined) return { reason: 'window_overlap', detail: { weekday: day + 1, minute } };
  }
  return null;
}
