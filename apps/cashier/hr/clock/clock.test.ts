/*
 * Runs the clock-in state through its hook, with only `postPunch` replaced, to see what the screen
 * shows once a person has said what they meant. The state lives in the module and not in the hook,
 * so it carries on from one test to the next.
 */
import { act, renderHook } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import type { TillAnswer } from '../../api/device/tillFetch';
import { postPunch } from '../../api/hr/punches';
import { answerIntent, clockIn, leaveClock, useClockIn } from './clock';

vi.mock('../../api/hr/punches', () => ({ postPunch: vi.fn() }));
// Marks an attempt that still runs as left, or else clears the result, its picture and its timers.
afterEach(leaveClock);

const picture = { uri: 'still', mimeType: 'image/jpeg', fileName: 'a.jpg' };
const left: TillAnswer = {
  kind: 'ok',
  status: 200,
  body: {
    status: 'accepted',
    kind: 'out',
    punched_at: '2026-12-22T10:00:00Z',
    employee: { id: 'rani', name: 'Rani' },
  },
};

test.each([
  [false, 'taken'],
  [true, 'looking'],
])('somebody says that they leave; the next in line taps before the answer: %s', async (taps, shown) => {
  let answer = (_: TillAnswer) => {};
  vi.mocked(postPunch).mockReturnValue(
    new Promise((resolve) => {
      answer = resolve;
    }),
  );
  const { result } = renderHook(useClockIn);
  await act(async () => {
    const said = answerIntent({ is: 'asked', name: 'Rani', token: '', picture }, 'out');
    // This tap replaces `running`, so the late answer finds another owner, throws its picture away
    // and leaves the screen at "looking".
    if (taps) void clockIn('in');
    answer(left);
    await said;
  });
  expect(result.current.attempt.is).toBe(shown);
});

test('a result waits until somebody can see it', async () => {
  const isSeen = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  vi.mocked(postPunch).mockResolvedValue(left);
  const { result } = renderHook(useClockIn);
  await act(() => answerIntent({ is: 'asked', name: 'Rani', token: '', picture }, 'out'));
  const after = (ms: number) => {
    act(() => vi.advanceTimersByTime(ms));
    return result.current.attempt.is;
  };
  expect(after(60_000)).toBe('taken');
  isSeen.mockReturnValue('visible');
  document.dispatchEvent(new Event('visibilitychange'));
  // The three seconds start at the event: at 2,900 ms the result still stands, at 3,100 ms it has
  // gone.
  expect([after(2_900), after(200)]).toEqual(['taken', 'idle']);
  isSeen.mockRestore();
  vi.useRealTimers();
});
