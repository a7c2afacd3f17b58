/*
 * Checks what `onUncaughtError` hands to the handler that was installed before it: the error
 * counts as fatal there only when the runtime is not ready. The globals of the platform are
 * stubbed, and the listener hears the original flag in both cases.
 */
import { afterEach, expect, test, vi } from 'vitest';
// By its whole name: Android's, which has no browser to forgive it.
import { onUncaughtError } from './uncaughtErrors.ts';

afterEach(() => vi.unstubAllGlobals());

test.each([
  ['an open till goes on', true, false],
  ['a program that did not load ends', false, true],
])('after an error that nobody caught, %s', (_what, isReady, endsProgram) => {
  const ends = vi.fn();
  let handler = (_error: unknown, isFatal: boolean) => void ends(isFatal);
  vi.stubGlobal('ErrorUtils', {
    getGlobalHandler: () => handler,
    setGlobalHandler: (next: typeof handler) => {
      handler = next;
    },
  });
  vi.stubGlobal('RN$isRuntimeReady', () => isReady);
  const heard = vi.fn();
  onUncaughtError(heard);
  const error = new Error('disk is full');
  // Calls whichever handler is installed by now; `ends` is reached only through the earlier one.
  handler(error, true);
  expect(heard).toHaveBeenCalledWith(error, true);
  expect(ends).toHaveBeenCalledExactlyOnceWith(endsProgram);
});
