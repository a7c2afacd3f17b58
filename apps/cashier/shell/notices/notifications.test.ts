/*
 * Pins down the inbox's order, its limit of fifty and what a repeated id does, through the store's
 * public functions.
 */
import { beforeEach, expect, test } from 'vitest';
import { clearAll, getNotifications, markRead, pushNotification, unreadCount } from './notifications';

const aNotice = (id: string, change: object = {}) =>
  ({ id, kind: 'qr_order', title: 'Meja 5', body: 'Baru', createdAt: 1, ...change }) as const;
const ids = () => getNotifications().map(({ id }) => id);

beforeEach(clearAll);

test('the inbox keeps the newest fifty', () => {
  // These are 51 notices, all unread, so the oldest, '0', has to go.
  for (let index = 0; index <= 50; index++) pushNotification(aNotice(`${index}`));
  expect([ids()[0], ids().at(-1), unreadCount()]).toEqual(['50', '1', 50]);
});

test('what is done makes room for news, and not what somebody still has to do', () => {
  for (let index = 0; index < 50; index++) pushNotification(aNotice(`${index}`));
  markRead('3', 9);
  markRead('40', 9);
  // 'a' pushes out '3', the oldest that was read, and 'b' pushes out '40'. By 'c' nothing read is
  // left, so the oldest unread, '0', goes and '1' stays.
  for (const id of ['a', 'b', 'c']) pushNotification(aNotice(id));
  expect(['0', '1', '3', '40'].map((id) => ids().includes(id))).toEqual([false, true, false, false]);
});

test('a repeated notice comes up again, a quiet one stays as it was', () => {
  for (const id of ['a', 'b']) pushNotification(aNotice(id));
  markRead('a', 9);
  // The quiet push keeps second place, time and read mark; the later one moves to the front as
  // unread.
  pushNotification(aNotice('a', { createdAt: 5 }), { fresh: false });
  expect(getNotifications()[1]).toMatchObject({ id: 'a', createdAt: 1, readAt: 9 });
  pushNotification(aNotice('a', { createdAt: 5 }));
  expect(getNotifications()[0]).toMatchObject({ id: 'a', createdAt: 5, readAt: null });
});
