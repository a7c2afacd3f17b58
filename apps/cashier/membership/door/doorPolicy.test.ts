/*
 * Checks `doorPolicy` as a table: which tone and which actions, in which order, follow from a
 * judgement, the outlet's rules and how somebody came. It also checks that the actions have a
 * label among the door's texts.
 */
import type { DoorJudged } from '@meradin/domain/membership/judgeAtDoor';
import { expect, test } from 'vitest';
import { texts } from '../../i18n/texts/membership/door.id';
import { doorPolicy } from './doorPolicy';

const rules = {
  door_expired: 'refuse_offer_renewal',
  door_not_started: 'refuse_offer_renewal',
  scan_auto_in: true,
} as const;
const typed = { fromScan: false, expiring: false, classToday: false };

// A row holds the judgement, what differs from `typed`, what differs from `rules`, and the answer:
// the tone first, then the actions in the order of their buttons.
test.each<[DoorJudged, object, object, string]>([
  ['ok', { fromScan: true }, {}, 'green in_auto view'],
  ['ok', { fromScan: true }, { scan_auto_in: false }, 'green in view'],
  ['ok', {}, {}, 'green in view'],
  // Whoever has two days left should hear of it.
  ['ok', { fromScan: true, expiring: true }, {}, 'gold in renew view'],
  ['expired', {}, {}, 'rose renew pin_in refuse'],
  ['expired', {}, { door_expired: 'pin_override' }, 'rose pin_in renew refuse'],
  ['over_limit', {}, { door_expired: 'allow_flag' }, 'rose in_flag renew'],
  ['not_started', {}, {}, 'rose pin_in refuse'],
  ['not_started', {}, { door_not_started: 'allow_flag' }, 'rose in_flag'],
  ['frozen', {}, {}, 'gold end_freeze_in pin_in refuse'],
  ['duplicate', {}, {}, 'gold in_again cancel'],
  ['no_membership', {}, {}, 'rose sell day_pass cancel'],
  ['no_membership', { classToday: true }, {}, 'green in sell cancel'],
])('%s with %j and %j: %s', (judged, about, more, says) => {
  // The row's own values are spread last, so they win over the defaults.
  const { tone, actions } = doorPolicy(judged, { ...rules, ...more }, { ...typed, ...about });
  expect([tone, ...actions].join(' ')).toBe(says);
  // Each button says what it does.
  expect(actions.filter((action) => !(`mbr.door.act.${action}` in texts))).toEqual([]);
});
