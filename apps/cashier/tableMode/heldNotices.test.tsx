import { fireEvent, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { pushNotification } from '../shell/notices/notifications';
import { renderInTill } from '../testing/renderInTill';
import { HeldNoticesBanner } from './HeldNoticesBanner';
import { collectHeldNotices, noteNoticesBefore } from './heldNotices';

const push = (id: string, createdAt: number) =>
  pushNotification({ id, kind: 'waiter_call', title: id, body: '', createdAt });

test('staff read how many notices came while guests had the phone, and none of them twice', async () => {
  push('table 1', 1);
  push('table 2', 2);
  noteNoticesBefore();
  push('table 2', 3);
  push('table 3', 4);
  renderInTill(<HeldNoticesBanner inset="phone" />);
  expect(screen.queryByRole('alert')).toBeNull();
  collectHeldNotices();
  await screen.findByText(/^2 pemberitahuan/);
  fireEvent.click(screen.getByRole('button', { name: 'Tutup pemberitahuan' }));
  push('table 4', 5);
  expect(screen.queryByRole('alert')).toBeNull();
});
