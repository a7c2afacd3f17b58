import type { HoursReport, PunchRecord } from '@meradin/wire/hr/hours';

type Person = HoursReport['employees'][number];

/** One end of some work, with the other where it is known. */
export interface WorkEnd {
  kind: 'in' | 'out';
  other: string | null;
  /** The punch at the other end. */
  otherId: string | null;
}
export type DayEnds = readonly [WorkEnd, ...WorkEnd[]];

/** What was tapped for the work of a day; who left after midnight did so the next day. */
export function punchesOfDay({ sessions, punches }: Person, date: string) {
  const dayOf = new Map(
    sessions.flatMap((one) => [one.in_punch_id, one.out_punch_id].map((id) => [id, one.date] as const)),
  );
  const own = punches.filter((punch) => (dayOf.get(punch.id) ?? punch.date) === date);
  return { valid: own.filter((punch) => !punch.is_void), voided: own.filter((punch) => punch.is_void) };
}

/** Which end of which work a punch is. Breaks lie within, and are held by neither. */
export function endsOfPunch({ sessions }: Person, { id, kind }: PunchRecord): DayEnds {
  const work = sessions.find((one) => [one.in_punch_id, one.out_punch_id].includes(id));
  return kind === 'out'
    ? [{ kind, other: work?.in ?? null, otherId: work?.in_punch_id ?? null }]
    : [{ kind: 'in', other: work?.out ?? null, otherId: work?.out_punch_id ?? null }];
}

/** What may be missing: the other end of work that has only one, before anything else. */
export function freeEnds({ sessions }: Person, date: string): DayEnds {
  const own = sessions.filter((one) => one.date === date);
  const left = own.find((one) => one.in !== null && one.out === null);
  const came = own.find((one) => one.in === null && one.out !== null);
  const start: WorkEnd = {
    ...{ kind: 'in', other: came?.out ?? null },
    otherId: came?.out_punch_id ?? null,
  };
  return left ? [{ kind: 'out', other: left.in, otherId: left.in_punch_id }, start] : [start];
}
