/*
 * Works out where a down payment goes when a booking falls through, and whether a manager has to
 * agree. Input is checked first, then the rule gives its own outcome. Without a choice that
 * outcome stands; with one, it is the measure by which the choice counts as harsher or kinder.
 */
import { mulDivHalfUp } from '../money/mulDiv.ts';
import { SERVICE_BOOKING_MONEY_CAP } from './downPayment.ts';

/** What the outlet does with a paid down payment when a booking falls through. */
export interface BookingCancelRule {
  /** Cancelled this many hours before the start or earlier, everything goes back. */
  free_cancel_hours: number;
  late_cancel_action: 'credit' | 'forfeit' | 'forfeit_percent';
  /** Percent, not basis points. */
  late_cancel_pct: number;
  no_show_dp_action: 'ask' | 'forfeit' | 'credit' | 'refund';
}

export interface BookingCancelInput {
  rule: BookingCancelRule;
  paid: number;
  reason: 'dp_not_paid' | 'shop' | 'customer_link' | 'no_show';
  /** Whole minutes left until the booking starts. */
  minutes_before: number;
  /** What a user picked in place of the rule. */
  choice: BookingMoneyChoice | null;
}

export type BookingMoneyChoice = 'refund' | 'credit' | 'forfeit';

/** `refund`, `forfeit`, `credit` and `held` add up to what was paid. */
interface MoneyOutcome {
  outcome: BookingMoneyChoice | 'ask' | 'split' | 'none';
  refund: number;
  forfeit: number;
  credit: number;
  held: number;
}

export interface BookingCancelOutcome extends MoneyOutcome {
  /** Only a manager may let this happen. */
  needs_manage: boolean;
}

export function serviceBookingCancelOutcome(input: BookingCancelInput): BookingCancelOutcome {
  if (!isValid(input)) throw new Error('booking_cancel_invalid');
  const { paid, choice } = input;
  const ruled = outcomeByRule(input);
  // Nothing paid means nothing to decide, whatever was chosen. The empty amounts are borrowed from
  // a refund of 0, and only the outcome is replaced.
  if (paid === 0) return { ...allTo('refund', 0), outcome: 'none', needs_manage: false };
  if (choice === null) return { ...ruled, needs_manage: ruled.refund > 0 };

  const chosen = allTo(choice, paid);
  // 'ask' has no amounts to compare with, so a full credit stands in: after such a no-show a
  // credit passes without a manager, and a forfeit counts as harsher.
  const usual = ruled.outcome === 'ask' ? allTo('credit', paid) : ruled;
  const harsher = chosen.forfeit > usual.forfeit;
  // A credit is kinder only where the rule forfeits nothing either and credits less, as when it
  // refunds everything. Against a split that forfeits 5,001, it passes without a manager.
  const kinder = chosen.forfeit === usual.forfeit && chosen.credit > usual.credit;
  return { ...chosen, needs_manage: chosen.refund > 0 || harsher || kinder };
}

const REASONS = ['dp_not_paid', 'shop', 'customer_link', 'no_show'];
const LATE_ACTIONS = ['credit', 'forfeit', 'forfeit_percent'];
const NO_SHOW_ACTIONS = ['ask', 'forfeit', 'credit', 'refund'];
const CHOICES = [null, 'refund', 'credit', 'forfeit'];

function isValid({ rule, paid, reason, choice }: BookingCancelInput): boolean {
  // NaN fails these comparisons, so a rule with such a percentage or number of hours is refused
  // too.
  return (
    LATE_ACTIONS.includes(rule.late_cancel_action) &&
    NO_SHOW_ACTIONS.includes(rule.no_show_dp_action) &&
    CHOICES.includes(choice) &&
    REASONS.includes(reason) &&
    Number.isInteger(paid) &&
    paid >= 0 &&
    paid <= SERVICE_BOOKING_MONEY_CAP &&
    rule.late_cancel_pct >= 0 &&
    rule.late_cancel_pct <= 100 &&
    rule.free_cancel_hours >= 0
  );
}

function outcomeByRule({ rule, paid, reason, minutes_before }: BookingCancelInput): MoneyOutcome {
  if (reason === 'dp_not_paid') return allTo('refund', paid);
  if (reason === 'no_show') return allTo(rule.no_show_dp_action, paid);
  // The limit itself is still free: for 24 hours, 1,440 minutes refund everything and 1,439 fall
  // under the late rule. No-shows are settled before this, whatever the clock says.
  if (minutes_before >= rule.free_cancel_hours * 60) return allTo('refund', paid);
  if (rule.late_cancel_action !== 'forfeit_percent') return allTo(rule.late_cancel_action, paid);

  const forfeit = mulDivHalfUp(paid, rule.late_cancel_pct, 100);
  // The percentage or the rounding can leave one side empty. That becomes a plain forfeit or
  // refund, so a split has two parts above 0.
  if (forfeit === paid) return allTo('forfeit', paid);
  if (forfeit === 0) return allTo('refund', paid);
  // The refund is what remains, not a second rounding, so both parts add up to the payment: 5,001
  // and 5,000 of 10,001.
  return { outcome: 'split', refund: paid - forfeit, forfeit, credit: 0, held: 0 };
}

function allTo(outcome: BookingMoneyChoice | 'ask', paid: number): MoneyOutcome {
  return {
    outcome,
    refund: outcome === 'refund' ? paid : 0,
    forfeit: outcome === 'forfeit' ? paid : 0,
    credit: outcome === 'credit' ? paid : 0,
    held: outcome === 'ask' ? paid : 0,
  };
}
