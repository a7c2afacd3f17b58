/*
 * Checks the rules behind the cashier's notices: stock falls, guest orders, failed prints, refused
 * bills and pairing. Most tests call plain functions and hand in the earlier state or the clock
 * themselves; one renders a hook under TillRoot to see inbox and toast together. The inbox is
 * module state shared by the tests, so it is emptied before each of them. Expected texts are the
 * Indonesian ones, so a change of wording there fails here too.
 */
import { renderHook, screen } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { translate } from '../../i18n/translate';
import { TillRoot } from '../../testing/renderInTill';
import { clearAll, getNotifications, pushNotification } from './notifications';
import { pairingFailureCopy } from './pairingFailureCopy';
import {
  createPrintFailureNotifier,
  createUnsupportedToaster,
  type FailedPrint,
  printFailureToast,
} from './printFailures';
import { qrItemCount, qrNoticeText } from './qrTexts';
import { rejectedOrderAlert } from './rejectedOrderAlert';
import { resolveNotifOpen } from './resolveNotifOpen';
import { settleOrderNotices } from './settleOrderNotices';
import { groupStockNotices, type NotifiedLevels, reduceLowStock } from './stockAlerts';
import { useStockNotices } from './useStockNotices';

const t = (key: string, params?: Record<string, string | number>) => translate(key, 'ID', params);
beforeEach(clearAll);

// With a minimum of 3, the first 3 is already low, 2 is still low and 0 is a further fall. The
// rise from 0 to 3 is low again but no fall, so it is silent. Only 9 takes the item out of the
// map, which lets the last 3 be told.
test('an item is told of at each fall, and again once it was in order', () => {
  let notified: NotifiedLevels = new Map();
  const told = [9, 3, 2, 0, 3, 9, 3].map((quantity) => {
    const next = reduceLowStock([{ itemId: 'kopi', quantity, reorderThreshold: 3 }], notified);
    notified = next.notified;
    return next.alerts[0]?.level;
  });
  expect(told).toEqual([undefined, 'low', undefined, 'out', undefined, undefined, 'low']);
});

// The size has no entry of its own; the 'out' of 'kopi', the part before '~', stands in for it.
// Without a minimum, 0 still counts as out.
test('a size of an item that was told to be sold out is no news', () => {
  const size = { itemId: 'kopi~besar', quantity: 0, reorderThreshold: null };
  expect(reduceLowStock([size], new Map([['kopi', 'out']])).alerts).toEqual([]);
});

// Two sizes of 'kopi' merge under the item's id and looked-up name. The single 'teh~s' keeps its
// own id and name, so the upper-casing doesn't touch it.
test('sizes that sold out together are one notice', () => {
  const sizes = ['kopi~s', 'kopi~m', 'teh~s'].map(
    (itemId) => ({ itemId, level: 'out', name: itemId, watched: false }) as const,
  );
  expect(groupStockNotices(sizes, (id) => id.toUpperCase())).toEqual([
    { kind: 'soldOut', itemId: 'kopi', level: 'out', name: 'KOPI', sizes: 2 },
    { kind: 'soldOut', itemId: 'teh~s', level: 'out', name: 'teh~s', sizes: 1 },
  ]);
});

test('the till tells only what runs out while it is open, and is sold there', () => {
  // 'gula' stays at 0 throughout and 'kaos' isn't sold here, which leaves 'susu' as the one item
  // that may be told of.
  const stock = (quantity: number, isHeard = true) => ({
    inputs: ['susu', 'gula', 'kaos'].map((itemId) => ({
      itemId,
      quantity: itemId === 'gula' ? 0 : quantity,
      reorderThreshold: 3,
    })),
    lookUp: (itemId: string) => ({ name: 'Susu Oat', quantity, notSoldHere: itemId === 'kaos' }),
    nameOfItem: () => 'Susu Oat',
    isHeard,
    toastAll: true,
  });
  // The device remembers yesterday; since then others have sold.
  const { rerender } = renderHook(useStockNotices, { wrapper: TillRoot, initialProps: stock(2, false) });
  // From 2 to 0 would be a fall from low to out, yet the first figures that are heard must leave
  // the inbox empty.
  rerender(stock(0));
  // Above the minimum of 3 the item is in order again, so the 2 that follows is a new fall.
  rerender(stock(9));
  expect(getNotifications()).toEqual([]);
  rerender(stock(2));
  expect(getNotifications().map(({ id, body }) => [id, body])).toEqual([['low:susu', 'Susu Oat tinggal 2']]);
  expect(screen.getByTestId('toast-message').textContent).toBe('Stok menipis — Susu Oat tinggal 2');
});

