/*
 * Feeds short lists of punches to `attendanceDayRecords` and checks the hours, breaks, flags and
 * reviewers of the records that come back. `punches` turns texts into punches whose id is the text
 * itself, which lets the review cases refer to a punch by what it says. `records` fills in empty
 * reviews and a fixed present, so a case states only what it changes.
 */
import { describe, expect, test } from 'vitest';
import { type AttendanceReviews, attendanceDayRecords } from './attendanceDayRecord.ts';
import type { AttendancePunch } from './attendancePairings.ts';

/**
 * Shifts and breaks that are still open are measured up to this instant, so moving it changes the
 * expected minutes: "in 18:00" is 120 minutes of work only because it is now 20:00.
 */
const NOW = Date.parse('2026-03-06T20:00:00Z');
const undecided: AttendanceReviews = {
  acknowledgements: new Map(),
  acknowledgedFlags: new Map(),
  punchCorrections: new Map(),
  dayCorrections: [],
};

/** Punches written as "in 08:00" or "out 17:00 time_gap_review"; each is its own id. */
function punches(...texts: string[]): AttendancePunch[] {
  return texts.map((id) => {
    const [kind = '', time, ...flags] = id.split(' ');
    const at = `2026-03-06T${time}:00.000Z`;
    // The outlet is derived from the kind of punch, so that a test can tell which punch a record
    // took its outlet from.
    return { id, kind, at, outletId: `outlet-${kind}`, businessDate: '2026-03-06', flags };
  });
}

const records = (list: AttendancePunch[], reviews: Partial<AttendanceReviews> = {}) =>
  attendanceDayRecords('sari', list, { ...undecided, ...reviews }, NOW);

test('a day with its break', () => {
  // The clock-out comes first to show that the order of the list doesn't matter. Of the two flags
  // on the clock-in only `queued_offline` reaches the record. The work is 540 minutes less the
  // break of 60.
  const day = punches('out 17:00', 'in 08:00 queued_offline blurred', 'break_start 12:00', 'break_end 13:00');
  expect(records(day)).toEqual([
    {
      employeeId: 'sari',
      outletId: 'outlet-in',
      businessDate: '2026-03-06',
      in: '2026-03-06T08:00:00.000Z',
      out: '2026-03-06T17:00:00.000Z',
      inPunchId: 'in 08:00 queued_offline blurred',
      outPunchId: 'out 17:00',
      breakMinutes: 60,
      workedMinutes: 480,
      halfBreaks: [],
      flags: ['queued_offline'],
      open: [],
      corrected: false,
      correctedBy: '',
      acknowledgedBy: '',
    },
  ]);
});

// Each expected entry is one record. Where a second break starts during the first, the first start
// counts: 12:00 to 15:30 is 210 minutes, which leaves 390 of 600. A break that nobody ended runs
// to the clock-out, and one that nobody began takes nothing off. The clock-ins at 03:59 and 01:00
// are both one minute over 16 hours from the present or their clock-out, so they count as
// forgotten and earn no minutes.
test.each<[string, string[], [worked: number, breaks: number, flags: string[]][]]>([
  ['still at work', ['in 18:00'], [[120, 0, []]]],
  ['at work and on a break', ['in 18:00', 'break_start 19:30'], [[90, 30, []]]],
  ['a break that nobody ended', ['in 08:00', 'break_start 12:00', 'out 13:00'], [[240, 60, ['half_break']]]],
  ['a break that nobody began', ['in 08:00', 'break_end 13:00', 'out 17:00'], [[540, 0, ['half_break']]]],
  [
    'a second break while the first goes on',
    ['in 08:00', 'break_start 12:00', 'break_start 15:00', 'break_end 15:30', 'out 18:00'],
    [[390, 210, ['half_break']]],
  ],
  ['a clock-in from the night before last', ['in 03:59'], [[0, 0, ['forgot_out']]]],
  [
    'a second clock-in',
    ['in 08:00', 'break_start 09:00', 'in 18:00'],
    [
      [0, 0, ['forgot_out']],
      [120, 0, []],
    ],
  ],
  [
    'a clock-out that comes too late',
    ['in 01:00', 'out 17:01'],
    [
      [0, 0, ['forgot_out']],
      [0, 0, ['out_without_in']],
    ],
  ],
  [
    'two shifts',
    ['in 08:00', 'out 12:00', 'in 13:00', 'out 14:30'],
    [
      [240, 0, []],
      [90, 0, []],
    ],
  ],
  ['a break without work', ['break_start 08:00'], []],
])('%s', (_, day, expected) => {
  const found = records(punches(...day));
  expect(found.map(({ workedMinutes, breakMinutes, flags }) => [workedMinutes, breakMinutes, flags])).toEqual(
    expected,
  );
});

