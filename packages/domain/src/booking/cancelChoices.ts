/*
 * Lists what can be done with a down payment when a booking is cancelled or missed. The rule's
 * outcome is worked out first, without a choice; the remaining choices then go through the same
 * function with the same facts, so amounts and the need for a manager agree with it.
 */
import {
  type BookingCancelOutcome,
  type BookingCancelRule,
  type BookingMoneyChoice,
  serviceBookingCancelOutcome,
} from './cancelOutcome.ts';

export interface CancelChoice {
  id: 'rule' | 'ask' | BookingMoneyChoice;
  result: BookingCancelOutcome;
  /** The outlet has settled it so. */
  byRule: boolean;
}

const ORDER: Record<'cancel' | 'no_show', readonly BookingMoneyChoice[]> = {
  cancel: ['credit', 'refund', 'forfeit'],
  no_show: ['forfeit', 'credit', 'refund'],
};

/** What can become of money that was paid ahead, the outlet's own rule first. Nothing when nothing was paid. */
export function cancelChoices(of: {
  mode: 'cancel' | 'no_show';
  paid: number;
  minutesBefore: number;
  rule: BookingCancelRule;
}): CancelChoice[] {
  const { mode, paid, rule } = of;
  if (paid <= 0) return [];
  const about = {
    rule,
    paid,
    reason: mode === 'no_show' ? ('no_show' as const) : ('shop' as const),
    minutes_before: Math.max(0, Math.floor(of.minutesBefore)),
  };
  const ruled = serviceBookingCancelOutcome({ ...about, choice: null });
  // The choice that the rule has already made would stand there twice. A split matches none of
  // them, so all three stay.
  const others = ORDER[mode]
    .filter((choice) => choice !== ruled.outcome)
    .map((id) => ({ id, result: serviceBookingCancelOutcome({ ...about, choice: id }), byRule: false }));
  // A rule that asks settles nothing and gets no 'rule' entry; after a no-show, the closing 'ask'
  // entry carries byRule instead.
  const asks = ruled.outcome === 'ask';
  const held: BookingCancelOutcome = {
    outcome: 'ask',
    refund: 0,
    forfeit: 0,
    credit: 0,
    held: paid,
    needs_manage: false,
  };
  return [
    ...(asks ? [] : [{ id: 'rule' as const, result: ruled, byRule: true }]),
    ...others,
    ...(mode === 'no_show' ? [{ id: 'ask' as const, result: held, byRule: asks }] : []),
  ];
}