test('what was told of an order counts as read once its bill is gone', () => {
  for (const orderId of ['o1', 'o2']) {
    const action = { type: 'resume_tab', orderId } as const;
    pushNotification({ id: orderId, kind: 'qr_order', title: 'Meja 5', body: 'Q-1', createdAt: 1, action });
  }
  settleOrderNotices(new Set(['o1']), 99);
  // 'o2' comes first because it was pushed last; marking 'o1' read doesn't move it.
  expect(getNotifications()).toMatchObject([
    { id: 'o2', readAt: null },
    { id: 'o1', readAt: 99 },
  ]);
});

test('an order is announced with what it holds', () => {
  // 2 for the first line, 1 for the weighed one and nothing for the cancelled one make 3.
  const lines = [{ quantity: '2' }, { quantity: '0.5' }, { quantity: '3', kitchenState: 'cancelled' }];
  expect(qrItemCount(lines)).toBe(3);
  const order = { code: '5', source: 'guest', orderNumber: 'Q-7', detail: { lines, amount: 56000 } };
  expect(qrNoticeText(t, order, (amount) => `Rp ${amount}`)).toEqual({
    title: 'Meja 5 · 3 item · Rp 56000',
    body: 'Pesanan baru dari tamu, Q-7',
  });
});

// The first row has no bills either, but being busy with another bill is decided before the list
// is looked at. Having the notice's own bill open is not busy.
test.each([
  ['other', null, false, 'busy'],
  [null, null, true, 'offline'],
  [null, null, false, 'failed'],
  ['o1', [{ id: 'o1' }], false, 'open'],
  [null, [], false, 'gone'],
])('opening a notice beside the bill %s with the bills %j', (active, tabs, offline, kind) => {
  expect(resolveNotifOpen(active, 'o1', tabs, offline).kind).toBe(kind);
});

test('failed prints of one moment share a toast, and each failure is told once', () => {
  const sink = { toast: vi.fn(), panel: vi.fn() };
  const notify = createPrintFailureNotifier(sink);
  const job = (id: string, status: FailedPrint['status'], noPrinter?: boolean) => ({
    id,
    label: `Tiket ${id}`,
    status,
    noPrinter,
  });
  // Jobs 1 and 2 failed on a printer and share a toast. Jobs 3 and 4 had none, so the panel gets
  // their count and the latest label.
  const queue = [job('1', 'failed'), job('2', 'failed'), job('3', 'failed', true), job('4', 'failed', true)];
  notify(queue);
  notify(queue);
  expect(sink.toast.mock.calls).toEqual([[[queue[0], queue[1]]]]);
  expect(sink.panel.mock.calls).toEqual([[2, 'Tiket 4']]);
  // Going back to pending forgets that job 1 was told, so its next failure is news.
  notify([job('1', 'pending')]);
  notify([job('1', 'failed')]);
  expect(sink.toast).toHaveBeenCalledTimes(2);
});

test('many failed prints are named by the first of them', () => {
  const jobs = Array.from({ length: 40 }, (_, at) => ({
    id: `${at}`,
    label: `Struk ${at + 1}`,
    status: 'failed' as const,
  }));
  expect(printFailureToast(jobs, t)[0]).toBe('Gagal mencetak Struk 1, Struk 2, Struk 3, +37');
});

test('what is not supported is said once in a while', () => {
  // The gap runs from the last message shown, not the last attempt: 3999 is still inside the 4000,
  // and 4000 is just outside.
  const times = [0, 1000, 3999, 4000];
  const show = vi.fn();
  const toaster = createUnsupportedToaster(show, () => times.shift() ?? 0);
  const shown = [1, 2, 3, 4].map(() => {
    toaster();
    return show.mock.calls.length;
  });
  expect(shown).toEqual([1, 1, 1, 2]);
});

test('a refused bill is named as the cashier knows it', () => {
  const facts = { onSyncScreen: false, payOpen: false, orderType: 'dinein', orderNumber: 'A-12' };
  const say = (change: object) => rejectedOrderAlert({ ...facts, ...change }, t, () => {});
  expect(say({ tableCode: '5' })?.[0]).toBe('Meja 5 ditolak server');
  // Without a table the bill is named by its kind of service and its number.
  expect(say({})?.[0]).toBe('makan di sini A-12 ditolak server');
  expect(say({ payOpen: true })?.[1].action).toBeUndefined();
  expect(say({ onSyncScreen: true })).toBeNull();
});

// No code and any 5xx count as out of reach. Only a code without a text of its own is handed back
// to be shown.
test.each([
  [null, 'pairing.offlineRequired.title', undefined],
  ['http_503', 'pairing.offlineRequired.title', undefined],
  ['no_outlet', 'pairing.noOutlet.title', undefined],
  ['user_archived', 'pairing.outletNotAccessible.title', undefined],
  ['http_404', 'pairing.rejected.title', 'http_404'],
])('pairing that failed with %s', (code, title, shown) => {
  const copy = pairingFailureCopy(code);
  expect([copy.title, copy.code]).toEqual([title, shown]);
  expect(t(copy.title)).not.toBe(copy.title);
});
