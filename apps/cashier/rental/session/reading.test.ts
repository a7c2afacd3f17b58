/*
 * Checks the shortcuts in pricing a running session against the full price. The first test asks
 * `priceInPlay` for 45 minutes of seconds in a row and wants the same total and seconds of play as
 * `priceNow` gives. The second checks when `risesAt` names a moment and when it gives null.
 */
import { expect, test } from 'vitest';
import { anEvent, aRecord, clock } from '../../../../packages/domain/src/rental/session/record.fixture';
import { priceInPlay, priceNow, risesAt } from './reading';

const due = { alarm_at: clock('20:20') + 30 };
const afterDue = [anEvent('alarm_set', '19:00', due), anEvent('alarm_acked', '20:40')];

test.each([
  ['plays', [], 'bill'],
  ['pauses', [anEvent('paused', '20:10')], 'bill'],
  ['played on after the alarm', afterDue, 'bill'],
  ['was asked late, and pays nothing for it', afterDue, 'free'],
  ['is over time for free', afterDue.slice(0, 1), 'free'],
])('whoever %s sees each second what it comes to, however rarely it is priced', (_, events, timeupGap) => {
  const { snapshot, ...stored } = aRecord({ events });
  // All seconds share this one object, since prices are remembered per record; a fresh record for
  // each call would never reach the remembered ones.
  const record = {
    ...stored,
    status: 'running',
    events,
    snapshot: { ...snapshot, rules: { ...snapshot.rules, timeupGap } },
  };
  const said = ({ timeTotal, activeSeconds }: ReturnType<typeof priceNow>) => [timeTotal, activeSeconds];
  // With both alarm events the run starts at the acknowledgement, 20:40. The others start at 20:10
  // and so pass the alarm at 20:20:30.
  const from = events.length === 2 ? clock('20:40') : clock('20:10');
  const seconds = Array.from({ length: 45 * 60 }, (_each, second) => from + second);
  expect(seconds.map((now) => said(priceInPlay({ record }, now)))).toEqual(
    seconds.map((now) => said(priceNow({ record }, now, true))),
  );
});

test.each([
  ['pays by the hour', 0, clock('20:05')],
  ['has paid ahead for longer', 300, null],
])('whoever %s is told when it costs more only if it does', (_, minutesRemaining, rises) => {
  const stored = aRecord();
  const allDay = { windowStartMin: 0, windowEndMin: 0, crossing: 'split' } as const;
  const hours = { kelasId: stored.snapshot.kelasId, minutesRemaining, valueRemaining: 100_000 };
  const kuota = [{ lotId: 'ten', ...hours, ...allDay }];
  const record = { ...stored, status: 'running', events: [], kuota };
  // From 20:04:30 the hourly guest gets 20:05, the last second at the old price; 300 minutes paid
  // ahead give null.
  expect(risesAt({ record }, clock('20:04') + 30)).toBe(rises);
});
