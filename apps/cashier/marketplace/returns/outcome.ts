/*
 * Holds the arithmetic of a return, free of state: how many units are open, what the current picks
 * mean in words, what is sent and what the task looks like afterwards. A line's quantity is
 * divided among earlier records, current picks and a rest. Picks are keyed by line id and may lack
 * lines, which then count as nothing chosen.
 */
import type {
  ReturnedUnits,
  ReturnLine,
  ReturnOutcome,
  ReturnTask,
} from '@meradin/wire/marketplace/marketplaceOrders';
import type { Translate } from '../../i18n/translate';
import { fmtIDR } from '../../kit/format/money';

/**
 * The order here is the order of the counters on the sheet.
 */
export const OUTCOMES = ['good', 'damaged', 'not_returned'] as const;
export type Outcome = (typeof OUTCOMES)[number];

/** What is said now, by line. */
export type Picks = Readonly<Partial<Record<string, ReturnedUnits>>>;

/**
 * Shared by all who need a zero, so spread it into a new object before changing a count.
 */
export const NONE: ReturnedUnits = { good: 0, damaged: 0, not_returned: 0 };

export const chosenOf = ({ good, damaged, not_returned }: ReturnedUnits): number =>
  good + damaged + not_returned;

/** Units of which nobody has said what became of them. */
export const remainingOf = ({ quantity, recorded }: ReturnLine): number =>
  Math.max(0, quantity - chosenOf(recorded));

export const lineName = ({ name, title }: { name: string; title: string }): string => name || title;

/**
 * Replaces earlier picks altogether. A line with nothing open gets zeros, which hasChosen and
 * outcomeOf pass over.
 */
export const allGood = ({ lines }: ReturnTask): Picks =>
  Object.fromEntries(lines.map((line) => [line.line_id, { ...NONE, good: remainingOf(line) }]));

export const hasChosen = (picks: Picks): boolean =>
  Object.values(picks).some((pick) => pick && chosenOf(pick) > 0);

/** What saving will write down, and what it costs the shop. Empty while nothing is chosen. */
export function outcomeTexts({ lines }: ReturnTask, picks: Picks, platform: string, t: Translate): string[] {
  if (!hasChosen(picks)) return [];
  return lines.flatMap((line) => {
    const pick = picks[line.line_id] ?? NONE;
    const { good, damaged, not_returned: lost } = pick;
    // Without a known cost it counts as 0, and the damaged text then names no sum. Damage is
    // reckoned at cost, loss at the selling price.
    const { unit_cost_minor: cost = 0, unit_sold_minor: price } = line;
    const name = lineName(line);
    // With 5 units, 1 recorded and 3 chosen, 1 is left over and gets its own sentence.
    const left = remainingOf(line) - chosenOf(pick);
    return [
      good > 0 && t('mkord.ret.sumGood', { n: good, name }),
      damaged > 0 &&
        (cost > 0
          ? t('mkord.ret.sumDamaged', { n: damaged, name, money: fmtIDR(cost * damaged) })
          : t('mkord.ret.sumDamagedNoCost', { n: damaged, name })),
      lost > 0 && t('mkord.ret.sumLost', { n: lost, name, money: fmtIDR(price * lost), platform }),
      left > 0 && t('mkord.ret.sumLeft', { n: left, name }),
    ].filter((text) => text !== false);
  });
}

/**
 * Only lines with chosen units are sent, but the recorded figures go along for all lines, as the
 * state these picks were based on.
 */
export const outcomeOf = (
  { lines }: ReturnTask,
  picks: Picks,
  { eventId, caseNo }: { eventId: string; caseNo: string },
): ReturnOutcome => ({
  client_event_id: eventId,
  lines: Object.fromEntries(
    Object.entries(picks).flatMap(([id, pick]) => (pick && chosenOf(pick) > 0 ? [[id, pick]] : [])),
  ),
  claim_case_no: caseNo.trim(),
  expected_recorded: Object.fromEntries(lines.map(({ line_id, recorded }) => [line_id, recorded])),
});

/** The task once this is written down; undefined when nothing is left to say. */
export function taskAfter(task: ReturnTask, picks: Picks): ReturnTask | undefined {
  const lines = task.lines.map((line) => {
    const pick = picks[line.line_id] ?? NONE;
    const recorded = { ...NONE };
    // New counts add to the old ones: 1 good on record and 2 chosen become 3.
    for (const outcome of OUTCOMES) recorded[outcome] = line.recorded[outcome] + pick[outcome];
    return { ...line, recorded };
  });
  // A single open unit on any line keeps the whole task, finished lines included.
  return lines.some((line) => remainingOf(line) > 0) ? { ...task, lines } : undefined;
}
