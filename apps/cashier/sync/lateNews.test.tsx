import { act, screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { editLists } from '../api/outbox/queue/lists';
import { getNotifications } from '../shell/notices/notifications';
import { renderInTill } from '../testing/renderInTill';
import { startLateNews } from './lateNews';
import { useSyncNews } from './useSyncNews';

const Till = () => {
  useSyncNews();
  return null;
};

test('who unlocks the till in the morning hears what became of what it sent before, once', async () => {
  startLateNews();
  act(() => editLists(({ queue }) => ({ queue }), { keptBills: ['0010'] }));
  const { unmount } = renderInTill(<Till />);
  const text = /Bon 0010 tidak jadi dibatalkan/;
  await screen.findByText(text);
  await waitFor(() => expect(getNotifications()).toMatchObject([{ body: expect.stringMatching(text) }]));
  unmount();
  renderInTill(<Till />);
  expect(screen.queryByText(text)).toBeNull();
  expect(getNotifications()).toHaveLength(1);
});
