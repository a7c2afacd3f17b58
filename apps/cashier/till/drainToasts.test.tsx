import { act, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { editLists } from '../api/outbox/queue/lists';
import { setActiveTenant } from '../api/storage/activeTenant';
import { renderInTill } from '../testing/renderInTill';
import { useDrainToasts } from './useDrainToasts';

const Till = () => {
  useDrainToasts();
  return null;
};

const refuse = (clientEventId: string) =>
  act(() =>
    editLists(({ quarantine }) => ({
      quarantine: [
        ...quarantine,
        {
          kind: 'setTabGuestCount',
          clientEventId,
          tenantId: 'kopi',
          enqueuedAt: '2026-03-01T10:00:00.000Z',
          orderId: 'bill',
          guestCount: 2,
        },
      ],
    })),
  );

test('who unlocks the till hears of what the server refused meanwhile, once', async () => {
  setActiveTenant('kopi');
  renderInTill(<Till />).unmount();
  refuse('a');
  const { unmount } = renderInTill(<Till />);
  await screen.findByText('1 data ditolak server');
  unmount();
  renderInTill(<Till />);
  expect(screen.queryByText(/ditolak server/)).toBeNull();
});
