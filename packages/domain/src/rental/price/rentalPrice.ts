/*
 * Turns a session's terms and events into its full bill. The input is normalised and checked
 * first; then the timeline feeds the package coverage, and both decide which minutes are billed.
 * Those minutes get a kind and a rate each, are joined into segments and finally taxed together
 * with the package's share of time. Each step takes the results of earlier ones, so their order is
 * fixed.
 */
import { RentalPriceError, type RentalPriceResult, type RentalSessionInput } from '../types.ts';
import { type Bill, billMinutes } from './billedMinutes.ts';
import { layCoverage, packageSpan } from './coverage.ts';
import { applyKuota } from './kuota.ts';
import { nextRise } from './nextRise.ts';
import { checkEvents, checkPrices, normaliseSession } from './normalise.ts';
import { packagePartOf } from './packagePart.ts';
import { memberMinutes, windowHits } from './rates.ts';
import { buildSegments } from './segments.ts';
import { buildTimeline, type Timeline } from './timeline.ts';
import { timeTaxes } from './timeTaxes.ts';

/** What a session owes for its time at an instant, worked out afresh from its terms and events. */
export function rentalPrice(input: RentalSessionInput): RentalPriceResult {
  const session = normaliseSession(input);
  checkPrices(session);
  checkEvents(session);
  const timeline = buildTimeline(session);
  // Comes after the event check, so a session with both faults is refused for its events.
  if (session.mode === 'package' && !session.package) throw new RentalPriceError('rental_config_invalid');

  const coverage = layCoverage(session, timeline, packageSpan(session, timeline));
  const bill = billMinutes(session, timeline, coverage);
  // `kinds` and `hits` run parallel to `bill.minutes`: `buildSegments` reads all three by the same
  // index, so none may be filtered or reordered on its own.
  const { kinds, used } = applyKuota(session, bill);
  const hits = windowHits(session, timeline, bill.minutes);
  const priced = buildSegments(session, bill.minutes, kinds, hits, memberMinutes(session));
  const segments = priced.map(({ segment }) => segment);

  const packagePart = packagePartOf(session, coverage.copies);
  const packageTime = packagePart?.timeShare ?? 0;
  const openAmount = segments.reduce((sum, { amount }) => sum + amount, 0);
  const timeSubtotal = packageTime + openAmount;
  const { parts, openByBp, taxes } = timeTaxes(session, priced, packageTime);

  // `timeTotal` adds what each part gained over its own amount, not service plus taxes. With tax
  // included, 100,000 may carry 4,545 of service and 9,546 of tax yet total 105,000.
  return {
    activeSeconds: timeline.activeSeconds,
    packageMinutesCovered: Math.ceil(bill.coveredSeconds / 60),
    billedMinutes: bill.minutes.length,
    minimumApplied: bill.minimumApplied,
    timeupGapSeconds: timeline.timeupGapSeconds,
    kuotaUsed: used,
    packagePart,
    packageCopies: coverage.copies,
    coverage: coverage.covered,
    segments,
    openAmount,
    timeSubtotal,
    serviceCharge: parts.reduce((sum, { service }) => sum + service, 0),
    taxes,
    timeTotal: timeSubtotal + parts.reduce((sum, { total, amount }) => sum + total - amount, 0),
    openByBp,
    nextBlockAt: nextRise(session, timeline, coverage, bill),
    notes: notesOf(bill, timeline, {
      kuota: used.reduce((sum, { minutes }) => sum + minutes, 0),
      outsideWindow: hits.filter(({ fallback }) => fallback).length,
    }),
  };
}

function notesOf(
  bill: Bill,
  { timeupGapSeconds }: Timeline,
  { kuota, outsideWindow }: { kuota: number; outsideWindow: number },
): RentalPriceResult['notes'] {
  const billed = bill.minutes.length;
  const notes: RentalPriceResult['notes'] = [];
  // At most one of these three explains the number of minutes, the minimum first. `rounded` covers
  // both directions: with blocks of 30 and a grace of 5, 66 minutes become 90 and 65 become 60.
  if (bill.minimumApplied) notes.push({ code: 'minimum', minutes: billed });
  else if (bill.addedBlockMinutes > 0) notes.push({ code: 'added_block', minutes: bill.addedBlockMinutes });
  else if (billed !== Math.ceil(bill.overtimeSeconds / 60)) notes.push({ code: 'rounded', minutes: billed });
  // Reported even when the gap was billed or waived.
  if (timeupGapSeconds > 0) notes.push({ code: 'after_alarm', minutes: Math.ceil(timeupGapSeconds / 60) });
  if (kuota > 0) notes.push({ code: 'kuota', minutes: kuota });
  if (outsideWindow > 0) notes.push({ code: 'outside_window', minutes: outsideWindow });
  return notes;
}
