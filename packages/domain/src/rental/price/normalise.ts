/*
 * Turns a session's input into one complete form and throws RentalPriceError for input that can't
 * be priced. normaliseSession fills the gaps of every snapshot, takes the first one's rules for
 * the length check, and sorts the events. checkPrices and checkEvents take its result, so they can
 * only run after it.
 */
import { DEFAULT_OUTLET_OFFSET_MIN } from '../../schedule/outletOffset.ts';
import {
  type RentalKuotaLot,
  type RentalPackageItem,
  type RentalPackageTerms,
  RentalPriceError,
  type RentalRules,
  type RentalSessionInput,
  type RentalSnapshot,
} from '../types.ts';
import { inTimeOrder } from './pauses.ts';

/** A session's input with nothing left out and its events in time order. */
export interface PricedSession extends Required<RentalSessionInput> {
  /** The terms of the first unit, whose rules hold for the whole session. */
  first: RentalSnapshot;
  package: (RentalPackageTerms & { salesDays: number | null; items: RentalPackageItem[] }) | null;
  kuota: (RentalKuotaLot & { windowDays: number | null })[];
}

export function normaliseSession(input: RentalSessionInput): PricedSession {
  const snapshots = (input.snapshots ?? []).map(rentalNormaliseSnapshot);
  const [first] = snapshots;
  // The first snapshot supplies the rules for the whole session, so a session without one can't be
  // priced.
  if (!first) throw new RentalPriceError('rental_config_invalid');
  const terms = input.package;
  checkLengths(input, first.rules);
  // The input is spread first, so that the filled-in values below it replace missing ones.
  return {
    ...input,
    first,
    snapshots,
    events: inTimeOrder(input.events ?? []),
    package: terms ? { ...terms, salesDays: terms.salesDays ?? null, items: terms.items ?? [] } : null,
    kuota: (input.kuota ?? []).map((lot) => ({ ...lot, windowDays: lot.windowDays ?? null })),
    openTableChargePerHour: input.openTableChargePerHour ?? null,
    memberAtStart: input.memberAtStart ?? false,
    waiveTimeupGap: input.waiveTimeupGap ?? false,
  };
}

/** Nobody plays for more than a year. */
const LONGEST_MINUTES = 366 * 24 * 60;

/** Prices are worked out minute by minute, and the server prices for everybody: an endless length would stop them all. */
function checkLengths(
  { startedAt, until, package: terms, events = [] }: RentalSessionInput,
  { roundingMinutes, minimumMinutes, graceMinutes }: RentalRules,
): void {
  // Events come straight from the input here, and `until - startedAt` is in seconds, so it is
  // divided by 60 to compare with the other lengths.
  const minutes = [
    ...[(until - startedAt) / 60, terms?.durationMin ?? 0, roundingMinutes, minimumMinutes, graceMinutes],
    ...events.map((event) => event.minutes ?? 0),
  ];
  // Asking whether every length is within the limit also refuses NaN, which a search for one above
  // the limit would let through. Negative lengths pass.
  if (!minutes.every((length) => length <= LONGEST_MINUTES))
    throw new RentalPriceError('rental_config_invalid');
}

/** Sessions outlive versions: what an older till didn't store means its plainest value. */
export function rentalNormaliseSnapshot(stored: Partial<RentalSnapshot>): RentalSnapshot {
  // Only null and undefined are replaced: a stored 0 or false is a choice and stays.
  return {
    unitId: stored.unitId ?? '',
    kelasId: stored.kelasId ?? '',
    utcOffsetMin: stored.utcOffsetMin ?? DEFAULT_OUTLET_OFFSET_MIN,
    dayCutoffMin: stored.dayCutoffMin ?? 0,
    windows: (stored.windows ?? []).map((window) => ({
      ...window,
      memberPricePerHour: window.memberPricePerHour ?? null,
      isHoliday: window.isHoliday ?? false,
      isHolidayEve: window.isHolidayEve ?? false,
    })),
    holidays: stored.holidays ?? [],
    pajakHiburanBp: stored.pajakHiburanBp ?? 0,
    pricesIncludeTax: stored.pricesIncludeTax ?? false,
    serviceOnTime: stored.serviceOnTime ?? false,
    serviceChargeBp: stored.serviceChargeBp ?? 0,
    rules: normaliseRules(stored.rules),
  };
}

function normaliseRules(stored: Partial<RentalRules> = {}): RentalRules {
  return {
    roundingMinutes: stored.roundingMinutes ?? 1,
    minimumMinutes: stored.minimumMinutes ?? 0,
    graceMinutes: stored.graceMinutes ?? 0,
    graceMode: stored.graceMode ?? '',
    crossingMode: stored.crossingMode ?? '',
    midnightMode: stored.midnightMode ?? '',
    timeupGap: stored.timeupGap ?? '',
    overtimeRate: stored.overtimeRate ?? '',
    memberAttach: stored.memberAttach ?? '',
    fnbTaxMode: stored.fnbTaxMode ?? '',
  };
}

/** A negative price would pay the guest for playing. */
export function checkPrices(session: PricedSession): void {
  // Covers the hourly and member prices of every window, the package with its items, and the open
  // table's charge.
  const prices = [
    ...session.snapshots.flatMap((snapshot) =>
      snapshot.windows.flatMap((window) => [window.pricePerHour, window.memberPricePerHour]),
    ),
    session.package?.price,
    ...(session.package?.items ?? []).map((item) => item.normalAmount),
    session.openTableChargePerHour,
  ];
  // A price that isn't set counts as 0 and passes.
  if (prices.some((price) => (price ?? 0) < 0)) throw new RentalPriceError('rental_config_invalid');
}

export function checkEvents({ startedAt, until, events, snapshots }: PricedSession): void {
  // A move must name a snapshot after the first: with two snapshots only index 1 will do. One
  // without an index falls back to 0 and is refused, so later lookups by index find their
  // snapshot.
  const sound =
    until >= startedAt &&
    events.every(
      ({ type, at, snapshotIndex = 0 }) =>
        at >= startedAt &&
        at <= until &&
        (type !== 'moved' || (snapshotIndex >= 1 && snapshotIndex < snapshots.length)),
    );
  if (!sound) throw new RentalPriceError('rental_events_invalid');
}
