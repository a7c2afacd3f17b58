/*
 * Checks when beginStart keeps a draft and when it replaces it, on a faked clock and read back
 * through the hook.
 */
import { renderHook } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { beginStart, changeStart, endStart, useStartDraft } from './startDraft';

beforeEach(() => void vi.useFakeTimers({ now: Date.parse('2026-12-29T10:00:00Z') }));

test.each([
  ['who still choose', null, 9, 'Mas Bagas'],
  ['who went hours ago', null, 240, ''],
  ['who are expected there', 'booking', 240, 'Mas Bagas'],
])('what was prepared for guests %s: the next tap on their table', (_, bookingId, minutes, guestName) => {
  endStart();
  beginStart('T1', 60, bookingId);
  changeStart({ guestName: 'Mas Bagas' });
  // Without a booking, 9 minutes lie within the pause of 10 and 240 don't; with one, the pause
  // isn't asked about.
  vi.advanceTimersByTime(minutes * 60_000);
  beginStart('T1', 60, bookingId);
  expect(renderHook(useStartDraft).result.current?.guestName).toBe(guestName);
});

test('a table that was only looked at keeps nobody for the next guests', () => {
  endStart();
  // Only changeStart sets typedAt: here it is still 0, which counts as long past the pause.
  beginStart('T1', 60, null, null, { member: { id: 'rudi', name: 'Rudi' }, guestName: '' });
  beginStart('T1', 60, null);
  expect(renderHook(useStartDraft).result.current?.member).toBeNull();
});
