/*
 * Drives a `RowPress` through pointer and click events by hand and counts which of its two
 * handlers answer. The clock is a fake one, so a rest of 700 ms takes no time and ends exactly
 * when a test says so. Most tests go through `draw`, whose `hold` plays one whole touch; the last
 * two send single events, because there the tile goes or changes in the middle of a touch.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { RowPress } from './RowPress';

// Fake timers left on would reach into the next test.
afterEach(() => void vi.useRealTimers());

function draw() {
  vi.useFakeTimers();
  const onPress = vi.fn();
  const onLongPress = vi.fn();
  const { unmount } = render(<RowPress label="Latte" onPress={onPress} onLongPress={onLongPress} />);
  const tile = screen.getByRole('button', { name: 'Latte' });
  // Plays down, move, wait, up and click in the browser's order. `fireEvent` sends just the event
  // it is given, so the click after lifting has to be sent too; its `detail` of 1 marks it as a
  // tap.
  const hold = (ms: number, movedBy = 0) => {
    fireEvent.pointerDown(tile, { button: 0, clientX: 10, clientY: 10 });
    fireEvent.pointerMove(tile, { clientX: 10, clientY: 10 + movedBy });
    act(() => void vi.advanceTimersByTime(ms));
    fireEvent.pointerUp(tile);
    fireEvent.click(tile, { detail: 1 });
  };
  return { tile, hold, unmount, calls: () => [onPress.mock.calls.length, onLongPress.mock.calls.length] };
}

// The web button waits 500 ms and forgives 10 px: 700 ms with 3 px is a long press whose click is
// swallowed, while 30 px stops the timer and leaves the click to count.
test.each([
  ['a tap', 80, 0, [1, 0]],
  ['a finger that rests, and doesn’t press as well when it is lifted', 700, 3, [0, 1]],
  ['a finger that wanders', 700, 30, [1, 0]],
])('%s', (_, ms, movedBy, expected) => {
  const { hold, calls } = draw();
  hold(ms, movedBy);
  expect(calls()).toEqual(expected);
});

test('a key presses after a finger has rested there, and keeps the focus that a tap gives up', () => {
  const { tile, hold, calls } = draw();
  hold(700);
  tile.focus();
  // A `detail` of 0 is a key's click, which counts although the rest before it has used up its own
  // tap.
  fireEvent.click(tile, { detail: 0 });
  expect(calls()).toEqual([1, 1]);
  expect(document.activeElement).toBe(tile);
  hold(80);
  expect(calls()).toEqual([2, 1]);
  expect(document.activeElement).not.toBe(tile);
});

test('a tile that is gone is not held any more', () => {
  const { tile, calls, unmount } = draw();
  fireEvent.pointerDown(tile, { button: 0 });
  // Between down and the end of the wait, so the timer has to find the button gone.
  unmount();
  act(() => void vi.advanceTimersByTime(700));
  expect(calls()).toEqual([0, 0]);
});

test('a place that shows something else takes no press, rest or focus that began on what it showed before', () => {
  vi.useFakeTimers();
  const sold: string[] = [];
  const place = (name: string) => (
    <RowPress about={name} label={name} onPress={() => sold.push(name)} onLongPress={() => sold.push(name)} />
  );
  const { rerender } = render(place('Latte'));
  const tile = () => screen.getByRole('button');
  tile().focus();
  fireEvent.pointerDown(tile(), { button: 0 });
  // Changes `about` while the finger is down.
  rerender(place('Mocha'));
  act(() => void vi.advanceTimersByTime(700));
  fireEvent.click(tile(), { detail: 1 });
  expect(sold).toEqual([]);
  expect(document.activeElement).not.toBe(tile());
  // A new touch starts afresh, so its click counts for what is shown now.
  fireEvent.pointerDown(tile(), { button: 0 });
  fireEvent.click(tile(), { detail: 1 });
  expect(sold).toEqual(['Mocha']);
});
