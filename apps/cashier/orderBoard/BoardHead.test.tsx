/*
 * Renders BoardHead in a narrow window and checks by its computed style that the row of filters
 * grows.
 */
import { screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { renderInTill } from '../testing/renderInTill';
import { BoardHead } from './BoardHead';

// Gives later tests the real window width back.
afterEach(() => vi.unstubAllGlobals());

test('on a phone the filters take the whole row', () => {
  // Has to come before rendering, so that the first draw already sees a phone.
  vi.stubGlobal('innerWidth', 390);
  const nothing = () => {};
  renderInTill(
    <BoardHead cards={[]} byStatus filter="semua" onFilter={nothing} layout={null} onLayout={nothing} />,
  );
  const row = screen.getByTestId('order-filters');
  expect(getComputedStyle(row).flexGrow).toBe('1');
});
