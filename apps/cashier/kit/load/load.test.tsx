/*
 * Checks the loading, retrying and saving helpers of this folder, partly as plain functions and
 * partly through rendered hooks and components. Fake timers are installed before each test, so
 * timers fire just where a test moves the clock. Several tests keep the resolve or reject function
 * of a pending promise in a variable, so that they decide when an operation ends and can look at
 * the state in between.
 */
import { act, fireEvent, renderHook, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { setForcedOffline } from '../../api/online/onlineStatus';
import { translate } from '../../i18n/translate';
import { renderInTill, TillRoot } from '../../testing/renderInTill';
import { Press } from '../Press';
import { Text } from '../text/Text';
import { createLatestWinsQueue } from './createLatestWinsQueue';
import { type DiscardAction, type DiscardState, discardReducer } from './discardReducer';
import { LoadFrame } from './LoadFrame';
import { failedFetch, type LoadFacts, type LoadState, loadState, okFetch, startFetch } from './loadState';
import { useOneAtATime } from './oneAtATime';
import { SLOW_MS } from './SlowLine';
import { useAttempt } from './useAttempt';
import { useListWindow } from './useListWindow';
import { useOnAppResume } from './useOnAppResume';
import { useRetryWhenBack } from './useRetryWhenBack';
import { LoadTimeout, withTimeout } from './withTimeout';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/**
 * The base case is a finished request, online and without data; each row below overrides just the
 * facts it is about.
 */
const facts: LoadFacts = {
  status: 'ok',
  httpStatus: null,
  errorCode: null,
  hasData: false,
  isEmpty: false,
  online: true,
};
const data = { kind: 'data', updating: false, offline: false, refreshFailed: false, empty: false } as const;

// The rows pin the order of the checks in loadState: a 403 beats saved data, saved data beats a
// lost connection and other failures, and a lost connection beats an error. The offline row with
// status 'loading' expects `updating` to stay false.
test.each<[string, Partial<LoadFacts>, LoadState]>([
  ['refused over saved data', { status: 'error', httpStatus: 403, hasData: true }, { kind: 'forbidden' }],
  ['refreshing', { status: 'loading', hasData: true }, { ...data, updating: true }],
  ['saved data offline', { status: 'loading', hasData: true, online: false }, { ...data, offline: true }],
  [
    'failed refresh',
    { status: 'error', hasData: true, isEmpty: true },
    { ...data, refreshFailed: true, empty: true },
  ],
  ['failed offline', { status: 'error', online: false }, { kind: 'offlineNone' }],
  ['overload', { status: 'error', httpStatus: 429 }, { kind: 'error', busy: true }],
  ['no shop', { status: 'error', errorCode: 'tenant_resolve_unavailable' }, { kind: 'error', busy: true }],
  ['failed', { status: 'error', httpStatus: 500 }, { kind: 'error', busy: false }],
  ['done, but nothing there', {}, { kind: 'loading' }],
])('%s', (_case, given, expected) => {
  expect(loadState({ ...facts, ...given })).toEqual(expected);
});

test('a refresh keeps the time of the last success; a failure tells the code of the server first', () => {
  // startFetch carries `at` over from the earlier record, here 5, so a running refresh can still
  // tell how old the data is.
  expect(startFetch(okFetch(5))).toMatchObject({ status: 'loading', at: 5 });
  expect(failedFetch({ status: 409, code: 'local', body: { error: 'taken' } })).toMatchObject({
    http: 409,
    code: 'taken',
  });
  expect(failedFetch(new LoadTimeout())).toMatchObject({ http: null, code: 'load_timeout' });
  // Code may also throw null; reading it must give an ordinary failure and not a second error.
  expect(failedFetch(null)).toMatchObject({ status: 'error', http: null, code: null });
});

test('what could not be loaded is loaded when the server is back, what is there stays', () => {
  const load = vi.fn();
  const comeBack = () => {
    setForcedOffline(true);
    setForcedOffline(false);
  };
  const { rerender } = renderHook((failed) => useRetryWhenBack(failed, load), { initialProps: true });
  comeBack();
  expect(load).toHaveBeenCalledOnce();
  rerender(false);
  comeBack();
  expect(load).toHaveBeenCalledOnce();
  // What was being loaded then had been asked for a moment too early.
  rerender(true);
  // The failure shows up after the connection has returned and there is no new comeback, so the
  // rerender alone causes this second load.
  expect(load).toHaveBeenCalledTimes(2);
});

test('an operation that takes too long fails; one in time does not', async () => {
  const slow = withTimeout(new Promise(() => {}), 100);
  const inTime = withTimeout(Promise.resolve('menu'), 100);
  // Attached before the clock moves, so that the rejection finds a handler; otherwise it would be
  // reported as unhandled.
  const failure = expect(slow).rejects.toBeInstanceOf(LoadTimeout);
  await vi.advanceTimersByTimeAsync(100);
  await failure;
  await expect(inTime).resolves.toBe('menu');
});

test('a frame offers a way out of a failure, but none of a refusal', () => {
  const onRetry = vi.fn();
  const figures = 'Rp 5.000';
  const frame = (state: LoadState) => (
    <LoadFrame testID="sales" state={state} onRetry={onRetry} errorText="Penjualan belum bisa dimuat.">
      <Text>{figures}</Text>
    </LoadFrame>
  );
  const { rerender } = renderInTill(frame({ kind: 'error', busy: false }));
  screen.getByText('Penjualan belum bisa dimuat.');
  fireEvent.click(screen.getByRole('button', { name: 'Coba lagi' }));
  expect(onRetry).toHaveBeenCalledOnce();

  // For a busy server the caller's `errorText` is left out, though it is still passed.
  rerender(frame({ kind: 'error', busy: true }));
  expect(screen.queryByText('Penjualan belum bisa dimuat.')).toBeNull();
  rerender(frame({ kind: 'forbidden' }));
  expect(screen.queryByRole('button')).toBeNull();

  rerender(frame({ kind: 'loading' }));
  // Stops one millisecond short of SLOW_MS, and the next step adds that one, so the two pin the
  // exact threshold.
  act(() => void vi.advanceTimersByTime(SLOW_MS - 1));
  expect(screen.queryByTestId('sales-slow')).toBeNull();
  act(() => void vi.advanceTimersByTime(1));
  screen.getByTestId('sales-slow');
  rerender(frame(data));
  expect(screen.queryByTestId('sales-slow')).toBeNull();
  screen.getByText(figures);
});

test('taps during a run are dropped; the next one runs what the screen shows by then', async () => {
  const calls: string[] = [];
  let finish = () => {};
  const { result, rerender } = renderHook(
    ({ name }) =>
      useOneAtATime(() => {
        calls.push(name);
        return new Promise<string>((_resolve, reject) => {
          // Ends the run by a failure, which also shows that the lock is released when the
          // operation rejects.
          finish = () => reject(new Error(name));
        });
      }),
    { initialProps: { name: 'first' } },
  );
  // Taken once, before the rerender: the old reference must still run the newest operation.
  const save = result.current;
  const run = save();
  // The first run is still pending, so this call resolves to undefined and adds nothing to
  // `calls`.
  expect(await save()).toBeUndefined();
  finish();
  await expect(run).rejects.toThrow('first');

  rerender({ name: 'second' });
  // The operation is reached before the first await, so `calls` holds 'second' at once, while this
  // promise stays pending.
  void save().catch(() => {});
  expect(calls).toEqual(['first', 'second']);
});

test('a button that sends does one thing at a time, and says what went wrong beside it or in a notice', async () => {
  let fail = (_failure: Error) => {};
  const send = vi.fn(() => new Promise((_resolve, reject) => (fail = reject)));
  const about: Parameters<typeof useAttempt>[0] = { failedKey: 'tables.saveError' };
  const { result, rerender } = renderHook(useAttempt, { wrapper: TillRoot, initialProps: about });
  const press = async () => {
    // Both start before a render can show `busy`, so it is the ref in useAttempt, not the state,
    // that drops the second.
    const both = [result.current.attempt(send), result.current.attempt(send)];
    await act(async () => fail(new Error('refused')));
    // The first answers false because its work failed, the second because its work never ran.
    expect(await Promise.all(both)).toEqual([false, false]);
  };
  await press();
  expect(send).toHaveBeenCalledOnce();
  const text = translate('tables.saveError', 'ID');
  expect(result.current).toMatchObject({ busy: false, problem: text });

  rerender({ ...about, inToast: true });
  await press();
  // The earlier problem is gone because attempt clears the error at its start, and the new failure
  // went to the notice instead.
  expect(result.current.problem).toBeNull();
  screen.getByText(text);
});

function SaveButton({ send }: { send: () => Promise<unknown> }) {
  const { attempt } = useAttempt({ failedKey: 'tables.saveError' });
  return <Press label="Simpan" onPress={() => void attempt(send)} />;
}

test('whoever has left a sheet before it was answered reads in a notice what went wrong', async () => {
  let fail = (_failure: Error) => {};
  const send = () => new Promise((_resolve, reject) => (fail = reject));
  const { rerender } = renderInTill(<SaveButton send={send} />);
  fireEvent.click(screen.getByRole('button', { name: 'Simpan' }));
  // Unmounts SaveButton while its request is still pending, so the failure has no place beside the
  // button any more.
  rerender(<Text>Meja</Text>);
  await act(async () => fail(new Error('refused')));
  screen.getByText(translate('tables.saveError', 'ID'));
});

/**
 * Builds a queue whose requests stay in flight until the test lands or crashes them. The callbacks
 * all write into one log, which therefore shows their order.
 */
function aQueue(merge?: (waiting: string, newer: string) => string) {
  const log: string[] = [];
  const flights: { land: () => void; crash: () => void }[] = [];
  const queue = createLatestWinsQueue<string, string>({
    send: (value) => {
      log.push(`send ${value}`);
      return new Promise((resolve, reject) => {
        flights.push({ land: () => resolve(value), crash: () => reject(new Error(value)) });
      });
    },
    onSaved: (value) => log.push(`saved ${value}`),
    onFailed: () => log.push('failed'),
    onIdle: () => log.push('idle'),
    merge,
  });
  const settle = async (how: 'land' | 'crash') => {
    // Ends the oldest request in flight, or does nothing if there is none. Advancing by 0 then
    // lets the promise callbacks run, so the queue has reacted before the test goes on.
    flights.shift()?.[how]();
    await vi.advanceTimersByTimeAsync(0);
  };
  return { queue, log, settle };
}

// A is sent at once, B and C arrive during that save. Without `merge` C replaces B; with it the
// two become 'BC'. Either way there is one second request.
test.each([
  ['the newest', undefined, 'C'],
  ['all of them combined', (a: string, b: string) => a + b, 'BC'],
])('what changes during a save is sent after it: %s', async (_case, merge, second) => {
  const { queue, log, settle } = aQueue(merge);
  for (const value of ['A', 'B', 'C']) queue.push(value);
  expect([log, queue.busy]).toEqual([['send A'], true]);
  await settle('land');
  await settle('land');
  // 'idle' comes once, after the last save, and not between the two.
  expect(log).toEqual(['send A', 'saved A', `send ${second}`, `saved ${second}`, 'idle']);
  expect(queue.busy).toBe(false);
});

test('a failed save drops what waits, and the next change starts afresh', async () => {
  const { queue, log, settle } = aQueue();
  queue.push('A');
  queue.push('B');
  await settle('crash');
  queue.push('D');
  // B is never sent, as the failure clears what waits. The run has ended by then, so D goes out
  // straight away.
  expect(log).toEqual(['send A', 'failed', 'idle', 'send D']);
});

test('a long list opens step by step, and starts over with another filter', () => {
  const items = Array.from({ length: 45 }, (_, index) => index);
  const { result, rerender } = renderHook(({ filter }) => useListWindow(items, 20, filter), {
    initialProps: { filter: 'all' },
  });
  const counts = () => [result.current.shown.length, result.current.hiddenCount];
  expect(counts()).toEqual([20, 25]);
  act(() => result.current.showMore());
  expect(counts()).toEqual([40, 5]);
  act(() => result.current.showMore());
  // The size is now 60 for 45 items; the hidden count stops at 0 and does not become -15.
  expect(counts()).toEqual([45, 0]);
  rerender({ filter: 'open' });
  // The key no longer matches the stored one, so the size falls back to the limit of 20.
  expect(counts()).toEqual([20, 25]);
});

test('acts when people return, not when the page was in front all along', () => {
  const action = vi.fn();
  const visibility = vi.spyOn(document, 'visibilityState', 'get');
  // The spy changes just what the page reads; the event is what makes a listener look at it.
  const turn = (state: DocumentVisibilityState) => {
    visibility.mockReturnValue(state);
    document.dispatchEvent(new Event('visibilitychange'));
  };
  const { rerender } = renderHook(({ on }) => useOnAppResume(action, on), { initialProps: { on: true } });
  // Visible without having been hidden before is no return.
  turn('visible');
  expect(action).not.toHaveBeenCalled();
  turn('hidden');
  turn('visible');
  expect(action).toHaveBeenCalledOnce();
  rerender({ on: false });
  turn('hidden');
  turn('visible');
  expect(action).toHaveBeenCalledOnce();
  // The spy sits on the shared document and would otherwise reach into later tests.
  visibility.mockRestore();
});

// Each row gives the actions and how often `fire` must come out true. In the last one the second
// 'arm' changes nothing, the first 'confirm' fires and goes back to idle, and the second finds
// nothing armed: 1.
test.each<[DiscardAction[], number]>([
  [['confirm'], 0],
  [['arm', 'cancel', 'confirm'], 0],
  [['arm', 'reset', 'confirm'], 0],
  [['arm', 'arm', 'confirm', 'confirm'], 1],
])('%j discards %i times', (actions, expected) => {
  let state: DiscardState = 'idle';
  let fired = 0;
  for (const action of actions) {
    const step = discardReducer(state, action);
    state = step.next;
    if (step.fire) fired += 1;
  }
  expect([fired, state]).toEqual([expected, 'idle']);
});
