/*
 * Checks when a second press on TwoTapButton counts as the answer, by pressing twice with a set
 * time in between.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { renderInTill } from '../../testing/renderInTill';
import { TwoTapButton } from './TwoTapButton';

// `performance` is faked along with the timeouts, so that advancing the timers moves both clocks
// together.
beforeEach(() => void vi.useFakeTimers({ toFake: ['performance', 'setTimeout', 'clearTimeout'] }));
afterEach(() => void vi.useRealTimers());

/**
 * A click's `detail` is its click count, and 0 when it comes from the keyboard; the button tells
 * the two apart by it.
 */
const TAP = { detail: 1 };
const KEY = { detail: 0 };

test.each([
  ['the second of two quick taps is none', 200, TAP, 0],
  ['a tap after a moment is one', 900, TAP, 1],
  ['a key is one at once', 50, KEY, 1],
  ['what was asked long ago is asked again', 6_000, TAP, 0],
])('of what asks before it does something, %s', (_, waitedMs, second, times) => {
  const done = vi.fn();
  renderInTill(
    <TwoTapButton label="Hapus" confirm="Yakin hapus?" forgetsAfterMs={5_000} onConfirmed={done} />,
  );
  fireEvent.click(screen.getByRole('button', { name: 'Hapus' }), TAP);
  act(() => void vi.advanceTimersByTime(waitedMs));
  fireEvent.click(screen.getByRole('button'), second);
  // After 6000 ms the question, kept for 5000, is withdrawn, so the second tap asks anew and
  // confirms nothing.
  expect(done).toHaveBeenCalledTimes(times);
  // Whoever was too quick is still asked.
  screen.getByRole('button', { name: times > 0 ? 'Hapus' : 'Yakin hapus?' });
});
