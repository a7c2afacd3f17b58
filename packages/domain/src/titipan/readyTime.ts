import { lineTurnaroundMinutes, type TurnaroundOption } from '../money/lineTurnaround.ts';
import { utcOffsetOf } from '../schedule/outletOffset.ts';
import { titipanReadyAt } from './titipanReadyAt.ts';

/** Work on a ticket, with how long it takes. */
export interface Work {
  name: string;
  minutes: number | null;
  options: readonly TurnaroundOption[];
}

export interface ShopTimes {
  opensAt: string | null;
  closesAt: string | null;
  utcOffsetMin: number;
}

/** Two empty hours say that it never closes; missing ones, that nobody has said. */
export function shopTimesOf(
  outlet: { opens_at?: string | undefined; closes_at?: string | undefined } & Parameters<
    typeof utcOffsetOf
  >[0],
): ShopTimes {
  const { opens_at, closes_at } = outlet;
  const isNeverClosed = opens_at === '' && closes_at === '';
  return {
    opensAt: isNeverClosed ? '00:00' : (opens_at ?? null),
    closesAt: isNeverClosed ? '00:00' : (closes_at ?? null),
    utcOffsetMin: utcOffsetOf(outlet),
  };
}

/** Where no item says how long it takes. */
export const USUAL_MINUTES = 2_880;

const timeOf = ({ minutes, options }: Work): number => lineTurnaroundMinutes(minutes, options).minutes ?? 0;

const readyAfter = (now: string, minutes: number, shop: ShopTimes): string =>
  titipanReadyAt(now, minutes, shop.opensAt, shop.closesAt, shop.utcOffsetMin);

/** What is promised when nobody picks a time: the slowest work decides. */
export const promisedAt = (work: readonly Work[], now: string, shop: ShopTimes): string =>
  readyAfter(now, Math.max(0, ...work.map(timeOf)) || USUAL_MINUTES, shop);

export interface TooEarly {
  name: string;
  minutes: number;
  needAt: string;
}

const slowestOf = (work: readonly Work[]): Work | null =>
  work.reduce<Work | null>((most, each) => (timeOf(each) > (most ? timeOf(most) : 0) ? each : most), null);

/** The work that can't be done by then, or null. */
export function readyTooEarly(
  work: readonly Work[],
  readyAt: string,
  now: string,
  shop: ShopTimes,
): TooEarly | null {
  const slowest = slowestOf(work);
  if (!slowest) return null;
  const minutes = timeOf(slowest);
  const needAt = readyAfter(now, minutes, shop);
  return Date.parse(readyAt) < Date.parse(needAt) ? { name: slowest.name, minutes, needAt } : null;
}

/** The option that makes an order ready sooner than it would be without any. */
export function readySoonerBy(work: readonly Work[]): { name: string; minutes: number } | null {
  const minutes = Math.max(0, ...work.map(timeOf)) || USUAL_MINUTES;
  const without = Math.max(0, ...work.map((each) => each.minutes ?? 0)) || USUAL_MINUTES;
  if (minutes >= without) return null;
  const found = work
    .map((each) => lineTurnaroundMinutes(each.minutes, each.options))
    .find((time) => time.byOption && time.minutes === minutes);
  return found?.byOption ? { name: found.byOption, minutes } : null;
}

/** The option that makes its own work faster, while the order waits for something slower as it does `without` options. */
export function fasterInVain(
  work: readonly Work[],
  without: readonly Work[],
): { name: string; slower: string } | null {
  const slowest = slowestOf(work);
  if (!slowest || without.some((each) => timeOf(each) > timeOf(slowest))) return null;
  const found = work
    .filter((each) => timeOf(each) < Math.min(each.minutes ?? USUAL_MINUTES, timeOf(slowest)))
    .map((each) => lineTurnaroundMinutes(each.minutes, each.options).byOption)
    .find((byOption) => byOption !== null);
  return found ? { name: found, slower: slowest.name } : null;
}
