/*
 * Checks the offsets, values and durations that the keyframe builders work out, without running an
 * animation.
 */
import { expect, test } from 'vitest';
import { sweepLoop, yoyoLoop } from './keyframes';
import { popKeyframes } from './popKeyframes';

const opacity = (value: number) => ({ opacity: value });
/**
 * Keeps the opacity at each offset and drops the easing, which these cases don't compare.
 */
const values = (keyframes: object) =>
  Object.fromEntries(Object.entries(keyframes).map(([at, { opacity: value }]) => [at, value]));

// With a delay of 200 the total is 200 + 2 × 700 = 1600: the rise starts at 200 / 1600 = 0.125 and
// is halfway at 550 / 1600 = 0.34375.
test.each([
  [0, 1400, { 0: 0.55, 0.25: 0.775, 0.5: 1, 0.75: 0.775, 1: 0.55 }],
  [200, 1600, { 0: 0.55, 0.125: 0.55, 0.34375: 0.775, 0.5625: 1, 0.78125: 0.775, 1: 0.55 }],
])('a pulse that waits %i ms lasts %i ms', (delay, total, expected) => {
  const pulse = yoyoLoop(opacity, 0.55, 1, 700, 'quad', delay);
  expect(pulse.animationDuration).toBe(total);
  expect(values(pulse.animationName)).toEqual(expected);
});

test('a sweep without a curve runs evenly', () => {
  expect(sweepLoop(opacity, 0, 1, 700).animationName).toEqual({ 0: { opacity: 0 }, 1: { opacity: 1 } });
});

test('a pop rises in 100 ms, swings below its size and is at rest after 900', () => {
  const pop = popKeyframes(1.18, 100, 0);
  const scales = Object.values(pop.animationName).map(
    ({ transform }) => (transform as { scale: number }[])[0]!.scale,
  );
  expect(pop.animationDuration).toBe(900);
  expect(Math.max(...scales)).toBe(1.18);
  expect(Math.min(...scales)).toBeCloseTo(0.974, 3);
  // The variants must differ, or a second pop would not start afresh.
  expect(popKeyframes(1.18, 100, 1).animationName).not.toEqual(pop.animationName);
});
