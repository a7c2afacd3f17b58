import type { AttendanceDayRecord } from '@meradin/domain/schedule/attendanceDayRecord';
import type { PunchKind } from '@meradin/wire/hr/attendance';
import { SAME_TAP_MS, SAME_WORK_MS } from './repeatedPunches.ts';

export type Intent =
  | { kind: 'take' }
  /** It has been taken already. */
  | { kind: 'repeated'; at: string }
  | { kind: 'already_in'; since: string }
  /** It doesn't go with what came before: the person says what they mean. */
  | { kind: 'ask' };

/** What somebody means who taps this, here, after their last work. */
export function intentOf(
  kind: PunchKind,
  last: AttendanceDayRecord | undefined,
  here: { outletId: string; now: number },
): Intent {
  const { outletId, now } = here;
  const isIn = last?.in != null && last.out === null && !last.flags.includes('forgot_out');
  if (kind === 'in') {
    // Nobody works at two outlets at once: they have left the other one without a word.
    if (!isIn || last.outletId !== outletId) return { kind: 'take' };
    return now - Date.parse(last.in!) < SAME_WORK_MS
      ? { kind: 'already_in', since: last.in! }
      : { kind: 'ask' };
  }
  if (isIn) return { kind: 'take' };
  const hasJustLeft = kind === 'out' && last?.out && now - Date.parse(last.out) < SAME_TAP_MS;
  return hasJustLeft ? { kind: 'repeated', at: last.out! } : { kind: 'ask' };
}
