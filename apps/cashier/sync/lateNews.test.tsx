/*
 * Plays a morning at the till: outcomes arrive while no till is mounted, and the first one mounted
 * has to show them. Mounting a second time must bring nothing new.
 */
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
  // Two refused closes share this count, but only the one marked isLost becomes late news. That is
  // why five outcomes give four notices.
  const count = { shiftId: 'gone', kind: 'auto_closed', countedCash: 525_000 } as const;
  // The other is told where the next shift begins.
  const closeShiftRejected = [{ ...count, isLost: true } as const, { ...count, shiftId: 'ended' }];
  const goodsDue = [{ orderNumber: 'LDY-A-0142', amount: 12_800 }];
  const spent = { code: 'SERAMBI50', orderId: 'o', reason: 'voucher_missing' };
  const voucherQuarantined = [{ ...spent, orderNumber: '2764', missing: 20_000 }];
  const told = { keptBills: ['0010'], closeShiftRejected, goodsDue, voucherQuarantined };
  // The queue stays as it is; the outcomes travel in the second argument to whoever has
  // subscribed, so startLateNews must have run before.
  act(() => editLists(({ queue }) => ({ queue }), told));
  const { unmount } = renderInTill(<Till />);
  const text = /^Nota A-0142 berubah di kasir lain. Masih kurang Rp\s12\.800/;
  await screen.findByText(text);
  // The newest stands first: the goods still due are added before the others and so come last
  // here.
  await waitFor(() =>
    expect(getNotifications()).toMatchObject([
      { body: expect.stringMatching(/Bon 0010 tidak jadi dibatalkan/) },
      { body: expect.stringMatching(/^Voucher SERAMBI50 .* 2764 kurang Rp\s20\.000/) },
      { body: expect.stringMatching(/^Hitungan laci Rp\s525\.000 tidak dipakai/) },
      { body: expect.stringMatching(text) },
    ]),
  );
  unmount();
  renderInTill(<Till />);
  expect(screen.queryByText(text)).toBeNull();
  expect(getNotifications()).toHaveLength(4);
});
