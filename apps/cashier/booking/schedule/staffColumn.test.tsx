/*
 * Presses a free stretch of StaffColumn at several depths and checks the minute that onPlace gets.
 */
import { createEvent, fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { renderInTill } from '../../testing/renderInTill';
import { BOARD_PX_PER_MIN } from './boardSize';
import { StaffColumn, type StaffColumnProps } from './StaffColumn';

// Depth in minutes, then the expected minute: 125 is rounded down to 120 and gives 840; 175
// becomes 165, and 885 is cut to lastMin, 870.
test.each([
  ['at its beginning', 5, 720],
  ['two hours further down', 125, 840],
  ['where no time is left for the service', 175, 870],
])('a free stretch of the day is taken at the hour that is pressed: %s', (_where, down, minute) => {
  const onPlace = vi.fn();
  const column = { staffId: 'andi', name: 'Andi', working: true, serves: true, blocks: [] };
  const props = {
    column,
    window: { fromMin: 540, toMin: 1260 },
    midnightMs: 0,
    utcOffsetMin: 420,
    openId: null,
    seen: null,
    free: [{ fromMin: 720, toMin: 900, lastMin: 870, isOpenEnded: false }],
    ghosts: [],
    onPlace,
  };
  // onOpen and onLift are missing, hence the cast; with no blocks nothing calls them.
  renderInTill(<StaffColumn {...(props as unknown as StaffColumnProps)} />);
  const stretch = screen.getByTestId('bk-free-andi-720');
  const click = createEvent.click(stretch);
  // Has to be set on the event before it is fired, as minutesDown reads it in the handler.
  Object.defineProperty(click, 'offsetY', { value: down * BOARD_PX_PER_MIN });
  fireEvent(stretch, click);
  expect(onPlace).toHaveBeenCalledWith('andi', minute);
});
