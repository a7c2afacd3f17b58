/*
 * Checks which time a till goes by when it starts without a connection and has only its own clock
 * and the server's last answer. `restart` prepares both and returns a reader, which gives the time
 * since that answer and whether new writes are marked as `timeLost`. Advancing the timers moves
 * the date and the steady `performance` clock together, while `setSystemTime` moves the date
 * alone, as when somebody sets the clock.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { SERVER_CLOCK_KEY } from '../api/storage/keys';

const MINUTE = 60_000;
const DAY = 1440 * MINUTE;
const HEARD = Date.parse('2027-01-23T01:00:00Z');

beforeEach(() => void vi.useFakeTimers({ toFake: ['Date', 'performance'] }));
afterEach(() => void vi.useRealTimers());

/** The till starts anew without a connection. Its clock was so far off at the server's last answer, and shows `now`. */
async function restart(offMs: number, now: number) {
  vi.setSystemTime(now);
  vi.resetModules();
  const { fastStore } = await import('../platform/storage/fastStore');
  await fastStore.hydrate();
  const heard = { serverDateMs: HEARD, localReceivedMs: HEARD + offMs };
  // Stored before the clock is imported, as an earlier run would have left it.
  fastStore.setString(SERVER_CLOCK_KEY, JSON.stringify(heard));
  const clock = await import('../api/http/serverClock');
  const { rentalNow } = await import('../rental/session/rentalStore');
  const { newWrite } = await import('../api/write/newWrite');
  return () => {
    // Rentals count in seconds but must go by the same clock.
    expect(rentalNow('depok') * 1000).toBe(clock.clockNow());
    return { at: clock.clockNow() - HEARD, isLost: newWrite().timeLost === true };
  };
}

test.each([
  ['an hour fast', 60 * MINUTE],
  ['an hour slow', -60 * MINUTE],
  ['a month slow', -30 * DAY],
])('a clock that is %s stays as wrong over a restart, until somebody sets it right', async (_, off) => {
  // An hour fast, the till shows 02:35 when it is 01:35, and 35 minutes have passed.
  const read = await restart(off, HEARD + off + 35 * MINUTE);
  expect(read()).toEqual({ at: 35 * MINUTE, isLost: false });
  vi.advanceTimersByTime(MINUTE);
  expect(read().at).toBe(36 * MINUTE);
  // The old error must be dropped now: for the fast clock, 37 less 60 would give -23 minutes.
  vi.setSystemTime(HEARD + 37 * MINUTE);
  expect(read()).toEqual({ at: 37 * MINUTE, isLost: false });
  vi.advanceTimersByTime(DAY);
  expect(read().at).toBe(37 * MINUTE + DAY);
});

test('a till that wakes up in 2020 goes on from the last answer, and says that it doesn’t know the time', async () => {
  const read = await restart(0, Date.parse('2020-01-01T00:00:00Z'));
  expect(read()).toEqual({ at: 0, isLost: true });
  vi.advanceTimersByTime(90 * MINUTE);
  expect(read()).toEqual({ at: 90 * MINUTE, isLost: true });
  vi.setSystemTime(HEARD + 10 * 60 * MINUTE);
  expect(read()).toEqual({ at: 10 * 60 * MINUTE, isLost: false });
});

test('a clock that lost some minutes in a power cut is believed', async () => {
  // Five minutes behind the answer is little enough; 15 minutes later the clock stands 10 past it.
  const read = await restart(0, HEARD - 5 * MINUTE);
  expect(read().isLost).toBe(false);
  vi.advanceTimersByTime(15 * MINUTE);
  expect(read()).toEqual({ at: 10 * MINUTE, isLost: false });
});

test('a slow clock that has slept for as long as it is slow isn’t taken for one that was set right', async () => {
  const read = await restart(-60 * MINUTE, HEARD - 60 * MINUTE);
  expect(read().at).toBe(0);
  // Whoever sleeps counts nothing steadily.
  vi.setSystemTime(HEARD);
  const { noteServerClock } = await import('../api/http/serverClock');
  const now = new Date(HEARD + 60 * MINUTE).toISOString();
  // The device shows 01:00 and the server 02:00, so the clock is still an hour slow. Ten minutes
  // on, that makes 70.
  noteServerClock({ headers: new Headers({ 'X-Server-Time': now }) });
  expect(read().at).toBe(60 * MINUTE);
  vi.advanceTimersByTime(10 * MINUTE);
  expect(read().at).toBe(70 * MINUTE);
});
