/*
 * Compares two random orders of the same people through whenMoved, one place at a time, and then
 * lets time pass without another change. A row counts as moved when it took a place where a
 * different row stood, not when that place was free before.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { ECHO_MS } from './modal/useIsSeen';
import { whenMoved } from './useStillThere';

test('a press right after a list has moved is only taken by what stood there before', () => {
  const people = ['a', 'b', 'c', 'd', 'e', 'f'];
  const some = fc.shuffledSubarray(people);
  fc.assert(
    fc.property(some, some, fc.nat(5), (before, now, place) => {
      const movedAt = whenMoved({ keys: before, movedAt: new Map() }, now, 1_000);
      // A place past the end gives undefined: nobody stood there, or nobody stands there now.
      const [stood, stands] = [before[place], now[place]];
      if (stands) expect(movedAt.has(stands)).toBe(stood !== undefined && stood !== stands);
      // With the same order again the first time must be kept, not renewed; at exactly ECHO_MS the
      // entry is dropped.
      expect(whenMoved({ keys: now, movedAt }, now, 1_000 + ECHO_MS / 2)).toEqual(movedAt);
      expect(whenMoved({ keys: now, movedAt }, now, 1_000 + ECHO_MS).size).toBe(0);
    }),
  );
});
