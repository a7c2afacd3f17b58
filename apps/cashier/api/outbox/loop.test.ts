/*
 * Runs the drain loop on fake timers, with services whose answers a test can change between beats
 * through the shared `state` object. The loop counts the queue asynchronously before it decides,
 * so time is moved with the async timer calls, which let those promises settle. The last test does
 * the same for the watcher that tells when the queue has emptied.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { DRAIN_HEARTBEAT_MS, startDrainLoop } from './loop';
import { watchOutboxEmptied } from './refused/emptied';

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

function start(state: { online: boolean; connected: boolean; hold?: number; queued?: number }) {
  const drain = vi.fn(async () => {});
  // Holds the loop's callbacks by name, so that a test can play a reconnect or a return to the
  // foreground.
  const events: Record<string, () => void> = {};
  const on = (name: string) => (callback: () => void) => {
    events[name] = callback;
    return () => {
      delete events[name];
    };
  };
  const stop = startDrainLoop({
    drain,
    pendingCount: async () => state.queued ?? 3,
    online: () => state.online,
    deviceConnected: () => state.connected,
    holdOffMs: () => state.hold ?? 0,
    probeNow: () => {},
    onReconnect: on('reconnect'),
    onForeground: on('foreground'),
    every(callback, ms) {
      const timer = setInterval(callback, ms);
      return () => clearInterval(timer);
    },
    later(callback, ms) {
      const timer = setTimeout(callback, ms);
      return () => clearTimeout(timer);
    },
    // The middle of the range makes delays exact: a retry waits 0.8 + 0.4 * 0.5 = 1 times its
    // delay, and a spread start 0.2 * 0.5 * 25,000 = 2,500 ms.
    random: () => 0.5,
  });
  /** How many drains each of the next heartbeats starts. */
  const beats = async (count: number) => {
    const started: number[] = [];
    for (let beat = 0; beat < count; beat++) {
      // Clears the calls but keeps a mocked implementation, which the test with the endless drain
      // needs.
      drain.mockClear();
      await vi.advanceTimersByTimeAsync(DRAIN_HEARTBEAT_MS);
      started.push(drain.mock.calls.length);
    }
    return started;
  };
  return { drain, events, beats, stop };
}

// Beats come every 25 seconds. The retry due at 30 is seen at 50, the next at 50 + 60 = 110 is
// seen at 125, and the one at 125 + 120 = 245 at 250. Being online resets the delay, so the last
// part starts again with 30 seconds.
test('asks ever more rarely while the device is offline, and at each beat once it is back', async () => {
  const state = { online: false, connected: false };
  const { beats } = start(state);
  // 30 seconds, then 60, then 120, each seen at the next beat.
  expect(await beats(13)).toEqual([0, 1, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0]);
  state.online = true;
  expect(await beats(2)).toEqual([1, 1]);
  state.online = false;
  expect(await beats(3)).toEqual([0, 0, 1]);
});

test('sends right after the requests of people, not a beat later', async () => {
  const state = { online: true, connected: true, hold: 3_000 };
  const { drain } = start(state);
  await vi.advanceTimersByTimeAsync(2_900);
  expect(drain).not.toHaveBeenCalled();
  // The hold is read again when the timer set for 3,000 ms fires; were it still above zero, the
  // loop would wait once more.
  state.hold = 0;
  await vi.advanceTimersByTimeAsync(200);
  expect(drain).toHaveBeenCalledOnce();
});

test('spreads the tills that have a network but no server yet', async () => {
  const { drain, stop } = start({ online: false, connected: true });
  await vi.advanceTimersByTimeAsync(2_400);
  expect(drain).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(200);
  expect(drain).toHaveBeenCalledTimes(1);
  // This reaches 26,000 ms: the beat at 25,000 has planned a start for 27,500, which `stop` must
  // cancel.
  await vi.advanceTimersByTimeAsync(DRAIN_HEARTBEAT_MS - 2_600 + 1_000);
  stop();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(drain).toHaveBeenCalledTimes(1);
});

// Holds and an empty queue are looked at on a beat; a reconnect or a return to the foreground
// starts a drain without asking for either.
test.each([
  ['people come first', { hold: 1 }],
  ['nothing waits', { queued: 0 }],
])('leaves the server alone when %s, but for a return', async (_why, state) => {
  const { drain, events, beats } = start({ online: true, connected: true, ...state });
  expect(await beats(2)).toEqual([0, 0]);
  events.reconnect?.();
  events.foreground?.();
  expect(drain).toHaveBeenCalledTimes(2);
});

test('one drain at a time', async () => {
  const { drain, beats } = start({ online: true, connected: true });
  drain.mockImplementation(() => new Promise(() => {}));
  // The one drain is the loop's opening one: its count settles after `beats` has cleared the
  // calls. As it never ends, later beats find it running and start nothing.
  expect(await beats(3)).toEqual([1, 0, 0]);
});

test('tells once that the queue has emptied, and again only after a while', async () => {
  const emptied = vi.fn();
  let tell: (count: number) => void = () => {};
  const subscribe = (listener: typeof tell) => {
    tell = listener;
    return () => {};
  };
  const stop = watchOutboxEmptied(emptied, { subscribe, initialCount: async () => 3 });
  // Lets the promised initial count arrive before the first change is told.
  await vi.advanceTimersByTimeAsync(0);
  for (const count of [0, 0, 2, 0, 1, 0]) tell(count);
  expect(emptied).toHaveBeenCalledTimes(1);
  await vi.advanceTimersByTimeAsync(30_000);
  expect(emptied).toHaveBeenCalledTimes(2);
  tell(1);
  // Emptied again within the quiet time, so this news is still waiting when `stop` drops it.
  tell(0);
  stop();
  await vi.advanceTimersByTimeAsync(30_000);
  expect(emptied).toHaveBeenCalledTimes(2);
});
