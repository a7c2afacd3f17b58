/*
 * Checks which choices are offered for paid money, in which order, and which of them need a
 * manager, written as id:outcome with an exclamation mark for the manager.
 */
import { expect, test } from 'vitest';
import { cancelChoices } from './cancelChoices.ts';
import type { BookingCancelRule } from './cancelOutcome.ts';

const rule: BookingCancelRule = {
  free_cancel_hours: 24,
  late_cancel_action: 'forfeit_percent',
  late_cancel_pct: 50,
  no_show_dp_action: 'ask',
};

// 1,800 minutes lie beyond the free limit of 24 × 60 = 1,440, so the rule refunds; 300 fall short
// of it, so the rule splits.
test.each([
  ['early', { minutesBefore: 1_800 }, ['rule:refund!', 'credit:credit!', 'forfeit:forfeit!']],
  ['late', { minutesBefore: 300 }, ['rule:split!', 'credit:credit', 'refund:refund!', 'forfeit:forfeit!']],
  ['missed', { mode: 'no_show' }, ['forfeit:forfeit!', 'credit:credit', 'refund:refund!', 'ask:ask']],
  ['unpaid', { paid: 0 }, []],
] as const)('%s: what may become of the money, and for what a manager is asked', (_, more, expected) => {
  const choices = cancelChoices({ mode: 'cancel', paid: 75_000, minutesBefore: 0, rule, ...more });
  expect(choices.map(({ id, result }) => `${id}:${result.outcome}${result.needs_manage ? '!' : ''}`)).toEqual(
    expected,
  );
});
