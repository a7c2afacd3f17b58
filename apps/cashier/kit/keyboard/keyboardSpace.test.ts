import { expect, test } from 'vitest';
import { footerBottomPad, maxHeightAboveKeyboard } from './aboveKeyboard';
import { barClearMaxHeight, centredCardShare } from './cardSize';
import { revealInScroll } from './revealInScroll';

test.each([
  [null, 0, 600],
  [500, 0, 436],
  [30, 0, 0],
  [100, 200, 200],
])('a body of 600 above a keyboard at %s is at least %i: %i', (keyboardTop, floor, height) => {
  expect(maxHeightAboveKeyboard(600, keyboardTop, 24, floor)).toBe(height);
});

test('a footer keeps clear of the system’s bar unless the keyboard covers it', () => {
  expect([footerBottomPad(34, null), footerBottomPad(8, null), footerBottomPad(34, 500)]).toEqual([
    34, 12, 12,
  ]);
});

test('cards take a short window nearly whole and stay clear of the system’s bars', () => {
  expect([centredCardShare(600, 0.94), centredCardShare(800, 0.94)]).toEqual([568, 752]);
  expect(barClearMaxHeight(700, 704, { top: 24, bottom: 48 })).toBe(604);
});

test.each([
  ['below', { top: 400, bottom: 440, scrollY: 0 }, 152],
  ['above', { top: 40, bottom: 80, scrollY: 100 }, 28],
  ['in sight', { top: 100, bottom: 140, scrollY: 0 }, null],
  ['taller than the view', { top: 400, bottom: 900, scrollY: 0 }, 388],
])('scrolls to a field that is %s', (_place, field, target) => {
  expect(revealInScroll({ ...field, margin: 12, viewportH: 300 })).toBe(target);
});
