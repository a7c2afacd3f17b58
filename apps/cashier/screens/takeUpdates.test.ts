/*
 * Runs takeUpdates on fake time to see that typed text holds back a new version, but not forever.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { changeDesk } from '../booking/desk';
import { openNewBuild } from '../platform/newBuild';
import { enterRest } from '../shell/update/restPoints';
import { takeUpdates } from './takeUpdates';

// The mock reports a new build as soon as somebody subscribes.
vi.mock('../platform/newBuild', () => ({
  onNewBuild: (found: () => void) => {
    found();
    return () => {};
  },
  openNewBuild: vi.fn(),
}));
afterEach(() => vi.useRealTimers());

test('a locked till keeps what was typed for a customer for an hour, and then takes a new version', async () => {
  vi.useFakeTimers();
  changeDesk({ isOpen: true });
  enterRest('pin');
  takeUpdates();
  await vi.advanceTimersByTimeAsync(59 * 60_000);
  expect(openNewBuild).not.toHaveBeenCalled();
  // Now 61 minutes in all, past the hour.
  await vi.advanceTimersByTimeAsync(2 * 60_000);
  expect(openNewBuild).toHaveBeenCalled();
});
