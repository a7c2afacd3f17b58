// Instants are epoch seconds, money is whole rupiah, rates are basis points, and a day mask holds
// one bit for each weekday, bit 0 for Monday.

/** A price window of a unit class as the configuration stores it. */
export interface RentalPriceWindow {
  name: string;
  /** "price" for a window that sets a price. */
  kind: string;
  days: number;
  start_min: number;
  end_min: number;
  price_per_hour: number;
  /** Null: members pay the normal price. */
  member_price_per_hour?: number | null;
  price_manual?: boolean;
  member_manual?: boolean;
  is_holiday: boolean;
  is_holiday_eve: boolean;
}

/** The same window as a session keeps it. */
export interface RentalTermsWindow {
  name: string;
  kind: string;
  days: number;
  startMin: number;
  endMin: number;
  pricePerHour: number;
  memberPricePerHour: number | null;
  isHoliday: boolean;
  isHolidayEve: boolean;
}

/** What a price window says about one instant. */
export interface RentalWindowHit {
  windowName: string;
  pricePerHour: number;
  memberPricePerHour: number | null;
  /** No window held the instant, so the price is a stand-in. */
  fallback: boolean;
}

/** The category's rules. A value that a rule doesn't know means its plainest behaviour. */
export interface RentalRules {
  roundingMinutes: number;
  minimumMinutes: number;
  graceMinutes: number;
  graceMode: string;
  /** "split", "higher", or the price at the start. */
  crossingMode: string;
  /** "start_day" keeps the whole session on the day it began; else every instant has its own day. */
  midnightMode: string;
  /** "free": nothing is charged between a ringing alarm and the staff's reaction. */
  timeupGap: string;
  /** "package_start": time after a package costs what the package's first minute cost. */
  overtimeRate: string;
  /** "whole": attaching a member counts for the whole session. */
  memberAttach: string;
  /** "category": food in a package is taxed like the time. */
  fnbTaxMode: string;
}

/** The pricing terms of one unit, frozen when a session starts on it or moves to it. */
export interface RentalSnapshot {
  unitId: string;
  kelasId: string;
  utcOffsetMin: number;
  dayCutoffMin: number;
  windows: RentalTermsWindow[];
  /** ISO dates of the confirmed holidays around the start. */
  holidays: string[];
  pajakHiburanBp: number;
  pricesIncludeTax: boolean;
  serviceOnTime: boolean;
  serviceChargeBp: number;
  rules: RentalRules;
}

export type RentalMode = 'open' | 'package' | 'open_table';

export interface RentalPackageItem {
  key: string;
  normalAmount: number;
  taxCode: string;
  taxBp: number;
  taxInclusive: boolean;
}

export interface RentalPackageTerms {
  price: number;
  durationMin: number;
  /** "window_only": the package holds only while its sales window is open. */
  crossingMode: string;
  salesDays?: number | null;
  salesStartMin: number;
  salesEndMin: number;
  items?: RentalPackageItem[];
}

/** The commercial terms of a session, frozen with the first snapshot. */
export interface RentalTerms {
  mode: 'open' | 'package';
  categoryId: string;
  packageId: string | null;
  packageName: string;
  package: RentalPackageTerms | null;
  packageItems: { key: string; itemVariantId: string; itemId: string }[];
  packagePaidMinutes?: number;
  minSpend: { amount: number; basis: string; nett: boolean } | null;
  openTableChargePerHour: number | null;
  maxPauseMinutes: number | null;
  warningMinutes: number;
  moveAcross: string;
  cutoffMode: string;
  ticket: { roundingMinutes: number; graceMinutes: number; otTicketOvertime: boolean };
  kuotaLotIds: string[];
  packageExtendMode?: string;
  addedTimeCharge?: string;
  addedTimeHeld?: true;
}

/** Prepaid minutes that a session may use up. */
export interface RentalKuotaLot {
  lotId: string;
  kelasId: string;
  minutesRemaining: number;
  valueRemaining: number;
  /** Null: every day. */
  windowDays?: number | null;
  windowStartMin: number;
  windowEndMin: number;
  /** "unusable": a session that leaves the lot's window can't use the lot at all. */
  crossing: string;
}

