import { rentalDayNumber, rentalISODate, rentalWeekday } from '../clock/rentalClock.ts';
import { rentalWindowAt } from '../clock/windowLookup.ts';
import type { RentalCategory, RentalConfig, RentalOutlet } from '../config.ts';
import { buildRentalSnapshot } from '../session/snapshot.ts';
import { rentalBaseKelasOf } from './kelasPrices.ts';
import { rentalTryPrice } from './tryPrice.ts';

export interface RentalRuleExample {
  /** 0 for Monday to 6 for Sunday. */
  weekday: number;
  startMin: number;
  minutes: number;
  /** What the session costs with each choice, by the text of its value. */
  amounts: Record<string, number>;
}

const EVENING = 19 * 60;
const WEDNESDAY = 2;
const FRIDAY = 4;
const DAY_S = 86_400;

interface Session {
  weekday: number;
  startMin: number;
  minutes: number;
}

/** Sessions that cost something else with another choice. Rules that aren't here don't change a plain session's price. */
const SESSIONS: Partial<Record<keyof RentalCategory, Session>> = {
  rounding_minutes: { weekday: WEDNESDAY, startMin: EVENING, minutes: 97 },
  minimum_minutes: { weekday: WEDNESDAY, startMin: EVENING, minutes: 25 },
  grace_minutes: { weekday: WEDNESDAY, startMin: EVENING, minutes: 64 },
  midnight_mode: { weekday: FRIDAY, startMin: 23 * 60, minutes: 180 },
  prices_include_tax: { weekday: WEDNESDAY, startMin: EVENING, minutes: 120 },
};

/**
 * What a session would cost with each choice of a category's rule, at the category's own prices. Null where the choices
 * make no difference to what guests pay.
 */
export function rentalRuleExamples(
  config: RentalConfig,
  outlet: RentalOutlet,
  categoryId: string,
  rule: keyof RentalCategory,
  values: readonly unknown[],
  nowSec: number,
): RentalRuleExample | null {
  const kelas = rentalBaseKelasOf(config, categoryId);
  const session =
    rule === 'crossing_mode' ? acrossTariffs(config, outlet, kelas?.id, nowSec) : SESSIONS[rule];
  if (!kelas || !session) return null;
  const { weekday, startMin, minutes } = session;
  const startSec = ordinaryDay(config, outlet, weekday, nowSec) + startMin * 60;
  const amounts: Record<string, number> = {};
  for (const value of values) {
    const categories = config.categories.map((each) =>
      each.id === categoryId ? { ...each, [rule]: value } : each,
    );
    const trial = { outletId: outlet.id, kelasId: kelas.id, startSec, minutes, member: false };
    const priced = rentalTryPrice({ ...config, categories }, trial);
    if (priced.ok) amounts[String(value)] = priced.result.timeTotal;
  }
  return new Set(Object.values(amounts)).size > 1 ? { weekday, startMin, minutes, amounts } : null;
}

/** The first instant of the next such weekday that neither is a holiday nor goes before one. */
function ordinaryDay(config: RentalConfig, outlet: RentalOutlet, weekday: number, nowSec: number): number {
  const holidays = new Set(config.holidays.map(({ date }) => date));
  let day = rentalDayNumber(nowSec, outlet.utc_offset_min, 0) + 1;
  while (
    rentalWeekday(day) !== weekday ||
    holidays.has(rentalISODate(day)) ||
    holidays.has(rentalISODate(day + 1))
  ) {
    day += 1;
  }
  return day * DAY_S - outlet.utc_offset_min * 60;
}

/** Two hours of which the first half hour belongs to another tariff than the rest. */
function acrossTariffs(
  config: RentalConfig,
  outlet: RentalOutlet,
  kelasId: string | undefined,
  nowSec: number,
): Session | null {
  if (!kelasId) return null;
  const unit = {
    table_id: 'example',
    outlet_id: outlet.id,
    kelas_id: kelasId,
    code: '',
    maintenance_at: null,
  };
  const start = ordinaryDay(config, outlet, WEDNESDAY, nowSec);
  const snapshot = buildRentalSnapshot({ ...config, units: [unit] }, unit.table_id, start);
  const priceAt = (minute: number) =>
    rentalWindowAt(snapshot, 'calendar_day', start, start + minute * 60).pricePerHour;
  for (let minute = 11 * 60; minute < 23 * 60; minute += 30) {
    if (priceAt(minute) !== priceAt(minute - 30)) {
      return { weekday: WEDNESDAY, startMin: minute - 30, minutes: 120 };
    }
  }
  return null;
}
