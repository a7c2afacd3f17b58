/*
 * Puts refused entries into the outbox's quarantine and reads which toast the cashier gets. Each
 * test sets the tenant, mounts a till that runs the hook, and adds entries through refuse or
 * editLists. Most refusals are merely counted, but a payment that has to go back to the guest is
 * spelled out with its bill and amount.
 */
import { act, screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { aCloseBody } from '../api/outbox/bodies.fixture';
import type { OutboxEntry } from '../api/outbox/queue/entry';
import { editLists } from '../api/outbox/queue/lists';
import { setActiveTenant } from '../api/storage/activeTenant';
import { openView } from '../shell/currentView';
import { renderInTill } from '../testing/renderInTill';
import { useDrainToasts } from './useDrainToasts';

/**
 * Draws nothing itself, so the texts that the tests look for come from the toasts around it.
 */
const Till = () => {
  useDrainToasts();
  return null;
};

/**
 * The tenant is the one that each test makes active, so the entries belong to the business at this
 * till.
 */
const common = { tenantId: 'kopi', enqueuedAt: '2026-03-01T10:00:00.000Z' };

/**
 * Appends and keeps what is there. act lets the hook react before the test goes on.
 */
const refuse = (entry: OutboxEntry) =>
  act(() => editLists(({ quarantine }) => ({ quarantine: [...quarantine, entry] })));

test('who unlocks the till hears of what the server refused meanwhile, once', async () => {
  setActiveTenant('kopi');
  // The till is left before the refusal, so the entry arrives while nobody listens and has to be
  // told at the next mount.
  renderInTill(<Till />).unmount();
  refuse({ ...common, kind: 'setTabGuestCount', clientEventId: 'a', orderId: 'bill', guestCount: 2 });
  const { unmount } = renderInTill(<Till />);
  await screen.findByText('1 data ditolak server');
  unmount();
  // A third mount finds the same entry still in quarantine, and must stay silent about it.
  renderInTill(<Till />);
  expect(screen.queryByText(/ditolak server/)).toBeNull();
});

test('of a round that the kitchen doesn’t get after all, whoever sent it reads that it is this one', async () => {
  setActiveTenant('kopi');
  renderInTill(<Till />);
  refuse({ ...common, kind: 'addLines', clientEventId: 'r', localOrderId: 'bill', lines: [] });
  await screen.findByText(/^Tambahan pesanan.* ditolak server$/);
});

test('the message goes once the queue is open, which says the same', async () => {
  setActiveTenant('kopi');
  renderInTill(<Till />);
  refuse({ ...common, kind: 'setTabGuestCount', clientEventId: 'g', orderId: 'bill', guestCount: 2 });
  await screen.findByText('1 data ditolak server');
  // Opening the queue has to take away a toast that is already on screen, hence the wait for it to
  // vanish.
  act(() => openView('sinkron'));
  await waitFor(() => expect(screen.queryByText(/ditolak server/)).toBeNull());
  // The current view outlives the rendered till, so it is put back for the tests that follow.
  act(() => openView('kasir'));
});

test('a guest who has paid at two tills gets the money back: which bill, and how much', async () => {
  setActiveTenant('kopi');
  renderInTill(<Till />);
  // The code in brackets in lastError tells that the order was closed elsewhere; the amount to
  // return, 65.000, is what this till took.
  refuse({
    ...common,
    kind: 'closeAndPay',
    clientEventId: 'b',
    localOrderId: 'bill',
    notaNumber: 'OFFLINE-0007',
    lastError: 'api /v1/orders/bill/close-and-pay: 409 [order_already_closed]',
    body: aCloseBody('b', { grand_total: 65_000, payment: { method: 'cash', amount: 65_000 } }),
  });
  // The space after Rp is matched with \s, since currency formatting may put a non-breaking one
  // there.
  await screen.findByText(/Dibayar dua kali: .*OFFLINE-0007\. Kembalikan Rp\s65\.000 kepada pelanggan/);
});

test('so does whoever has paid for the same laundry twice', async () => {
  setActiveTenant('kopi');
  renderInTill(<Till />);
  refuse({
    ...common,
    kind: 'titipanCollect',
    clientEventId: 'l',
    orderId: 'wash',
    notaNumber: 'LDY-A-0005',
    lastError: 'titipan LDY-A-0005: already collected [titipan_already_collected_paid]',
    amountMinor: 21_000,
    body: { payment: { method: 'cash', amount: 21_000 } },
  });
  // The message names the nota without its LDY prefix: LDY-A-0005 is read as A-0005.
  await screen.findByText(/^Dibayar dua kali: A-0005\. Kembalikan Rp\s21\.000 kepada pelanggan/);
});

// The error code is that of the test before, but here the payment is 0 and 5.000 was handed out.
// With nothing taken in, the plain count is all that appears.
test('nobody is told to give money back that two tills have given back already', async () => {
  setActiveTenant('kopi');
  renderInTill(<Till />);
  refuse({
    ...common,
    kind: 'titipanCollect',
    clientEventId: 'h',
    orderId: 'wash',
    notaNumber: 'LDY-A-0006',
    lastError: 'titipan LDY-A-0006: already collected [titipan_already_collected_paid]',
    amountMinor: 5_000,
    body: { payment: { method: 'cash', amount: 0 }, hand_back_minor: 5_000 },
  });
  await screen.findByText('1 data ditolak server');
});

test('of all that was refused at once, the money to give back is what the cashier reads', async () => {
  setActiveTenant('kopi');
  renderInTill(<Till />);
  const isOver = {
    orderId: 'bill',
    localOrderId: 'bill',
    lastError: 'api /v1/orders/bill: 409 [order_not_open]',
  };
  const move = {
    ...common,
    ...isOver,
    kind: 'moveTable',
    clientEventId: 'c',
    newTableId: 't',
    newTableCode: '10',
  };
  const payment = { ...common, ...isOver, kind: 'partialPayment', clientEventId: 'd', amountMinor: 20_000 };
  // Both land in a single edit, with the payment before the move. The move comes last and still
  // must not hide the 20.000 that the guest is owed.
  act(() => editLists(({ quarantine }) => ({ quarantine: [...quarantine, payment, move] as OutboxEntry[] })));
  await screen.findByText(/Bon sudah selesai: .*Kembalikan Rp\s20\.000 kepada pelanggan/);
});
