/*
 * Holds the classes, prices, packages and rules that a new kind of rental starts with. Small
 * builders fill in what templates share, so an entry spells out little more than its differences.
 * Classes and packages refer to each other by short keys that hold only within one template; a
 * draft puts the kind in front of them. Kinds without an entry get the one named "other".
 */
import { lookUp } from '../../money/lookUp.ts';
import type { RentalCategory } from '../config.ts';
import type { RentalPriceWindow } from '../types.ts';
import { flatWindow, WEEKDAYS, weekWindows } from './templateWindow.ts';

/**
 * A class either has its own `windows` or leaves them empty and sets `follows`.
 */
export interface RentalTemplateKelas {
  key: string;
  name: string;
  windows: RentalPriceWindow[];
  /** Takes the prices of another class of the template, plus an offset. */
  follows?: { key: string; offset: number };
}

/**
 * Carries no price: only the length, the hours of sale and what comes with it.
 */
export interface RentalTemplatePackage {
  key: string;
  kind: string;
  kelasKey: string;
  name: string;
  durationMin: number;
  salesDays: number | null;
  salesStartMin: number;
  salesEndMin: number;
  /** Food and drink that comes with it, by name. */
  itemNames: string[];
  /**
   * Minutes that are charged out of `durationMin`: 120 of 180 for three hours at the price of two.
   */
  paidMin?: number;
}

/**
 * `Required` forces a value for each optional rule too, so the plan can lay the owner's rules over
 * a complete set. The plan adds the id, kind and name itself.
 */
export type RentalCategoryRules = Required<Omit<RentalCategory, 'id' | 'kind' | 'name' | 'image_key'>>;

export interface RentalTemplate {
  name: string;
  /**
   * How many units are proposed for the kind at first.
   */
  defaultCount: number;
  /** Units are called by it and a number. */
  unitPrefix: string;
  /** The regular class, and for some kinds a better one. */
  kelas: [RentalTemplateKelas, ...RentalTemplateKelas[]];
  packages: RentalTemplatePackage[];
  category: RentalCategoryRules;
}

/**
 * Saved drafts hold these inside keys such as "billiard:vip"; after a change here, older drafts
 * would no longer match the templates.
 */
const REGULAR = 'reguler';
const VIP = 'vip';

/**
 * Billiard uses this very object and the other kinds spread it, so a change here reaches each
 * template that doesn't override the field. Copy it before altering a value for one kind.
 */
const rules: RentalCategoryRules = {
  prices_include_tax: 'tenant',
  rounding_minutes: 15,
  minimum_minutes: 60,
  grace_minutes: 5,
  grace_mode: 'each_period',
  crossing_mode: 'split',
  midnight_mode: 'start_day',
  timeup_gap: 'bill',
  overtime_rate: 'window',
  member_attach: 'from_now',
  fnb_tax_mode: 'item',
  service_on_time: false,
  min_spend_amount: null,
  min_spend_basis: 'bill',
  min_spend_nett: false,
  ot_table_charge_per_hour: null,
  ot_ticket_grace_minutes: 5,
  ot_ticket_overtime: true,
  max_pause_minutes: 30,
  warning_minutes: 10,
  move_across: 'same_category',
  cutoff_mode: 'keep_running',
  package_extend_mode: 'choose',
  added_time_charge: 'played',
  dirty_after_stop: 'never',
  dirty_after_stop_minutes: null,
  no_bill_mode: 'auto',
};

/**
 * The windows stay empty because prices come from the regular class. Billiard's evening at 45,000
 * with an offset of 20,000 makes 65,000 an hour.
 */
const vip = (offset: number): RentalTemplateKelas => {
  return { key: VIP, name: 'VIP', windows: [], follows: { key: REGULAR, offset } };
};

/**
 * Takes hours but stores minutes, so 3 becomes 180. `fields` is spread last and can replace any
 * default, including the regular class and the sale times.
 */
