/*
 * Takes one rendered till through rest, an open sheet and another view, and looks each time
 * whether the tip is there.
 */
import { act, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { openView } from '../../shell/currentView';
import { renderInTill } from '../../testing/renderInTill';
import { MenuCoach, menuChipAnchor } from './MenuCoach';

const Beside = ({ isOpen }: { isOpen: boolean }) => (
  <>
    <MenuCoach />
    <ModalSheet open={isOpen} title="Bisa juga di tablet" />
  </>
);

test('the tip about the menu button stands over a resting till, not over what somebody reads', () => {
  vi.useFakeTimers();
  menuChipAnchor.set({ x: 290, y: 10, width: 44, height: 44 });
  const { rerender } = renderInTill(<Beside isOpen={false} />);
  // Longer than the 15 seconds of rest the tip waits for; the fake clock moves the date and the
  // one-second check together.
  const rest = () => act(() => void vi.advanceTimersByTime(20_000));
  rest();
  screen.getByRole('button', { name: 'Mengerti' });
  rerender(<Beside isOpen />);
  expect(screen.queryByRole('button', { name: 'Mengerti' })).toBeNull();
  // The tip stays mounted under the sheet and remembers the stillness, so it returns without
  // another rest.
  rerender(<Beside isOpen={false} />);
  screen.getByRole('button', { name: 'Mengerti' });
  act(() => openView('ringkasan'));
  rest();
  expect(screen.queryByRole('alert')).toBeNull();
});
