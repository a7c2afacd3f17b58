import type { KelasEnrolment, KelasSession, NewKelasEnrolment } from '@meradin/wire/classes/classes';
import { expect, test } from 'vitest';
import { type ClassWrite, withWrites } from './withWrites';

const at = '2027-01-06T00:00:00Z';
const session = (enrolments: Partial<KelasEnrolment>[], status: KelasSession['status'] = 'scheduled') =>
  ({
    id: 'yoga',
    status,
    enrolments: enrolments.map((place) => ({ sessions_left: null, ...place })),
  }) as KelasSession;
const guest = (id: string, customer_id: string, more = {}) =>
  ({ id, customer_id, access: 'drop_in', at, client_event_id: id, ...more }) as NewKelasEnrolment;
const enrol = (body: NewKelasEnrolment) =>
  ({ kind: 'kelasEnrolment', classSessionId: 'yoga', body }) as ClassWrite;
const mark = (enrolment_id: string, as: string, walk_in?: NewKelasEnrolment) =>
  ({
    kind: 'kelasAttendance',
    classSessionId: 'yoga',
    mark: { enrolment_id, mark: as, at, walk_in },
  }) as ClassWrite;
const cancel = (enrolmentId: string) =>
  ({ kind: 'kelasEnrolmentCancel', classSessionId: 'yoga', enrolmentId, at }) as ClassWrite;

const ani = { id: 'a', customer_id: 'ani', status: 'booked', sessions_left: 4 } as const;

test.each<[string, Partial<KelasEnrolment>[], ClassWrite[], [string, string, number | null][]]>([
  ['a tick takes a session', [ani], [mark('a', 'attended')], [['a', 'attended', 3]]],
  ['which comes back with it', [ani], [mark('a', 'attended'), mark('a', 'booked')], [['a', 'booked', 4]]],
  [
    'a booked walk-in keeps the place',
    [ani],
    [mark('x', 'attended', guest('x', 'ani'))],
    [['a', 'attended', 3]],
  ],
  [
    'a new one gets one',
    [ani],
    [enrol(guest('b', 'budi')), cancel('a')],
    [
      ['a', 'cancelled', 4],
      ['b', 'booked', null],
    ],
  ],
  [
    'who had called off their lesson comes after all, once',
    [{ ...ani, status: 'excused' }],
    [enrol(guest('x', 'ani'))],
    [['a', 'booked', 4]],
  ],
  ['who waits is let in', [{ ...ani, status: 'waitlist' }], [enrol(guest('x', 'ani'))], [['a', 'booked', 4]]],
])('%s', (_, places, writes, expected) => {
  const names = () => ({ name: '', paid_with: '', sessions_left: null });
  const { enrolments } = withWrites(session(places), writes, names);
  expect(enrolments.map(({ id, status, sessions_left }) => [id, status, sessions_left])).toEqual(expected);
});

test('a tick doesn’t bring a class back that was called off meanwhile', () => {
  const off = session([{ ...ani, status: 'cancelled_by_shop' }], 'cancelled');
  const names = () => ({ name: '', paid_with: '', sessions_left: null });
  expect(withWrites(off, [mark('a', 'attended')], names)).toBe(off);
});
