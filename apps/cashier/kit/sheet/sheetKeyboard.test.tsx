/*
 * Plays the keyboard's events by hand to the sheet's hook and the field's hook, which share one
 * tracking object through the context. The mocked `addListener` collects listeners by event, and
 * `keyboard` sets the visibility before it calls them. Timers are fake, so the 400 ms that a cycle
 * waits for a missing hide event pass on command.
 */
import { act, renderHook } from '@testing-library/react';
import type { ReactNode } from 'react';
import { Dimensions, Keyboard } from 'react-native';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { SheetKeyboardContext, useKeyboardCycleOnFocus } from './sheetKeyboard';
import { useKeyboardLift } from './useKeyboardLift';

/** A keyboard as Android has one; the browser's toolkit knows none. */
const listeners = new Map<string, Set<(event: unknown) => void>>();
let visible = false;

function keyboard(event: 'keyboardDidShow' | 'keyboardDidHide', height = 0) {
  visible = event === 'keyboardDidShow';
  act(() => {
    // Copied first, since a cycle's listener removes itself from the set while it runs.
    for (const listener of [...(listeners.get(event) ?? [])]) listener({ endCoordinates: { height } });
  });
}

beforeEach(() => {
  vi.useFakeTimers();
  // Half of 844 is 422, so the cap in `expectedHeight` leaves the guesses of 300 and 320 as they
  // are.
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 390, height: 844, scale: 2, fontScale: 1 });
  vi.spyOn(Keyboard, 'isVisible').mockImplementation(() => visible);
  vi.spyOn(Keyboard, 'dismiss').mockImplementation(() => {});
  vi.spyOn(Keyboard, 'addListener').mockImplementation((event, listener) => {
    const all = listeners.get(event) ?? new Set();
    listeners.set(event, all.add(listener as (event: unknown) => void));
    return { remove: () => all.delete(listener as (event: unknown) => void) } as never;
  });
});

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

function openSheet() {
  // The sheet comes first: its effect sets `active`, and its hide listener must run before a
  // cycle's own, which clears `cancelCycle`.
  const sheet = renderHook(useKeyboardLift);
  const wrapper = ({ children }: { children: ReactNode }) => (
    <SheetKeyboardContext value={sheet.result.current.tracking}>{children}</SheetKeyboardContext>
  );
  const { result } = renderHook(useKeyboardCycleOnFocus, { wrapper });
  const field = { focus: vi.fn() };
  return {
    field,
    lift: () => sheet.result.current.lift,
    focus: (...options: [type?: 'number-pad', noCycle?: boolean]) => {
      let again = false;
      act(() => {
        again = result.current(field, ...options);
      });
      return again;
    },
  };
}

test('a first change to the number keys calls the keyboard anew, and the sheet stays up meanwhile', () => {
  const { field, focus, lift } = openSheet();
  expect(focus()).toBe(false);
  keyboard('keyboardDidShow', 320);
  expect(focus('number-pad')).toBe(true);
  expect(Keyboard.dismiss).toHaveBeenCalledOnce();

  keyboard('keyboardDidHide');
  expect(field.focus).toHaveBeenCalledOnce();
  expect(lift()).toBe(320);
  // The mocked `field.focus` doesn't call the hook, so the second focus is played here. The
  // keyboard is hidden by now, and no new cycle starts.
  expect(focus('number-pad')).toBe(false);
  keyboard('keyboardDidShow', 260);
  expect(lift()).toBe(260);

  // By now both heights are known.
  expect(focus()).toBe(false);
  expect(lift()).toBe(320);
  expect(Keyboard.dismiss).toHaveBeenCalledOnce();
  keyboard('keyboardDidHide');
  expect(lift()).toBe(0);
});

test('a keyboard that never tells it is gone is not waited for', () => {
  const { field, focus, lift } = openSheet();
  focus();
  keyboard('keyboardDidShow', 320);
  focus('number-pad');
  act(() => vi.advanceTimersByTime(400));
  expect(field.focus).toHaveBeenCalledOnce();
  // No numeric height is known: the larger of 300 and 0 + 60.
  expect(lift()).toBe(300);
});

test('a scan field never puts the keyboard away', () => {
  const { focus, lift } = openSheet();
  focus('number-pad');
  keyboard('keyboardDidShow', 260);
  expect(focus(undefined, true)).toBe(false);
  expect(Keyboard.dismiss).not.toHaveBeenCalled();
  // Text is guessed from the numeric height: 260 + 60 = 320, above the floor of 300.
  expect(lift()).toBe(320);
});
