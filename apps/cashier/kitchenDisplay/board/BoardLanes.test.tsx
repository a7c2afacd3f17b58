/*
 * Checks that a card cut by the board's edge is told how much of it is in sight, and that a card
 * counted as below is told nothing. The test supplies the layout: a fake observer and a fake
 * offsetHeight give the board and its cards their heights.
 */
import { render, waitFor } from '@testing-library/react';
import { Text } from 'react-native';
import { afterEach, expect, test, vi } from 'vitest';
import { BoardLanes } from './BoardLanes';

const CARD = 300;
let boardHeight = 0;

/** As a browser that lays out: each element is as high as what it shows. */
class Layout {
  constructor(private readonly tell: (entries: { target: Element }[]) => void) {}
  observe(target: Element) {
    this.tell([{ target }]);
  }
  unobserve() {}
  disconnect() {}
}

afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

test.each([
  ['its first dishes are in sight', 500, true],
  ['only its table is in sight', 360, false],
])('a card names the dishes below the edge while %s', async (_, height, names) => {
  // Set before rendering, as the fake offsetHeight reads it. BoardLanes puts its edge 60 higher:
  // at 440 for 500, at 300 for 360, where the second card, under a first of 300, is already below.
  boardHeight = height;
  vi.stubGlobal('ResizeObserver', Layout);
  vi.spyOn(HTMLElement.prototype, 'offsetHeight', 'get').mockImplementation(function (this: HTMLElement) {
    return this.textContent === 'firstsecond' ? boardHeight : CARD;
  });
  const visible = new Map<string, number | undefined>();
  const below = vi.fn();
  const entries = ['first', 'second'].map((key) => ({
    key,
    guessedHeight: CARD,
    draw: (_height: number, inSight: number | undefined) => {
      visible.set(key, inSight);
      return <Text>{key}</Text>;
    },
  }));
  const props = { entries, count: 1, dealtFor: '', margin: 0, target: null, onShift: () => {} };
  render(<BoardLanes {...props} onBelow={below} />);
  if (names) await waitFor(() => expect(visible.get('second')).toBeGreaterThan(0));
  else await waitFor(() => expect(below).toHaveBeenLastCalledWith(['second']));
  expect(visible.get('second') !== undefined).toBe(names);
});
