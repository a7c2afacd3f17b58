/*
 * Wheel events are sent from a button in a row inside a list, and the row's scrollLeft tells
 * whether the page's one listener moved it. Each case changes a single condition of that listener,
 * so a failure points to the rule that broke.
 */
import { expect, test } from 'vitest';
import { scrollRowsByWheel } from './wheelSideways';

const ROW = { overflowY: 'hidden', scrollbarWidth: 'none' };
const LIST = { overflowY: 'auto', scrollbarWidth: 'none' };

/** A part of a page, with more in it than there is room for. */
function addPart(within: Element, style: object, size: { scrollWidth?: number; scrollHeight?: number }) {
  const part = within.appendChild(document.createElement('div'));
  Object.assign(part.style, style);
  const room = { clientWidth: 100, clientHeight: 100, scrollWidth: 100, scrollHeight: 100, ...size };
  // Own properties hide the read-only sizes that Element gives. With 300 of content in 100 of room
  // the row overflows; a list of 100 in 100 doesn't.
  for (const [name, value] of Object.entries(room)) Object.defineProperty(part, name, { value });
  return part;
}

// Once is enough for all cases, as it listens on the window, not on the parts. A second call would
// add a second listener.
scrollRowsByWheel();

interface Case {
  scrollHeight?: number;
  overflowX?: string;
  deltaX?: number;
}

test.each<[string, Case, number]>([
  ['goes sideways in a row whose bar is hidden', {}, 40],
  ['leaves a row alone that passes under the mouse in a long list', { scrollHeight: 900 }, 0],
  ['leaves heads alone that follow the columns below them', { overflowX: 'hidden' }, 0],
  ['isn’t added to what a touchpad does by itself', { deltaX: 5 }, 0],
])('the wheel %s', (_, { scrollHeight = 100, overflowX = 'auto', ...more }, moved) => {
  const list = addPart(document.body, LIST, { scrollHeight });
  const row = addPart(list, { ...ROW, overflowX }, { scrollWidth: 300 });
  const chip = row.appendChild(document.createElement('button'));
  // Without bubbles the event would end at the button and never reach the window.
  chip.dispatchEvent(new WheelEvent('wheel', { bubbles: true, deltaY: 40, ...more }));
  expect(row.scrollLeft).toBe(moved);
});
