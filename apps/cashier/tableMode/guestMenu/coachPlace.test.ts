/*
 * Checks the bubble and its tip in mid-window, at both edges and in a narrow window.
 */
import { expect, test } from 'vitest';
import { coachPlace } from './coachPlace';

const chip = { y: 10, width: 130, height: 44 };

test.each([
  ['under its button', { ...chip, x: 760 }, 1280, { left: 550, width: 340, tip: 268 }],
  ['at the left edge', { ...chip, x: 0 }, 1280, { left: 12, width: 340, tip: 46 }],
  ['at the right edge', { ...chip, x: 1150, width: 44 }, 1190, { left: 838, width: 340, tip: 312 }],
  ['in a narrow window', { ...chip, x: 100 }, 300, { left: 12, width: 276, tip: 146 }],
])('stands %s', (_, anchor, width, place) => {
  // The top is 10 + 44 + 10 = 64 in each case, as no row changes y or height.
  expect(coachPlace(anchor, { width, height: 800 })).toEqual({ top: 64, ...place });
});
