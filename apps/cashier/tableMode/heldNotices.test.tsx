/*
 * Follows the banner from hidden to counted to dismissed. Table 1 came before the guests had the
 * phone and is left out, so two count, and reading one leaves one. Table 4 comes after the
 * dismissal and stays out, because the ids are fixed when the notices are collected.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { markRead, pushNotification } from '../shell/notices/notifications';
import { renderInTill } from '../testing/renderInTill';
import { HeldNotificationsBanner } from './HeldNotificationsBanner';
import { collectHeldNotices } from './heldNotices';

const push = (id: string, createdAt: number) =>
  pushNotification({ id, kind: 'waiter_call', title: id, body: '', createdAt });

test('staff read how many notices came while guests had the phone, until they have seen them', async () => {
  const since = Date.now();
  push('table 1', since - 60_000);
  for (const table of ['table 2', 'table 3']) push(table, since + 60_000);
  renderInTill(<HeldNotificationsBanner inset="phone" />);
  expect(screen.queryByRole('alert')).toBeNull();
  act(() => collectHeldNotices(since));
  screen.getByText(/^2 pemberitahuan/);
  act(() => markRead('table 2', since));
  screen.getByText(/^1 pemberitahuan/);
  fireEvent.click(screen.getByRole('button', { name: 'Tutup pemberitahuan' }));
  act(() => push('table 4', since + 60_000));
  expect(screen.queryByRole('alert')).toBeNull();
});
