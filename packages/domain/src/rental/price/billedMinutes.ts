import type { RentalSpan } from '../types.ts';
import { rentalAllocate } from './allocate.ts';
import type { Coverage } from './coverage.ts';
import type { PricedSession } from './normalise.ts';
import { rentalRoundMinutes } from './rounding.ts';
import { overlap, totalLength } from './spans.ts';
import type { PlayedMinute, Timeline } from './timeline.ts';

export interface Bill {
  coveredSeconds: number;
  /** Play that no package covers. */
  overtimeSeconds: number;
  minimumApplied: boolean;
  /** One entry for each billed minute; those never played repeat a minute that was. */
  minutes: PlayedMinute[];
  /** The billed minutes that were played. */
  played: PlayedMinute[];
  /** Minutes billed because they were sold ahead, though not played yet. */
  addedBlockMinutes: number;
}

export function billMinutes(session: PricedSession, timeline: Timeline, coverage: Coverage): Bill {
  const { activeSeconds } = timeline;
  const coveredSeconds = playedWithin(coverage.covered, activeSeconds);
  const free = { coveredSeconds, minimumApplied: false, addedBlockMinutes: 0 };
  if (!isCharged(session)) return { ...free, overtimeSeconds: 0, minutes: [], played: [] };

  const { roundingMinutes, graceMinutes, minimumMinutes } = session.first.rules;
  const round = (seconds: number) => rentalRoundMinutes(seconds, roundingMinutes, graceMinutes);
  const overtimeSeconds = activeSeconds - coveredSeconds;
  const played = outsideOf(coverage.covered, timeline.minutes);

  const rounded = round(overtimeSeconds);
  const belowMinimum = overtimeSeconds < minimumMinutes * 60 || rounded < minimumMinutes;
  const minimumApplied = session.mode !== 'package' && belowMinimum;
  const billed = minimumApplied ? Math.max(rounded, minimumMinutes) : rounded;

  // Added blocks are sold whole, so only the time outside them is rounded.
  const blockMinutes = totalLength(coverage.blocks);
  const outsideBlocks = overtimeSeconds - playedWithin(coverage.blocks, activeSeconds);
  const billedWithBlocks = blockMinutes > 0 ? round(outsideBlocks) + blockMinutes : 0;
  if (billedWithBlocks > billed) {
    const all = [...played, ...minutesAhead(session, timeline, coverage.blocks)];
    return {
      ...free,
      overtimeSeconds,
      minutes: filled(all, billedWithBlocks, all.at(-1)!),
      played,
      addedBlockMinutes: Math.max(0, Math.min(billedWithBlocks, all.length) - played.length),
    };
  }

  const paid = played.slice(0, billed);
  const minutes =
    minimumApplied && activeSeconds > 0
      ? spreadMinimum(paid, billed - paid.length, session, timeline)
      : filled(paid, billed, { ...(played.at(-1) ?? neverPlayed(session)), snap: timeline.endSnap });
  return { ...free, overtimeSeconds, minimumApplied, minutes, played: paid };
}

/** An open table whose players buy tickets costs nothing itself, unless it has an hourly charge. */
export function isCharged({ mode, openTableChargePerHour }: PricedSession): boolean {
  return mode !== 'open_table' || openTableChargePerHour !== null;
}

/** The minutes of added blocks still ahead, at the instants they would be played if play went on now. */
function minutesAhead(
  { until }: PricedSession,
  { minutes, activeSeconds, endSnap }: Timeline,
  blocks: readonly RentalSpan[],
): PlayedMinute[] {
  return blocks.flatMap(([from, to]) => {
    const first = Math.max(from, minutes.length);
    return Array.from({ length: Math.max(0, to - first) }, (_, index) => {
      const at = until + (first + index) * 60 - activeSeconds;
      return { at, end: at + 60, snap: endSnap };
    });
  });
}

/** What is missing to the minimum is shared by the units in proportion to the play on each. */
function spreadMinimum(
  paid: readonly PlayedMinute[],
  missing: number,
  session: PricedSession,
  { secondsPerSnapshot }: Timeline,
): PlayedMinute[] {
  const shares = rentalAllocate(missing, secondsPerSnapshot);
  const lastOf = new Map(paid.map(({ snap }, index) => [snap, index]));
  const copies = (minute: PlayedMinute) => Array<PlayedMinute>(shares[minute.snap] ?? 0).fill(minute);
  const elsewhere = paid.at(-1) ?? neverPlayed(session);
  return [
    ...paid.flatMap((minute, index) =>
      lastOf.get(minute.snap) === index ? [minute, ...copies(minute)] : [minute],
    ),
    ...shares.flatMap((_, snap) => (lastOf.has(snap) ? [] : copies({ ...elsewhere, snap }))),
  ];
}

function neverPlayed({ startedAt }: PricedSession): PlayedMinute {
  return { at: startedAt, end: startedAt, snap: 0 };
}

function filled(minutes: readonly PlayedMinute[], length: number, filler: PlayedMinute): PlayedMinute[] {
  const missing = Math.max(0, length - minutes.length);
  return [...minutes.slice(0, length), ...Array<PlayedMinute>(missing).fill(filler)];
}

function outsideOf(runs: readonly RentalSpan[], minutes: readonly PlayedMinute[]): PlayedMinute[] {
  const [first, ...gaps] = [0, ...runs.map(([, to]) => to)].map((from, index) =>
    minutes.slice(from, runs[index]?.[0]),
  );
  // concat copies whole arrays; flat() looks at every minute of a long session.
  return (first ?? []).concat(...gaps);
}

/** Seconds of play that fall into spans of played minutes. */
export function playedWithin(spans: readonly RentalSpan[], activeSeconds: number): number {
  return spans.reduce((sum, [from, to]) => sum + overlap([from * 60, to * 60], [0, activeSeconds]), 0);
}
