/*
 * Checks when the till is covered, what the notice says and when the browser asks before the page
 * is left. The reasons for a degraded storage and the leave allowance are module state, which
 * outlives a single test. The reasons are therefore cleared after each one, and the allowance test
 * runs its own allowance out before the guard test, which would otherwise see no question asked.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { allOf } from '../../platform/allOf';
import {
  allowNextUnload,
  installLeaveGuard,
  saveGuardCopy,
  saveOverlayState,
  shouldWarnOnLeave,
  splitAtCount,
} from './saveGuard';
import {
  clearDegraded,
  isSaveBlocked,
  isStorageOutdated,
  raiseDegraded,
  subscribeSaveBlocked,
  subscribeStorageHealth,
} from './storageHealth';

afterEach(() => {
  for (const reason of ['indexeddb', 'localstorage', 'outdated']) clearDegraded(reason);
  vi.useRealTimers();
});

// "outdated" degrades the storage without blocking saving, so blocking is told only with
// "indexeddb". It ends with the last of the two saving reasons, here together with the degraded
// state. Clearing a reason that is already gone tells nothing.
test('tells of a degraded storage and of blocked saving once each, whatever the reasons', () => {
  const told: string[] = [];
  const ends = [
    subscribeStorageHealth((degraded) => told.push(`degraded ${degraded}`)),
    subscribeSaveBlocked((blocked) => told.push(`blocked ${blocked}`)),
  ];
  raiseDegraded('outdated');
  expect([isStorageOutdated(), isSaveBlocked()]).toEqual([true, false]);
  raiseDegraded('indexeddb');
  raiseDegraded('localstorage');
  clearDegraded('indexeddb');
  clearDegraded('outdated');
  clearDegraded('localstorage');
  clearDegraded('localstorage');
  allOf(ends)();
  expect(told).toEqual(['degraded true', 'blocked true', 'degraded false', 'blocked false']);
});

test('covers the till only when it can not save and no payment runs; a reload must lose nothing', () => {
  const blocked = {
    web: true,
    tillActive: true,
    degraded: true,
    paymentInProgress: false,
    sendableQueued: false,
    unconfirmedQueue: false,
  };
  expect(saveOverlayState(blocked)).toEqual({ show: true, offerReload: true });
  expect(saveOverlayState({ ...blocked, unconfirmedQueue: true })).toEqual({
    show: true,
    offerReload: false,
  });
  // Each change breaks one condition of the cover, and without the cover no reload is offered
  // either.
  for (const change of [
    { web: false },
    { tillActive: false },
    { degraded: false },
    { paymentInProgress: true },
  ])
    expect(saveOverlayState({ ...blocked, ...change })).toEqual({ show: false, offerReload: false });
});

// The columns after the figures are connection, footer, place of the count and whether unsaved
// work is shown. Writes this till can send outrank held ones, and an unconfirmed queue replaces
// either as the connection.
test.each([
  [{ pending: 2 }, 'sending', 'reloadBlocked', 'header', true],
  [{ pending: 2, online: false }, 'offlineWaiting', 'reloadBlocked', 'header', true],
  [{ otherQueued: 1 }, 'held', 'reloadSafe', 'row', false],
  [{ otherQueued: 1, online: false }, 'offlineHeld', 'reloadSafe', 'row', false],
  [{ unconfirmed: true, otherQueued: 1 }, 'unconfirmed', 'reloadUnconfirmed', 'row', true],
  [{ online: false }, 'offline', 'reloadSafe', 'row', false],
  [{}, 'connected', 'reloadSafe', 'row', false],
])('says for %o that it is %s', (figures, connection, footer, countPlace, showUnsaved) => {
  const healthy = { pending: 0, unconfirmed: false, online: true, otherQueued: 0 };
  expect(saveGuardCopy({ ...healthy, ...figures })).toEqual({ connection, footer, countPlace, showUnsaved });
});

// Without a mark the whole text follows the count, after a space.
test('splits a text at its count', () => {
  expect(splitAtCount('{n} belum terkirim')).toEqual(['', ' belum terkirim']);
  expect(splitAtCount('Ada {n} transaksi')).toEqual(['Ada ', ' transaksi']);
  expect(splitAtCount('belum terkirim')).toEqual(['', ' belum terkirim']);
});

test('asks before unsent work is left, but not within an allowance', () => {
  vi.useFakeTimers();
  const nothing = {
    queuedSendable: () => false,
    unconfirmedQueue: () => false,
    paymentInProgress: () => false,
  };
  const unsent = { ...nothing, queuedSendable: () => true };
  const unknown = {
    ...nothing,
    unconfirmedQueue: () => {
      throw new Error('not loaded');
    },
  };
  // A probe that throws counts as unsent work.
  expect([nothing, unsent, unknown].map(shouldWarnOnLeave)).toEqual([false, true, true]);
  raiseDegraded('outdated');
  // The queue probes are not even called now, so the throwing one does no harm; only a running
  // payment would still ask.
  expect([nothing, unsent, unknown].map(shouldWarnOnLeave)).toEqual([false, false, false]);
  clearDegraded('outdated');

  // The first allowance would end at 10 s. The second starts at 9 s and lasts until 19 s, and
  // ending the first by hand must not shorten it: at 18 s nothing is asked, at 19 s it is.
  const endFirst = allowNextUnload();
  vi.advanceTimersByTime(9000);
  allowNextUnload();
  endFirst();
  vi.advanceTimersByTime(9000);
  expect(shouldWarnOnLeave(unsent)).toBe(false);
  vi.advanceTimersByTime(1000);
  expect(shouldWarnOnLeave(unsent)).toBe(true);
});

test('the guard stops the page only while there is something to lose', () => {
  const page = new EventTarget() as unknown as Window;
  let payment = true;
  const probe = {
    queuedSendable: () => false,
    unconfirmedQueue: () => false,
    paymentInProgress: () => payment,
  };
  // dispatchEvent returns false when a listener has called preventDefault, which works only on a
  // cancelable event. False therefore means that the browser would ask.
  const leave = () => page.dispatchEvent(new Event('beforeunload', { cancelable: true }));
  const remove = installLeaveGuard(page, probe);
  expect(leave()).toBe(false);
  payment = false;
  expect(leave()).toBe(true);
  // With a payment running again, only the removed listener can explain that the page may go.
  payment = true;
  remove();
  expect(leave()).toBe(true);
});
