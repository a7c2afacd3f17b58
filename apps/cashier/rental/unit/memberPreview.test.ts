/*
 * Checks when a change of membership gives a new total so far, a new hourly rate or nothing.
 */
import { aRecord, clock } from '@meradin/domain/rental/session/record.fixture';
import { aSnapshot, aWindow } from '@meradin/domain/rental/session.fixture';
import { expect, test } from 'vitest';
import type { RentalSession } from '../../api/rental/rentalBoard';
import { memberPreview } from './memberPreview';

const windows = [aWindow('Normal', 30_000, 0, 0, { memberPricePerHour: 20_000 })];
const playing = (memberAttach: string, mode = 'open') => {
  const snapshot = aSnapshot({ windows, rules: { ...aSnapshot().rules, memberAttach } });
  return {
    member_customer_id: null,
    record: aRecord({ snapshot, mode: mode as 'open' }),
  } as unknown as RentalSession;
};

// With whole the two totals differ, so soFar is answered before rates are compared. With from_now
// the total stays and the rates decide.
test.each([
  ['for the whole time', playing('whole'), { soFar: { from: 30_000, to: 20_000 } }],
  ['from now on', playing('from_now'), { perHour: { from: 30_000, to: 20_000 } }],
  ['not for a package', playing('whole', 'package'), null],
])('members pay less %s', (_what, session, wanted) => {
  expect(memberPreview(session, clock('20:00'), true)).toEqual(wanted);
  // These guests have no member id, so a preview without membership changes nothing.
  expect(memberPreview(session, clock('20:00'), false)).toBeNull();
});