test('hours go with the times as they are written, without their seconds', () => {
  const [came, left] = punches('in 08:05', 'out 17:00');
  // From 08:05:58 exactly, the shift would last a little over 534 minutes; cutting the seconds off
  // first gives the 535 that anyone gets from the written times.
  const [day] = records([{ ...came!, at: '2026-03-06T08:05:58.000Z' }, left!]);
  expect(day).toMatchObject({ workedMinutes: 8 * 60 + 55 });
});

test('a clock-out alone lends the record its outlet', () => {
  expect(records(punches('out 17:00'))).toMatchObject([{ outletId: 'outlet-out', in: null, inPunchId: '' }]);
});

describe('reviews', () => {
  // An acknowledgement and the flags it covers lie in separate maps under the same punch id, so
  // both have to be filled.
  const seen = (id: string, ...flags: string[]) => ({
    acknowledgements: new Map([[id, { seq: 4, by: 'budi' }]]),
    acknowledgedFlags: new Map([[id, new Set(flags)]]),
  });

  // A reviewer is named only when every flag that needs settling is covered on its own punch.
  // Acknowledging the clock-out therefore leaves the doubtful clock-in open, and a half break is
  // settled on the break's punch. `queued_offline` needs no settling, so an acknowledgement
  // without flags is enough there.
  test.each<[string, string[], Partial<AttendanceReviews>, string]>([
    ['a forgotten clock-out that nobody settled', ['in 01:00'], seen('in 01:00', 'time_gap_review'), ''],
    ['settled by its own flag', ['in 01:00'], seen('in 01:00', 'forgot_out'), 'budi'],
    ['settled with all flags', ['in 01:00'], seen('in 01:00', ''), 'budi'],
    ['a clock-out without clock-in', ['out 17:00'], seen('out 17:00', 'out_without_in'), 'budi'],
    [
      'one of two doubtful times',
      ['in 08:00 time_gap_review', 'out 17:00 time_gap_review'],
      seen('out 17:00 time_gap_review', 'time_gap_review'),
      '',
    ],
    [
      'a half break that is all right so',
      ['in 08:00', 'break_start 12:00', 'out 17:00'],
      seen('break_start 12:00', 'half_break'),
      'budi',
    ],
    ['nothing to settle', ['in 08:00 queued_offline', 'out 17:00'], seen('out 17:00'), 'budi'],
  ])('%s', (_, day, reviews, acknowledgedBy) => {
    expect(records(punches(...day), reviews)).toMatchObject([{ acknowledgedBy }]);
  });

  test('the latest correction of the punches or the day counts, and settles a doubtful time', () => {
    const id = 'in 18:00 time_gap_review';
    // Joko's correction has the highest `seq` but belongs to another employee, so it must not
    // reach Sari's record.
    const dayCorrections = [
      { employee: 'sari', date: '2026-03-06', seq: 7, by: 'dewi' },
      { employee: 'joko', date: '2026-03-06', seq: 9, by: 'joko' },
    ];
    // A `seq` of 0 is a real correction and must not be taken for a missing one. It settles the
    // doubtful time, which `seen(id)` leaves uncovered as it lists no flags.
    const punchCorrections = new Map([[id, { seq: 0, by: 'budi' }]]);
    const reviews = { ...seen(id), punchCorrections };
    expect(records(punches(id), reviews)).toMatchObject([{ correctedBy: 'budi', acknowledgedBy: 'budi' }]);
    // The day's correction has `seq` 7 against 0 for the punch, so its author replaces the earlier
    // one.
    expect(records(punches(id), { ...reviews, dayCorrections })).toMatchObject([
      { corrected: true, correctedBy: 'dewi' },
    ]);
  });
});
