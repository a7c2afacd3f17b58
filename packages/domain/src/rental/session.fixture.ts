/*
 * Builds session input from defaults that a test overrides in part. aSession uses aSnapshot, which
 * uses aWindow, and wib gives the start. The three builders spread their overrides last, so a
 * given field replaces the default whole.
 */
import type { RentalSessionInput, RentalSnapshot, RentalTermsWindow } from './types.ts';

/** Sessions for tests: a table in Jakarta, billed by the minute at 30,000 an hour, round the clock. */
export function aSession({
  rules,
  ...over
}: Partial<RentalSessionInput> & { rules?: Partial<RentalSnapshot['rules']> } = {}): RentalSessionInput {
  // Settled before the object is built, so that the default end stays an hour after a start the
  // caller gives.
  const startedAt = over.startedAt ?? wib('2026-03-07 19:00');
  // Passing `snapshots` discards the one built here, and `rules` with it.
  return {
    mode: 'open',
    startedAt,
    until: startedAt + 3600,
    live: false,
    snapshots: [aSnapshot({ rules: { ...aSnapshot().rules, ...rules } })],
    ...over,
  };
}

export function aSnapshot(over: Partial<RentalSnapshot> = {}): RentalSnapshot {
  return {
    unitId: 'table-1',
    kelasId: 'regular',
    utcOffsetMin: 420,
    dayCutoffMin: 240,
    windows: [aWindow('Normal', 30_000)],
    holidays: [],
    pajakHiburanBp: 0,
    pricesIncludeTax: false,
    serviceOnTime: false,
    serviceChargeBp: 0,
    rules: {
      roundingMinutes: 1,
      minimumMinutes: 0,
      graceMinutes: 0,
      graceMode: '',
      crossingMode: 'split',
      midnightMode: 'start_day',
      timeupGap: 'bill',
      overtimeRate: 'window',
      memberAttach: 'from_now',
      fnbTaxMode: 'item',
    },
    ...over,
  };
}

export function aWindow(
  name: string,
  pricePerHour: number,
  fromHour = 0,
  toHour = 0,
  over: Partial<RentalTermsWindow> = {},
): RentalTermsWindow {
  return {
    name,
    kind: 'price',
    days: 127,
    startMin: fromHour * 60,
    endMin: toHour * 60,
    pricePerHour,
    memberPricePerHour: null,
    isHoliday: false,
    isHolidayEve: false,
    ...over,
  };
}

/** The epoch second of a wall clock time in Jakarta, such as "2026-03-07 19:00". */
export function wib(text: string): number {
  // The fixed +07:00 makes the result independent of the machine's time zone: 19:00 here is 12:00
  // UTC.
  return Date.parse(`${text.replace(' ', 'T')}:00+07:00`) / 1000;
}
