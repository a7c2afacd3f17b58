/*
 * Checks the sums that place sheets, menus and popovers, with plain numbers and nothing rendered.
 */
import { expect, test } from 'vitest';
import { anchoredMenuBox, fitPopover } from './popoverPlace';
import { sheetBottomPad } from './sheetBottomPad';

// The bar's 24 is added to the keyboard's 280 only from level 30 on. A window that has shrunk
// leaves just the 24.
test.each([
  ['keyboard hidden', { kbHeight: 0 }, 24],
  ['Android 11 tells the height without the bar', { apiLevel: 30 }, 304],
  ['older Android tells all of it', { apiLevel: 29 }, 280],
  ['the system made the window smaller', { apiLevel: 30, windowShrunk: 140 }, 24],
])('space below a sheet: %s', (_case, query, points) => {
  const usual = { kbHeight: 280, windowShrunk: 0, insetsBottom: 24, os: 'android' };
  expect(sheetBottomPad({ ...usual, ...query })).toBe(points);
});

test('a menu opens below its control and stays within the window', () => {
  const query = { width: 300, windowW: 400, bottom: 800 };
  const control = { x: 350, y: 100, w: 40, h: 44 };
  // From x 350 a width of 300 would pass 400, so left becomes 400 - 300 - 8.
  expect(anchoredMenuBox({ ...query, anchor: control, align: 'left' })).toMatchObject({ left: 92, top: 144 });
  expect(anchoredMenuBox({ ...query, anchor: { ...control, x: 20 }, align: 'right' })).toMatchObject({
    right: 92,
  });
  expect(anchoredMenuBox({ ...query, anchor: { ...control, y: 656 }, align: 'left' })).toMatchObject({
    top: 672,
    maxHeight: 120,
  });
});

// Top 550 moves up to 412, where 180 of height end 8 above the edge at 600.
test.each([
  [{ top: 550 }, { top: 412, maxHeight: 180, width: 484 }],
  [{ top: 0 }, { top: 8, maxHeight: 584, width: 484 }],
  [{ bottom: 60 }, { bottom: 60, maxHeight: 532, width: 484 }],
  [{ containerH: 0 }, null],
])('a popover with %o fits its container', (query, box) => {
  expect(fitPopover({ containerH: 600, containerW: 500, width: 600, ...query })).toEqual(box);
});
