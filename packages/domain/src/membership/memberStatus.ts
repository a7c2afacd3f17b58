import { addDays } from '../schedule/businessDay.ts';

export interface Freeze {
  from: string;
  until: string;
}

/** Dates are business days of the outlet, as ISO texts. */
export interface MemberPeriod {
  startsOn: string;
  /** The last day, with all frozen days behind it. */
  endsOn: string;
  freezes: readonly Freeze[];
  cancelled: boolean;
}

export type MemberState = 'cancelled' | 'frozen' | 'upcoming' | 'active' | 'grace' | 'expired';

export interface MemberStatus {
  status: MemberState;
  /** Runs, but not for long. */
  expiring: boolean;
  /** The last frozen day. */
  frozenUntil?: string;
}

export function memberStatus(
  { startsOn, endsOn, freezes, cancelled }: MemberPeriod,
  day: string,
  warnDays: number,
  graceDays: number,
): MemberStatus {
  const is = (status: MemberState): MemberStatus => ({ status, expiring: false });
  if (cancelled) return is('cancelled');
  const freeze = freezes.find(({ from, until }) => from <= day && day <= until);
  if (freeze) return { ...is('frozen'), frozenUntil: freeze.until };
  if (day < startsOn) return is('upcoming');
  if (day <= endsOn) return { status: 'active', expiring: endsOn <= addDays(day, warnDays) };
  return is(day <= addDays(endsOn, graceDays) ? 'grace' : 'expired');
}
