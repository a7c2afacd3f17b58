import { act, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { openView } from '../../shell/currentView';
import { renderInTill } from '../../testing/renderInTill';
import { MenuCoach, menuChipAnchor } from './MenuCoach';

test('the tip about the menu button stands over a resting till, not over what somebody reads', () => {
  vi.useFakeTimers();
  menuChipAnchor.set({ x: 290, y: 10, width: 44, height: 44 });
  renderInTill(<MenuCoach />);
  const rest = () => act(() => void vi.advanceTimersByTime(20_000));
  rest();
  screen.getByRole('button', { name: 'Mengerti' });
  act(() => openView('ringkasan'));
  rest();
  expect(screen.queryByRole('alert')).toBeNull();
});
