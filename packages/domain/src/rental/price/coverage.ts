import type { RentalSessionEvent, RentalSpan } from '../types.ts';
import { inDayWindow } from './dayWindow.ts';
import type { PricedSession } from './normalise.ts';
import { pausesUntil, ringAt } from './pauses.ts';
import { mergeSpans, subtractSpans } from './spans.ts';
import { secondsWithin, type Timeline } from './timeline.ts';

/** Time sold at once when it was added, as minutes of play. */
export interface AddedBlock {
  id: string | null;
  span: RentalSpan;
}

/** What is paid for before it is played, in minutes of play. */
export interface Coverage {
  /** Minutes that the package and its further copies cover. */
  covered: RentalSpan[];
  copies: number;
  addedBlocks: AddedBlock[];
  /** The added blocks where no package covers them. */
  blocks: RentalSpan[];
}

/** How many minutes the package covers: all of them, unless play left its sales window first. */
export function packageSpan(session: PricedSession, { minutes }: Timeline): number {
  const duration = packageMinutes(session);
  const outside = minutes.slice(0, duration).findIndex(({ at }) => !packageHoldsAt(session, at));
  return outside === -1 ? duration : outside;
}

export function packageMinutes({ mode, package: terms }: PricedSession): number {
  return mode === 'package' ? Math.max(0, terms?.durationMin ?? 0) : 0;
}

export function packageHoldsAt({ first, startedAt, package: terms }: PricedSession, at: number): boolean {
  if (terms?.crossingMode !== 'window_only' || terms.salesDays === null) return true;
  return inDayWindow(first, startedAt, at, terms.salesDays, terms.salesStartMin, terms.salesEndMin);
}

/** Lays the package, its copies and the added blocks one after the other. */
export function layCoverage(session: PricedSession, timeline: Timeline, firstSpan: number): Coverage {
  const isPackage = session.mode === 'package';
  const duration = packageMinutes(session);
  const copies: RentalSpan[] = [];
  const addedBlocks: AddedBlock[] = [];
  let end = duration;
  let alarm: RentalSessionEvent | null = null;

  for (const event of session.events) {
    const { type, trims = [], add, minutes = 0, id = null } = event;
    if (type === 'alarm_cleared') alarm = null;
    if (type !== 'alarm_set' && type !== 'extended') continue;
    if (type === 'alarm_set' && trims.length > 0) {
      trimBlocks(addedBlocks, trims);
      end = Math.max(duration, ...[...copies, ...addedBlocks.map(({ span }) => span)].map(([, to]) => to));
    }
    if (type === 'extended' && add && minutes > 0 && (add === 'block' || isPackage)) {
      const from = Math.max(end, firstFreeMinute(session, timeline, event, isPackage ? null : alarm));
      const isCopy = isPackage && add === 'package';
      end = from + (isCopy ? duration : minutes);
      if (isCopy) copies.push([from, end]);
      else addedBlocks.push({ id, span: [from, end] });
    }
    alarm = event;
  }

  const covered = mergeSpans([[0, firstSpan], ...copies]);
  const blocks = addedBlocks.map(({ span }) => span);
  return {
    covered,
    copies: isPackage ? 1 + copies.length : 0,
    addedBlocks,
    blocks: subtractSpans(blocks, covered),
  };
}

/** Added time follows the time already agreed on, so it starts where the alarm would have rung. */
function firstFreeMinute(
  { startedAt }: PricedSession,
  { active, pauses }: Timeline,
  { at }: RentalSessionEvent,
  alarm: RentalSessionEvent | null,
): number {
  const played = Math.floor(secondsWithin(active, [startedAt, at]) / 60);
  if (!alarm) return played;
  const ring = ringAt(alarm.at, alarm.alarmAt ?? alarm.at, pausesUntil(pauses, at));
  return played + Math.ceil(Math.max(0, ring - at) / 60);
}

function trimBlocks(blocks: readonly AddedBlock[], trims: readonly { of: string; minutes: number }[]): void {
  for (const { of, minutes } of trims) {
    const block = blocks.find(({ id }) => id !== null && id === of);
    if (block) block.span[1] = Math.max(block.span[0], block.span[1] - Math.max(0, minutes));
  }
}
