/*
 * Checks what a session becomes as time passes without a new event. autoStopAt finds closing time,
 * autoResumeAt the end of a pause; mirrorAuto applies both to one session and mirrorAll to
 * several. Records come from the fixture, with a start at 19:00.
 */
import { expect, test } from 'vitest';
import type { RentalOutletHours } from '../config.ts';
import { wib } from '../session.fixture.ts';
import { autoResumeAt, autoStopAt, mirrorAll, mirrorAuto, type TimedSession } from './autoChanges.ts';
import { anEvent, aRecord, clock } from './record.fixture.ts';
import type { RentalEventPayload } from './sessionRecord.ts';

/**
 * A closing hour at or before the opening hour falls on the next day, so `everyDay(10, 2)` is open
 * from 10:00 to 02:00.
 */
const everyDay = (open: number, close: number, closed = false): RentalOutletHours[] =>
  [1, 2, 3, 4, 5, 6, 7].map((weekday) => ({ weekday, open_min: open * 60, close_min: close * 60, closed }));

const aSession = (over: Partial<TimedSession> = {}): TimedSession => ({
  status: 'running',
  stopped_at: null,
  record: aRecord(),
  ...over,
});

test.each([
  ['inside the hours of the day before', '2026-03-07 01:00', '2026-03-07 02:00'],
  ['before the door opens', '2026-03-07 09:00', '2026-03-08 02:00'],
  ['in the evening', '2026-03-07 22:00', '2026-03-08 02:00'],
])('closes a session that began %s', (_when, start, end) => {
  expect(autoStopAt(everyDay(10, 2), wib(start), 420)).toBe(wib(end));
});

test('never closes where no day is open, or where the outlet lets guests play on', () => {
  expect(autoStopAt(everyDay(10, 2, true), clock('19:00'), 420)).toBeNull();
  const session = aSession();
  // `toBe` asks for the very same object: mirrorAuto returns its input when nothing has changed.
  expect(mirrorAuto(session, clock('23:00'), everyDay(10, 20))).toBe(session);
});

test('ends a pause by what was said, else by the longest that is allowed', () => {
  const paused = (payload: RentalEventPayload, maxPauseMinutes: number | null = null) =>
    autoResumeAt(
      aSession({
        status: 'paused',
        record: aRecord({
          terms: { ...aRecord().terms, maxPauseMinutes },
          events: [anEvent('paused', '19:30', payload)],
        }),
      }),
    );
  expect(paused({ auto_resume_at: clock('19:40') })).toBe(clock('19:40'));
  expect(paused({ auto_resume_min: 5 }, 30)).toBe(clock('19:35'));
  expect(paused({}, 30)).toBe(clock('20:00'));
  // An explicit null means the pause has no end, while a missing value falls back to the 30
  // minutes.
  expect(paused({ auto_resume_min: null }, 30)).toBeNull();
  expect(paused({})).toBeNull();
});

test('shows the pause as over, then closing time with nothing billed', () => {
  const terms = { ...aRecord().terms, maxPauseMinutes: 10, cutoffMode: 'auto_stop' };
  const record = aRecord({ terms, events: [anEvent('paused', '19:30')] });
  // The pause ends at 19:40, ten minutes after 19:30, and the resumed session is then stopped at
  // 21:00, though it is looked at only at 22:00.
  const now = mirrorAuto(aSession({ status: 'paused', record }), clock('22:00'), everyDay(10, 21));
  expect(now).toMatchObject({ status: 'stopped', stopped_at: clock('21:00'), unbilled: true });
  expect(now.record.events?.at(-1)).toMatchObject({ type: 'resumed', at: clock('19:40') });
});

test('two starts on one unit that nobody decided about have both ended at closing time', () => {
  // At 21:00 the running start stops first; that leaves the conflicted one alone on T1, so it is
  // treated as running and stops too.
  const record = aRecord({ terms: { ...aRecord().terms, cutoffMode: 'auto_stop' } });
  const starts = [
    { ...aSession({ record }), table_id: 'T1' },
    { ...aSession({ record, status: 'conflicted' }), table_id: 'T1' },
  ];
  const statuses = (time: string) =>
    mirrorAll(starts, clock(time), everyDay(10, 21)).map(({ status }) => status);
  expect(statuses('20:59')).toEqual(['running', 'conflicted']);
  expect(statuses('21:00')).toEqual(['stopped', 'stopped']);
});
