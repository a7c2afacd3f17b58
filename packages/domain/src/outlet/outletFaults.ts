/*
 * Checks a change to an outlet and returns the names of the fields to refuse; an empty list means
 * none. `CHECKS` holds a predicate for each field it knows, which runs if the change has a value
 * for that field. Opening hours are then judged as a pair, with the change laid over what was
 * there before. A field without a predicate passes unchecked.
 */
import type { ChargingOutlet } from '../bill/outletCharges.ts';
import { SALES_PLATFORMS } from './salesPlatforms.ts';

/** What people type about an outlet, and what devices send of it. */
export interface EditedOutlet extends ChargingOutlet {
  name?: string;
  phone?: string;
  address_line1?: string;
  opens_at?: string;
  closes_at?: string;
  day_end_cutoff_time?: string;
  timezone?: string;
  sales_platforms?: string[];
}

export const OUTLET_TEXT_MAX = { name: 200, phone: 32, address_line1: 200 } as const;

export const ORDER_TYPES: readonly string[] = ['delivery', 'dine_in', 'takeaway'];

/**
 * "23:59" and "04:00:00" pass; "24:00" and "7:30" don't.
 */
const isTime = (text: string) => /^([01]\d|2[0-3]):[0-5]\d(:[0-5]\d)?$/.test(text);
const isOpeningTime = (text: string) => text === '' || isTime(text);
/**
 * The pattern keeps signs, blanks and exponents away from `Number`, which would accept them.
 * "11.005" fails by its third decimal, "100.01" by the range.
 */
const isRate = (text: string) => /^\d{1,3}(\.\d{1,2})?$/.test(text) && Number(text) <= 100;
const atMost = (length: number) => (text: string) => text.trim().length <= length;
/**
 * A set drops duplicates, so a smaller size gives them away. An empty list passes.
 */
const areEachOnce = (known: readonly string[]) => (list: string[]) =>
  new Set(list).size === list.length && list.every((one) => known.includes(one));

function isTimeZone(name: string): boolean {
  try {
    // The constructor throws a RangeError for a zone it doesn't know. The formatter itself is not
    // used further.
    return Boolean(new Intl.DateTimeFormat('en', { timeZone: name }));
  } catch {
    return false;
  }
}

const CHECKS: { [Field in keyof EditedOutlet]?: (value: NonNullable<EditedOutlet[Field]>) => boolean } = {
  name: (name) => name.trim() !== '' && atMost(OUTLET_TEXT_MAX.name)(name),
  phone: atMost(OUTLET_TEXT_MAX.phone),
  address_line1: atMost(OUTLET_TEXT_MAX.address_line1),
  opens_at: isOpeningTime,
  closes_at: isOpeningTime,
  day_end_cutoff_time: isTime,
  timezone: isTimeZone,
  ppn_rate: isRate,
  pb1_rate: isRate,
  ppn_bm_rate: isRate,
  default_service_charge_pct: isRate,
  pb1_off_order_types: areEachOnce(ORDER_TYPES),
  service_off_order_types: areEachOnce(ORDER_TYPES),
  pb1_off_platforms: areEachOnce(SALES_PLATFORMS),
  service_on_platforms: areEachOnce(SALES_PLATFORMS),
  sales_platforms: areEachOnce(SALES_PLATFORMS),
};

/** The fields of a change that can't be true of any outlet. `before` is what it changes. */
export function outletFaults(change: EditedOutlet, before: EditedOutlet): string[] {
  const wrong = Object.entries(CHECKS)
    .filter(([field, isRight]) => {
      const value = change[field as keyof EditedOutlet];
      // Undefined means that the change leaves the field alone. The cast is needed because
      // `Object.entries` loses which predicate belongs to which type of value.
      return value !== undefined && !(isRight as (value: unknown) => boolean)(value);
    })
    .map(([field]) => field);
  const { opens_at = '', closes_at = '' } = { ...before, ...change };
  // A change of the name, say, isn't blamed for hours that were already half filled in.
  const changesHours = change.opens_at !== undefined || change.closes_at !== undefined;
  // Both or neither: an outlet that opens and never closes would end no day.
  const isHalf = changesHours && (opens_at === '') !== (closes_at === '');
  // Where an hour was refused by itself, the pair isn't reported as well; this also keeps a field
  // from being named twice.
  return isHalf && !wrong.includes('opens_at') && !wrong.includes('closes_at')
    ? [...wrong, 'opens_at', 'closes_at']
    : wrong;
}