/** An event of a session as the price and the alarm read it; each type fills its own fields. */
export interface RentalSessionEvent {
  type: string;
  at: number;
  /** "moved" */
  snapshotIndex?: number;
  /** "alarm_set", "extended" */
  alarmAt?: number;
  /** "alarm_set" of a shortening: minutes taken off added blocks. */
  trims?: { of: string; minutes: number }[];
  /** "extended": the time is sold at once, as a "block" or as a further "package". */
  add?: string | null;
  minutes?: number;
  id?: string | null;
  /** "member_changed": whether a member is attached from now on. */
  member?: boolean;
}

export interface RentalSessionInput {
  mode: RentalMode;
  startedAt: number;
  /** The instant to price. */
  until: number;
  /** The session still runs, so its price can grow. */
  live: boolean;
  /** The terms of the first unit, then those of each unit moved to. */
  snapshots: RentalSnapshot[];
  events?: RentalSessionEvent[];
  package?: RentalPackageTerms | null;
  kuota?: RentalKuotaLot[];
  openTableChargePerHour?: number | null;
  memberAtStart?: boolean;
  waiveTimeupGap?: boolean;
}

export type RentalMinuteKind = 'paid' | 'kuota';

/** A run of billed minutes with the same unit, window and rate. */
export interface RentalSegment {
  unitId: string;
  kind: RentalMinuteKind;
  from: number;
  to: number;
  windowName: string;
  ratePerHour: number;
  member: boolean;
  billedMinutes: number;
  amount: number;
}

/** The money of one entertainment tax rate. */
export interface RentalTaxPart {
  bp: number;
  amount: number;
  service: number;
  tax: number;
  total: number;
}

export interface RentalTax {
  code: 'PAJAK_HIBURAN';
  bp: number;
  base: number;
  amount: number;
  inclusive: boolean;
}

export interface RentalPackagePart {
  price: number;
  timeShare: number;
  items: {
    key: string;
    amount: number;
    taxCode: string;
    taxBp: number;
    taxInclusive: boolean;
    tax: number;
  }[];
}

export type RentalNoteCode =
  'minimum' | 'added_block' | 'rounded' | 'after_alarm' | 'kuota' | 'outside_window';

/** A stretch [from, to), in seconds or in minutes of play. */
export type RentalSpan = [from: number, to: number];

/** Also what the till sends with a stop, so its names belong to the server's interface. */
export interface RentalPriceResult {
  activeSeconds: number;
  packageMinutesCovered: number;
  billedMinutes: number;
  minimumApplied: boolean;
  timeupGapSeconds: number;
  kuotaUsed: { lotId: string; minutes: number; value: number }[];
  packagePart: RentalPackagePart | null;
  packageCopies: number;
  coverage: RentalSpan[];
  segments: RentalSegment[];
  openAmount: number;
  timeSubtotal: number;
  serviceCharge: number;
  taxes: RentalTax[];
  timeTotal: number;
  openByBp: RentalTaxPart[];
  nextBlockAt: number | null;
  notes: { code: RentalNoteCode; minutes: number }[];
}

/** The failure of any rental rule; callers go by its code. */
export class RentalPriceError extends Error {
  override name = 'RentalPriceError';

  constructor(readonly code: string) {
    super(code);
  }
}

export type RentalConfigReason =
  | 'unit_not_rental'
  | 'unknown_reference'
  | 'not_fnb_outlet'
  | 'pajak_hiburan_missing'
  | 'package_other_kelas'
  | 'package_item_unpriced';

/** The configuration can't price a unit; says which of its fields is to blame. */
export class RentalConfigError extends RentalPriceError {
  override name = 'RentalConfigError';

  constructor(
    readonly reason: RentalConfigReason,
    readonly field: string,
  ) {
    super('rental_config_invalid');
  }
}