function timePackage(
  key: string,
  name: string,
  hours: number,
  fields: Partial<RentalTemplatePackage> = {},
): RentalTemplatePackage {
  return {
    key,
    kind: 'table',
    kelasKey: REGULAR,
    name,
    durationMin: hours * 60,
    salesDays: null,
    salesStartMin: 0,
    salesEndMin: 0,
    itemNames: [],
    ...fields,
  };
}

/**
 * From 10:00 to 17:00 on weekdays, the same span as the "Siang" window of `weekWindows`. Keep the
 * two in step, or the daytime package would be sold at evening prices.
 */
const beforeEvening = { salesDays: WEEKDAYS, salesStartMin: 600, salesEndMin: 1020 };

/** What a new kind of rental starts with. "other" serves every kind without a template of its own. */
export const RENTAL_TEMPLATES: Readonly<Record<string, RentalTemplate>> & { other: RentalTemplate } = {
  billiard: {
    name: 'Biliar',
    defaultCount: 6,
    unitPrefix: 'Meja',
    kelas: [{ key: REGULAR, name: 'Reguler', windows: weekWindows(35_000, 45_000, 50_000) }, vip(20_000)],
    packages: [
      timePackage('siang', 'Paket siang 2 jam', 2, beforeEvening),
      timePackage('minum', 'Paket 2 jam + 2 es teh', 2, { itemNames: ['Es teh', 'Es teh'] }),
      timePackage('bayar2', 'Main 3 jam bayar 2', 3, { paidMin: 120 }),
      timePackage('vip', 'Paket VIP 3 jam', 3, { kelasKey: VIP }),
    ],
    category: rules,
  },
  mahjong: {
    name: 'Mahjong',
    defaultCount: 4,
    unitPrefix: 'Mahjong',
    kelas: [{ key: REGULAR, name: 'Reguler', windows: [flatWindow(50_000)] }, vip(25_000)],
    packages: [timePackage('4jam', 'Paket 4 jam', 4), timePackage('8jam', 'Paket 8 jam', 8)],
    category: { ...rules, rounding_minutes: 30 },
  },
  console: {
    name: 'Konsol',
    defaultCount: 6,
    unitPrefix: 'TV',
    kelas: [{ key: REGULAR, name: 'Reguler', windows: [flatWindow(15_000)] }, vip(10_000)],
    packages: [
      timePackage('3jam', 'Paket 3 jam', 3),
      timePackage('bayar4', 'Main 5 jam bayar 4', 5, { paidMin: 240 }),
    ],
    category: { ...rules, warning_minutes: 5 },
  },
  karaoke: {
    name: 'Karaoke',
    defaultCount: 5,
    unitPrefix: 'Ruang',
    kelas: [{ key: REGULAR, name: 'Reguler', windows: weekWindows(75_000, 110_000, 125_000) }, vip(75_000)],
    packages: [
      timePackage('siang', 'Paket siang 3 jam', 3, beforeEvening),
      timePackage('camilan', 'Paket 2 jam + kentang goreng', 2, { itemNames: ['Kentang goreng'] }),
      timePackage('vip', 'Paket VIP 3 jam', 3, { kelasKey: VIP }),
    ],
    category: { ...rules, rounding_minutes: 30, dirty_after_stop: 'minutes', dirty_after_stop_minutes: 10 },
  },
  other: {
    name: 'Sewa',
    defaultCount: 1,
    unitPrefix: 'Unit',
    kelas: [{ key: REGULAR, name: 'Reguler', windows: [flatWindow(50_000)] }],
    packages: [timePackage('2jam', 'Paket 2 jam', 2)],
    category: { ...rules, rounding_minutes: 30 },
  },
};

/**
 * Never comes back empty: a kind such as "darts" gets the "other" template, with one unit at
 * 50,000 an hour.
 */
export function rentalTemplate(kind: string): RentalTemplate {
  return lookUp(RENTAL_TEMPLATES, kind) ?? RENTAL_TEMPLATES.other;
}
