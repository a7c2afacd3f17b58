/*
 * Runs pauseBanner over small sets of pauses, each given as a time and a reason. The expected
 * value is the reason, the number of sessions and the earliest pause of the group, or null for no
 * banner.
 */
import { anEvent, aRecord, clock } from '@meradin/domain/rental/session/record.fixture';
import { expect, test } from 'vitest';
import type { RentalSession } from '../../api/rental/rentalBoard';
import { pauseBanner } from './pauseBanner';

test.each<[string, [at: string, reason: string][], [string, number, string] | null]>([
  ['one alone is nobody else’s matter', [['20:00', 'Listrik padam']], null],
  [
    'two who went away on their own',
    [
      ['20:00', ''],
      ['20:10', 'Sholat'],
    ],
    null,
  ],
  [
    'the most of one reason',
    [
      ['20:05', 'Listrik padam'],
      ['20:00', 'Sholat'],
      ['20:00', 'Listrik padam'],
    ],
    ['Listrik padam', 2, '20:00'],
  ],
  [
    'in one go, without a word',
    [
      ['20:00', ''],
      ['20:00', ''],
      ['20:10', ''],
    ],
    ['', 2, '20:00'],
  ],
])('%s', (_what, pauses, wanted) => {
  // Each pause becomes a session of its own with that single event; the cast will do because
  // pauseBanner reads nothing but the record.
  const paused = pauses.map(
    ([at, reason]) => ({ record: aRecord({ events: [anEvent('paused', at, { reason })] }) }) as RentalSession,
  );
  const banner = pauseBanner(paused);
  expect(banner && [banner.reason, banner.sessions.length, banner.since]).toEqual(
    wanted && [wanted[0], wanted[1], clock(wanted[2])],
  );
});
