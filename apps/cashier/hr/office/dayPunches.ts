import type { PunchToSet } from '@meradin/domain/schedule/punchTime';
import type { PunchKind } from '@meradin/wire/hr/attendance';
import type { HoursReport, PunchRecord } from '@meradin/wire/hr/hours';

type Person = HoursReport['employees'][number];

/** One end of some work or of a break in it, with the other where it is known. */
export interface PunchEnd {
  kind: PunchKind;
  other: string | null;
  /** The punch at the other end. */
  otherId: string | null;
  /** Of a break: the work that it interrupts. */
  work?: PunchToSet['work'];
}
export type DayEnds = readonly [PunchEnd, ...PunchEnd[]];

const isBreak = (kind: PunchKind) => kind === 'break_start' || kind === 'break_end';

/** The work that a punch begins, ends or interrupts. */
const workOf = ({ sessions }: Person, { id, kind, at }: PunchRecord) =>
  isBreak(kind)
    ? sessions.find((one) => one.in !== null && one.in <= at && (one.out === null || at <= one.out))
    : sessions.find((one) => [one.in_punch_id, one.out_punch_id].includes(id));

/** What was tapped for the work of a day; who left after midnight did so the next day. */
export function punchesOfDay(person: Person, date: string) {
  const own = person.punches.filter((punch) => (workOf(person, punch)?.date ?? punch.date) === date);
  return { valid: own.filter((punch) => !punch.is_void), voided: own.filter((punch) => punch.is_void) };
}

/** Which end of which work a punch is. */
export function endsOfPunch(person: Person, punch: PunchRecord): DayEnds {
  const { kind } = punch;
  const work = workOf(person, punch);
  if (isBreak(kind)) return [{ kind, other: null, otherId: null, work }];
  return kind === 'out'
    ? [{ kind, other: work?.in ?? null, otherId: work?.in_punch_id ?? null }]
    : [{ kind, other: work?.out ?? null, otherId: work?.out_punch_id ?? null }];
}

/** Where somebody was then, on a day with work at two outlets: undefined when nothing else says so. */
export function outletThen({ sessions }: Person, { otherId }: PunchEnd, at: string): string | undefined {
  const half = sessions.find((one) => otherId && [one.in_punch_id, one.out_punch_id].includes(otherId));
  const around = sessions.findLast((one) => one.in !== null && one.in <= at && at <= (one.out ?? at));
  return (half ?? around)?.outlet_id;
}

/** What may be missing: the other end of work or of a break that has only one, before anything else. */
export function freeEnds({ sessions }: Person, date: string, hasBreaks: boolean): DayEnds {
  const own = sessions.filter((one) => one.date === date);
  const left = own.find((one) => one.in !== null && one.out === null);
  const came = own.find((one) => one.in === null && one.out !== null);
  const start: PunchEnd = {
    kind: 'in',
    other: came?.out ?? null,
    otherId: came?.out_punch_id ?? null,
  };
  const ends: PunchEnd[] = left
    ? [{ kind: 'out', other: left.in, otherId: left.in_punch_id }, start]
    : [start];
  const worked = own.filter((one) => one.in !== null);
  if (hasBreaks && worked.length > 0) {
    const work = { in: worked[0]!.in, out: worked.at(-1)!.out };
    const halves = worked.flatMap((one) => one.half_breaks.map((half) => ({ ...half, work: one })));
    for (const kind of ['break_start', 'break_end'] as const) {
      const half = halves.find((one) => one.kind !== kind);
      ends.push({ kind, other: half?.at ?? null, otherId: half?.id ?? null, work: half?.work ?? work });
    }
  }
  const isMissing = ({ otherId }: PunchEnd) => Number(otherId !== null);
  return ends.sort((a, b) => isMissing(b) - isMissing(a)) as unknown as DayEnds;
}
