/*
 * Checks that dropped rental changes are told in one toast, and not again when the hook mounts
 * anew.
 */
import { act, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { editLists } from '../../api/outbox/queue/lists';
import { renderInTill } from '../../testing/renderInTill';
import { useRefusedRentals } from './refusedWrites';

const Till = () => {
  useRefusedRentals();
  return null;
};

test('whoever unlocks the till hears once which rental changes the server has dropped', async () => {
  renderInTill(<Till />).unmount();
  const changed = { sessionId: 'gone', byDeviceId: 'other' };
  const late = { sessionId: 'gone', byDeviceId: null, reason: 'undo_window_passed' as const };
  // The doubled change must give one line, the late undo a second.
  act(() => editLists(() => ({}), { rentalStateChanged: [changed, changed, late] }));
  const { unmount } = renderInTill(<Till />);
  // Testing Library would fold the line break into a space, so the normalizer leaves the text as
  // it is.
  await screen.findByText(/^Satu unit sudah diubah di kasir lain\..*\nSatu unit tetap berjalan/s, {
    normalizer: (text) => text,
  });
  unmount();
  renderInTill(<Till />);
  expect(screen.queryByText(/Satu unit/)).toBeNull();
});
